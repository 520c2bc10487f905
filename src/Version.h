#pragma once

#include <string_view>

constexpr std::string_view ProgramName = "Sector 27";

// The program's version. Saves and their migrations compare with it: numbers with points between them, never lower than
// the newest migration's.
constexpr std::string_view ProgramVersion = "5.3.0";
