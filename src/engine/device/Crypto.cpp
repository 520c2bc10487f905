/*
 * Wraps OpenSSL's ciphers, hash, key derivation, random numbers and Base64 in calls that take
 * spans and return new buffers. No state is kept between calls. Failures go through Check, which
 * throws, and Length narrows sizes to the int that OpenSSL expects. Encrypt and Decrypt share
 * Cipher and differ only in its flag.
 */
#include "engine/device/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace engine {

namespace {

void Check(bool success, const char* what) {
  if (!success) throw std::runtime_error(what);
}

int Length(std::span<const uint8_t> data) {
  // Staying below 2^30 also leaves room in an int for results that grow, such as Base64 with a
  // third more.
  Check(data.size() < (1u << 30), "Too much data at once");
  return int(data.size());
}

Bytes Cipher(bool encrypt, std::span<const uint8_t> data, std::span<const uint8_t> key,
             std::span<const uint8_t> start) {
  const char* failed =
      encrypt ? "The data can't be enciphered" : "The data can't be deciphered: another password, or it is damaged";
  Check(key.size() == 32 && start.size() == 16, "The cipher needs 32 bytes of key and 16 of start value");
  // Frees the context even when a Check below throws.
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  Check(context && EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(), start.data(), encrypt),
        failed);
  // Padding adds 1 to 16 bytes: 5 bytes become 16, and 16 become 32. The resize below cuts to what
  // was really written.
  Bytes result(data.size() + 16);
  int first = 0, last = 0;
  Check(EVP_CipherUpdate(context.get(), result.data(), &first, data.data(), Length(data)) &&
            EVP_CipherFinal_ex(context.get(), result.data() + first, &last),
        failed);
  result.resize(size_t(first + last));
  return result;
}

}  // namespace

Bytes Crypto::Random(size_t count) {
  Bytes bytes(count);
  // Compared with 1 because RAND_bytes can also return -1, which would count as true.
  Check(RAND_bytes(bytes.data(), Length(bytes)) == 1, "The system gives no secure random numbers");
  return bytes;
}

Bytes Crypto::Sha256(std::span<const uint8_t> data) {
  Bytes hash(32);
  Check(EVP_Digest(data.data(), data.size(), hash.data(), nullptr, EVP_sha256(), nullptr), "SHA-256 failed");
  return hash;
}

Bytes Crypto::KeyFromPassword(std::string_view password, std::span<const uint8_t> salt, int rounds, size_t length) {
  Bytes key(length);
  Check(PKCS5_PBKDF2_HMAC(password.data(), Length(BytesOf(password)), salt.data(), Length(salt), rounds, EVP_sha256(),
                          Length(key), key.data()),
        "The key can't be made from the password");
  return key;
}

Bytes Crypto::Encrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> start) {
  return Cipher(true, data, key, start);
}

Bytes Crypto::Decrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> start) {
  return Cipher(false, data, key, start);
}

std::string Crypto::ToBase64(std::span<const uint8_t> data) {
  // Four characters for each started group of three bytes, plus the zero that EVP_EncodeBlock
  // appends: 4 bytes need 9, and the text keeps 8.
  std::string text((data.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), data.data(), Length(data))));
  return text;
}

Bytes Crypto::FromBase64(std::string_view text) {
  std::string clean;
  for (char c : text)
    if (c != ' ' && c != '\n' && c != '\r' && c != '\t') clean += c;
  size_t padding = 0;
  while (padding < 2 && clean.size() > padding && clean[clean.size() - 1 - padding] == '=') ++padding;
  // Any '=' must belong to the padding at the end. Without one, find gives npos, which passes too.
  bool whole = clean.size() % 4 == 0 && clean.find('=') >= clean.size() - padding;
  Bytes data(clean.size() / 4 * 3 + 1);
  int length =
      whole ? EVP_DecodeBlock(data.data(), reinterpret_cast<const uint8_t*>(clean.data()), Length(BytesOf(clean))) : -1;
  Check(length >= 0, "The text is not Base64");
  // EVP_DecodeBlock counts padding as zero bytes: "QUI=" yields 3, of which 2 are data.
  data.resize(size_t(length) - padding);
  return data;
}

}  // namespace engine
