#pragma once

#include "Common.h"

class HBotHandler;
class HumanoidBot;

// Templates of bots to choose from.
class HBotPrefabSetSO : public DataAsset {
 public:
  std::vector<Ref<HumanoidBot>> Prefabs;

  static void Describe(Type<HBotPrefabSetSO>& type);
};

// Puts another kind of bot in the place of a handler's.
class HBotReplacer : public Component {
 public:
  Ref<HBotHandler> Handler;  // none: the one beside it
  Ref<HBotPrefabSetSO> BotSet;

  // Each gives the new bot, or null. configurate: the handler fits him out and starts him.
  HumanoidBot* Replace(HumanoidBot* prefab, bool configurate);
  HumanoidBot* ReplaceByIndex(int index, bool configurate);

  static void Describe(Type<HBotReplacer>& type);

 protected:
  void OnValidate() override;
};
