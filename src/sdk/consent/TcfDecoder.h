#pragma once

#include <array>
#include <string_view>

// Reads the consent string that a consent platform stores: version 2 of the IAB's Transparency and Consent Framework.
class TcfDecoder {
 public:
  using Purposes = std::array<bool, 24>;  // purpose 1 comes first

  // Throws a text that says what is wrong, also for a string that ends before its last purpose.
  static Purposes PurposeConsents(std::string_view tcString);
};
