/*
 * Sets up the yard with a rifleman whose behaviour is predictable, and keeps references to his
 * parts for the tests. Open has to run first, as the references are empty until then.
 */
#pragma once

#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HBotHandler.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "tests/enemies/Yard.h"

// A rifleman behind a low wall who never taunts and never misses.
struct Rifleman : Yard {
  // `set` is placed among the kit's fixed settings under the empty path, so a test can add its
  // own. The doubled braces are single ones after formatting.
  void Open(std::string_view set = "", std::string_view more = "") {
    Yard::Open(
        "yard/rifleman",
        format(R"(":EnemyPost": {{ "Cover": "Low" }}, "Bot/States:HumanoidBotCombatModule": {{ "TeaseFactor": 0 }},
                         "Bot/Gun:Weapon_Rifle": {{ "Spread": 0 }}, "": {{ "set": {{ {} }} }})",
               set),
        more);
    // He is found by Yard::Open, which also runs a few frames, so these lookups have to follow it.
    It = He->Get<HumanoidBot>();
    Handler = He->Get<HBotHandler>();
    Health = It->HealthController;
    Combat = It->GetStateModule<HumanoidBotCombatModule>();
  }
  Weapon* Held() const { return He->EquipController->SelectedWeapon(); }

  // For `set`: a grenade in his second slot.
  static constexpr std::string_view WithGrenade =
      R"("Bot:HBotHandler": { "UseDefaultEquipment": true,
                              "DefaultEquipment": { "PrimaryWeapon": "Gun", "Grenade": "weapons/bot-grenade" } })";

  Ref<HumanoidBot> It;
  Ref<HBotHandler> Handler;
  Ref<HumanoidBotHealth> Health;
  Ref<HumanoidBotCombatModule> Combat;
};
