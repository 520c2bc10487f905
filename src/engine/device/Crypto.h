#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;

// Ciphers, hashes and secure random numbers. What can't be done is thrown as a text.
class Crypto {
 public:
  static Bytes Random(size_t count);
  static Bytes Sha256(std::span<const uint8_t> data);
  // PBKDF2 with HMAC-SHA-256. 50,000 rounds take some 20 ms: do it on a Worker when a person watches.
  static Bytes KeyFromPassword(std::string_view password, std::span<const uint8_t> salt, int rounds, size_t length);
  // AES-256 in CBC mode with PKCS7 padding; 32 bytes of key, 16 of start value. A wrong key mostly throws, but may also
  // give nonsense.
  static Bytes Encrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> start);
  static Bytes Decrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> start);

  static std::string ToBase64(std::span<const uint8_t> data);
  static Bytes FromBase64(std::string_view text);  // white space is skipped

  static std::span<const uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
  }
  static std::string TextOf(std::span<const uint8_t> data) {
    return {reinterpret_cast<const char*>(data.data()), data.size()};
  }
};

}  // namespace engine
