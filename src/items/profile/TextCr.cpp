/*
 * Seals a text under a password as one Base64 line and opens it again. Encrypting draws a new salt
 * and start value, derives the key from password and salt, and joins salt, start value and cipher
 * text; decrypting cuts the bytes at the same places and derives the same key anew. The key lives
 * in a small holder whose destructor overwrites it, also when a step throws.
 */
#include "items/profile/TextCr.h"

#include <stdexcept>

#include "engine/device/Crypto.h"

using engine::Crypto;

namespace {

// A key that is wiped whatever happens.
struct Key {
  Key(std::string_view password, std::span<const uint8_t> salt)
      : Bytes(TextCr::DeriveKey(password, salt, TextCr::KeySize)) {}
  ~Key() { TextCr::ZeroMemory(Bytes); }
  TextCr::Bytes Bytes;
};

void CheckPassword(std::string_view password) {
  if (password.empty()) throw std::invalid_argument("Password is empty");
}

}  // namespace

TextCr::Bytes TextCr::NewRandomBytes(int count) { return Crypto::Random(size_t(count)); }

TextCr::Bytes TextCr::DeriveKey(std::string_view password, std::span<const uint8_t> salt, int keyBytes) {
  return Crypto::KeyFromPassword(password, salt, Iterations, size_t(keyBytes));
}

TextCr::Bytes TextCr::AesCbcEncrypt(std::span<const uint8_t> data, std::span<const uint8_t> key,
                                    std::span<const uint8_t> iv) {
  return Crypto::Encrypt(data, key, iv);
}

TextCr::Bytes TextCr::AesCbcDecrypt(std::span<const uint8_t> data, std::span<const uint8_t> key,
                                    std::span<const uint8_t> iv) {
  return Crypto::Decrypt(data, key, iv);
}

void TextCr::ZeroMemory(std::span<uint8_t> bytes) {
  // Writing through volatile keeps the compiler from dropping writes to memory that is about to be
  // freed.
  for (volatile uint8_t& byte : bytes) byte = 0;
}

std::string TextCr::EncryptToBase64(std::string_view plainText, std::string_view password) {
  CheckPassword(password);
  Bytes line = NewRandomBytes(SaltSize), iv = NewRandomBytes(IvSize);
  // At this point line holds just the salt. The key must be made before the start value and cipher
  // text are appended, or decrypting would derive another one.
  Key key(password, line);
  Bytes cipher = AesCbcEncrypt(Crypto::BytesOf(plainText), key.Bytes, iv);
  line.insert(line.end(), iv.begin(), iv.end());
  line.insert(line.end(), cipher.begin(), cipher.end());
  return Crypto::ToBase64(line);
}

std::string TextCr::DecryptFromBase64(std::string_view base64, std::string_view password) {
  // Comes before the password check, so an empty line gives an empty text even without a password.
  if (base64.empty()) return "";
  CheckPassword(password);
  Bytes line = Crypto::FromBase64(base64);
  // Salt and start value take 16 + 16 = 32 bytes; with fewer, the cuts below would reach past the
  // end.
  if (line.size() < SaltSize + IvSize) throw std::runtime_error("Data too short.");
  std::span<const uint8_t> rest(line);
  Key key(password, rest.first(SaltSize));
  // Bytes 0 to 15 are the salt, 16 to 31 the start value, and the cipher text begins at 32.
  return Crypto::TextOf(AesCbcDecrypt(rest.subspan(SaltSize + IvSize), key.Bytes, rest.subspan(SaltSize, IvSize)));
}
