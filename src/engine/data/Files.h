#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// The whole file. Throws a text that says what to do when it can't be read.
std::string ReadFile(const std::filesystem::path& file);

// Replaces the file at once and for good: a new file is written, synced and renamed over the old one, so that a crash
// at any moment leaves the old or the new text. Throws a text (full disk, no right to write); the old file is then
// untouched.
void ReplaceFile(const std::filesystem::path& file, std::string_view text);

// Claims the folder, made when missing, until this program ends, however it ends. False when another program has it.
bool HoldFolder(const std::filesystem::path& folder);

}  // namespace engine
