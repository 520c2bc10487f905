#pragma once

#include <fmt/core.h>

#include <span>
#include <string>
#include <string_view>

// Text helpers. Everything parses and formats the same on every machine, whatever its locale.
namespace engine {

using fmt::format;

// The bare name of T in what detail::Spelling<T>() returns: "Drawbridge", without its namespaces.
std::string_view TypeNameIn(std::string_view spelling);

std::string ToLower(std::string_view text);  // ASCII letters only
std::string ToUpper(std::string_view text);  // Latin with accents and Cyrillic too
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

// The whole text as a number; false and value unchanged when it isn't one.
bool ParseInt(std::string_view text, int& value);
bool ParseInt64(std::string_view text, int64_t& value);
bool ParseFloat(std::string_view text, float& value);
bool ParseDouble(std::string_view text, double& value);

std::string Shortest(float value);  // reads back as the same number
std::string Shortest(double value);
std::string Grouped(int64_t value);  // 12 500

// What to say behind "there is no NAME": the known one that a slip of the fingers could have meant, or else all of them
// if they are few.
std::string Suggest(std::string_view name, std::span<const std::string_view> known);

uint32_t HashOf(std::string_view text);  // never 0 and below 2^31; the same in every run

}  // namespace engine
