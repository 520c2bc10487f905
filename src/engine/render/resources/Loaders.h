#pragma once

#include <filesystem>
#include <string>

#include "engine/base/Ref.h"

namespace engine {

class Material;
struct ModelFile;

// How this room's files become assets; Register.cpp lists them.
struct Loaders {
  static Referable* MakeTexture(const std::string& key, const std::filesystem::path& file);
  static Referable* MakeShader(const std::string& key, const std::filesystem::path& file);
  static Referable* MakeMesh(const std::string& key, const std::filesystem::path& file);  // "soldier:Body"
  // A template, "models/soldier".
  static Referable* MakeModel(const std::string& key, const std::filesystem::path& file);
  static void PrepareModel(const std::string& key);
};

}  // namespace engine
