#pragma once

#include <gtest/gtest.h>

#include <random>

#include "tests/World.h"

// Hands over that many damaged copies of a text from outside, the same ones in every run. None may end in an exception,
// not even in one that is only logged.
template <class Take>
void TryDamaged(const std::string& whole, int count, Take take) {
  constexpr std::string_view Letters("{}[]\":,\\/?&=%#@.e-9_A \xFF\xC3\0", 25);
  std::minstd_rand random;
  Log::SetLeast(LogLevel::Exception);
  LogCatcher log;
  for (int i = 0; i < count; ++i) {
    std::string text = whole;
    for (int k = i % 3; k >= 0; --k) {
      const size_t at = random() % text.size(), lost = random() % 3;
      text.replace(at, lost, i % 100 ? 1 : 3000, Letters[random() % Letters.size()]);
    }
    if (i % 7 == 0) text.resize(random() % text.size());
    ASSERT_NO_THROW(take(text)) << text;
  }
  for (const LogMessage& message : log.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
}
