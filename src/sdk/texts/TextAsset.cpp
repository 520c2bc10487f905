/*
 * Registers the loader that makes a TextAsset from a .txt file in the texts folder and puts the
 * file's content in it.
 */
#include "sdk/texts/TextAsset.h"

#include "engine/data/Files.h"

void TextAsset::AddLoader() {
  auto make = [](const std::string&, const std::filesystem::path& file) -> engine::Referable* {
    auto* asset = static_cast<TextAsset*>(Types::Of<TextAsset>().Make());
    asset->Text = engine::ReadFile(file);
    return asset;
  };
  engine::Assets::AddLoader(
      {.Type = engine::IdOf<TextAsset>(), .Folder = "texts", .Endings = {".txt"}, .Make = make, .Prefix = ""});
}
