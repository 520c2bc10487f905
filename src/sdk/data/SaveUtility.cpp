/*
 * Hashes texts over their UTF-16 units and keeps the hashes in the preferences, so that a caller
 * can compare HashOf of a new text with the GetHash stored under a key.
 */
#include "sdk/data/SaveUtility.h"

#include "engine/data/Preferences.h"

namespace {

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  for (size_t i = 0; i < text.size();) {
    uint8_t first = uint8_t(text[i++]);
    // The first byte tells how many follow: 0xC3 0xA9 takes one more and gives 3 << 6 | 0x29,
    // which is 0xE9.
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    uint32_t letter = more ? first & (0x3F >> more) : first;
    for (; more && i < text.size(); --more) letter = letter << 6 | (uint8_t(text[i++]) & 0x3F);
    if (letter >= 0x10000)
      units += {char16_t(0xD800 + ((letter - 0x10000) >> 10)), char16_t(0xDC00 + (letter & 0x3FF))};
    else units += char16_t(letter);
  }
  return units;
}

}  // namespace

int32_t SaveUtility::HashOf(std::string_view text) {
  uint32_t hashes[2] = {5381, 5381};  // of every other letter
  int at = 0;
  for (char16_t unit : ToUtf16(text)) {
    // A zero unit ends the hash, so whatever stands behind it doesn't count.
    if (!unit) break;
    hashes[at] = hashes[at] * 33 ^ unit;
    at ^= 1;
  }
  return int32_t(hashes[0] + hashes[1] * 1566083941);
}

bool SaveUtility::HashExists(const std::string& key) { return engine::Preferences::Has(key); }
int32_t SaveUtility::GetHash(const std::string& key) { return engine::Preferences::GetInt(key); }
void SaveUtility::SaveHash(const std::string& key, std::string_view text) {
  engine::Preferences::SetInt(key, HashOf(text));
}
