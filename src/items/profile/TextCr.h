#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Turns a text into one line that can be read only with the password, and back. The line is Base64 of salt, start value
// and the AES-256-CBC cipher text. Nothing in it proves that it wasn't changed on its way: check what comes out before
// you use it. Each call takes some 20 ms to make the key.
class TextCr {
 public:
  using Bytes = std::vector<uint8_t>;
  static constexpr int SaltSize = 16, IvSize = 16, KeySize = 32, Iterations = 50000;

  // Both throw "Password is empty" without one. Decrypting throws when the line is damaged; a wrong password mostly
  // throws too, but may also give nonsense.
  static std::string EncryptToBase64(std::string_view plainText, std::string_view password);
  static std::string DecryptFromBase64(std::string_view base64, std::string_view password);

  // Their steps.
  static Bytes NewRandomBytes(int count);
  static Bytes DeriveKey(std::string_view password, std::span<const uint8_t> salt, int keyBytes);
  static Bytes AesCbcEncrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> iv);
  static Bytes AesCbcDecrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> iv);
  static void ZeroMemory(std::span<uint8_t> bytes);
};
