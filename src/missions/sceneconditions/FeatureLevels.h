#pragma once

#include "Common.h"

// From which level on the menu's features are open. Whatever shows or mentions one names it, in place of a number.
class FeatureLevelsSO : public DataAsset {
 public:
  struct Feature {
    std::string Name;
    int LevelIndex = 1;  // of his next level, from 1

    static void Describe(Type<Feature>& type);
  };
  std::vector<Feature> Features;

  static int LevelOf(std::string_view name);  // of content/data/campaign/features

  static void Describe(Type<FeatureLevelsSO>& type);
};

// Adds to the text beside it after how many missions a feature opens.
class FeatureLevelText : public Component {
 public:
  std::string Feature;

  static void Describe(Type<FeatureLevelText>& type);

 protected:
  void OnCreate() override;
};
