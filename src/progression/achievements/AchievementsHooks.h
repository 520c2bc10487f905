#pragma once

#include "Common.h"

class AchievementDataSO;
class HumanoidBot;

// Lets a scene's events count towards achievements.
class AchievementsTrigger : public Component {
 public:
  std::string Key;                     // of the statistic,
  engine::Ref<AchievementDataSO> Ref;  // unless this is set: then its StatKey
  int DefaultAddValue = 1;

  void AddStat() { AddStat(DefaultAddValue); }
  void AddStat(int value);  // AddStatValue in scenes
  void AddStatByKey(std::string_view key) { AddStatByKey(key, DefaultAddValue); }
  void AddStatByKey(std::string_view key, int value);  // AddStatValueByKey in scenes

  static void Describe(Type<AchievementsTrigger>& type);
};

// Counts its bot's death as "KillEnemy", whoever caused it, and the player's shot in his head as "Headshots". Once it
// was disabled it counts no more.
class HBotAchievements : public Component {
 public:
  Ref<HumanoidBot> Bot;

  static void Describe(Type<HBotAchievements>& type);

 protected:
  void OnStart() override;
  void OnDisable() override { _counts = false; }

 private:
  bool _counts = false;
};

// Lights the badge "Achievements" when one opens. Their page puts it out.
class AchievementsListener : public Component {
 protected:
  void OnStart() override;
};

// Keeps a statistic at the number of levels that the player has won of the story, its main missions. Replays add none.
// It counts as its scene starts, and stands in the menu.
class StoryAchievements : public Component {
 public:
  std::string Key = "StoryLevels";

  static void Describe(Type<StoryAchievements>& type) { type.Field("Key", &StoryAchievements::Key); }

 protected:
  void OnStart() override;
};
