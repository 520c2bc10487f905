#pragma once

#include "Common.h"

// Works out a bot's health from the player's main weapon, so that he takes the same time to kill with any.
class AdaptiveHealthTableSO : public DataAsset {
 public:
  struct ConfigItem {
    float HealthMultiplier = 0;        // seconds of fire that he takes
    float HealthDeviationPercent = 0;  // share of that, 0 to 1, by which it differs by chance
    bool Headshots = false;
    float LethalFireContact = 0, FireContactInterval = 0;  // seconds

    float GetHealthMultiplier() const;  // drawn anew each time
    float GetHealth() const;            // 100 while the player has no weapon that does damage
    float GetFireDamage(float health) const {
      return FireContactInterval * health / std::max(LethalFireContact, 0.01f);
    }

    static void Describe(Type<ConfigItem>& type);
  };
  std::vector<ConfigItem> Configs;

  const ConfigItem& GetActiveConfig() const { return Configs.at(0); }

  static void Describe(Type<AdaptiveHealthTableSO>& type);
};
