#pragma once

#include <filesystem>
#include <string>

namespace engine {

// A compiled program of the graphics card, kept in the player's folder from one start to the next, for on phones
// compiling is most of what loading takes. Each has a file of its own: its name says which program of the content it
// is, so that a new version takes the old one's place, and it begins with a digest of the card, its driver, the source
// and all that follows. Whatever doesn't fit that is compiled anew.
class KeptProgram {
 public:
  KeptProgram(const std::string& name, std::string source);
  bool Load(uint32_t program) const;   // false: it has to be compiled,
  void Store(uint32_t program) const;  // and then stored

 private:
  std::filesystem::path _file;  // empty when the card hands out no programs
  std::string _origin;
};

}  // namespace engine
