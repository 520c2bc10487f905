/*
 * Compares encoding, hashing, key derivation and encryption with known results, and then checks
 * that damaged input is refused by an exception. Each kind of coding is also undone again, so both
 * directions are tested against each other.
 */
#include "engine/device/Crypto.h"

#include <gtest/gtest.h>

#include <stdexcept>

using engine::Bytes;
using engine::Crypto;

namespace {

// Two digits make one byte. A single digit left at the end is dropped, and a pair that does not
// begin with a hex digit throws.
Bytes Hex(std::string_view text) {
  Bytes bytes;
  for (size_t i = 0; i + 1 < text.size(); i += 2)
    bytes.push_back(uint8_t(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
  return bytes;
}

}  // namespace

// The published vectors of RFC 4648, FIPS 180-2, RFC 7914 and NIST SP 800-38A.
TEST(Crypto, MatchesTheStandards) {
  const std::pair<const char*, const char*> base64[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}};
  for (auto [plain, coded] : base64) {
    EXPECT_EQ(Crypto::ToBase64(Crypto::BytesOf(plain)), coded);
    EXPECT_EQ(Crypto::TextOf(Crypto::FromBase64(coded)), plain);
  }
  EXPECT_EQ(Crypto::Sha256(Crypto::BytesOf("abc")),
            Hex("ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"));
  EXPECT_EQ(Crypto::KeyFromPassword("Password", Crypto::BytesOf("NaCl"), 80000, 64),
            Hex("4ddcd8f60b98be21830cee5ef22701f9641a4418d04c0414aeff08876b34ab56"
                "a1d425a1225833549adb841b51c9b3176a272bdebba1d078478f62b397f33c8d"));

  Bytes key = Hex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4"),
        start = Hex("000102030405060708090a0b0c0d0e0f");
  Bytes plain = Hex("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51");
  Bytes coded = Crypto::Encrypt(plain, key, start);
  EXPECT_EQ(coded.size(), 48u) << "a whole block of padding";
  // The input fills two blocks of 16, so the padding adds a third. The published result has no
  // padding, so only the first 32 bytes can be compared.
  EXPECT_EQ(Bytes(coded.begin(), coded.begin() + 32),
            Hex("f58c4c04d6e5f1ba779eabfb5f7bfbd69cfc4e967edb808d679f777bc6702c7d"));
  EXPECT_EQ(Crypto::Decrypt(coded, key, start), plain);
}

TEST(Crypto, RefusesWhatIsDamaged) {
  for (const char* text : {"Zg=", "Zg", "Z===", "Zm9=vYm", "Zm9*"})
    EXPECT_THROW(Crypto::FromBase64(text), std::runtime_error) << text;
  // Spaces and line breaks between the characters are skipped, leaving the 6 letters of "foobar".
  EXPECT_EQ(Crypto::FromBase64(" Zm9v\nYmFy\r\n").size(), 6u);

  Bytes key = Crypto::Random(32), start = Crypto::Random(16);
  Bytes coded = Crypto::Encrypt(Crypto::BytesOf("a save"), key, start);
  // Six bytes are padded to 16. With one taken away, 15 are no whole block any more.
  coded.pop_back();
  EXPECT_THROW(Crypto::Decrypt(coded, key, start), std::runtime_error);
  // AES itself knows keys of 16 bytes, but here 32 are required.
  EXPECT_THROW(Crypto::Encrypt(start, start, start), std::runtime_error) << "a short key";
  EXPECT_NE(Crypto::Random(16), Crypto::Random(16));
}
