/*
 * Declares an asset that holds a file's text as a string.
 */
#pragma once

#include "Common.h"

// A plain text: content/texts/KEY.txt.
class TextAsset : public engine::Asset {
 public:
  std::string Text;

  static void Describe(Type<TextAsset>& type) { type.Base<engine::Asset>(); }
  static void AddLoader();
};
