/*
 * Picks the purpose bits straight out of the string's first part, up to the first dot, without
 * decoding the rest.
 */
#include "sdk/consent/TcfDecoder.h"

#include <stdexcept>

TcfDecoder::Purposes TcfDecoder::PurposeConsents(std::string_view tcString) {
  // Six bits a letter, the highest first. The first letter is the version.
  constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
  constexpr size_t FirstPurposeBit = 152;

  Purposes purposes{};
  std::string_view core = tcString.substr(0, tcString.find('.'));
  while (core.ends_with('=')) core.remove_suffix(1);
  if (core.find_first_not_of(Letters) != core.npos) throw std::runtime_error("it is not Base64 for addresses");
  // Bits 152 to 175 are read, so 30 letters (180 bits) are enough and 29 (174 bits) aren't. This
  // also makes core[0] valid below.
  if (core.size() * 6 < FirstPurposeBit + purposes.size()) throw std::runtime_error("it is too short");
  if (Letters.find(core[0]) != 2) throw std::runtime_error("it is not of version 2");
  for (size_t i = 0; i < purposes.size(); ++i) {
    const size_t bit = FirstPurposeBit + i;
    // Purpose 1 is bit 152: letter 25, offset 2, so the mask is 32 >> 2 = 8.
    purposes[i] = Letters.find(core[bit / 6]) & (32u >> bit % 6);
  }
  return purposes;
}
