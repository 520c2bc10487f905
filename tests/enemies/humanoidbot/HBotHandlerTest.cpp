/*
 * Checks how a handler equips, starts, changes and replaces the bot that it is in charge of. Its
 * settings come from JSON and are applied before the bot starts; later calls swap his weapon or
 * outfit while he lives. A replacer on the same object as a handler can put another bot in his
 * place, and the handler's orders and condition then go over to the newcomer. The last two tests
 * cover the presets of health and damage that a remote value selects.
 */
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "enemies/common/AbLevelBot.h"
#include "enemies/humanoidbot/BotOutfitController.h"
#include "enemies/humanoidbot/HBotReplacer.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "items/catalogue/OutfitDataSO.h"
#include "sdk/remoteconfig/TessaroRemoteConfig.h"
#include "tests/enemies/Rifleman.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Weapon_Shotgun.h"

namespace {

using BotHandler = Rifleman;

TEST_F(BotHandler, FitsHimOutBeforeItStartsHim) {
  // The Delay leaves time to add the listeners below before he is set up. Told then proves the
  // order: health 300 and faction 5 are in place at PreparedEvent, before StartedEvent, and the
  // shot of 20 leaves 280.
  Open(
      R"(":EnemyPost": { "Delay": 0.5 }, "Bot:HBotHandler": { "HealthOverride": true, "InitialHealth": 300, "UseDefaultEquipment": true,
    "DefaultEquipment": { "PrimaryWeaponData": "items/weapons/wren", "PrimaryWeapon": "Gun", "BodyArmor": "items/outfits/yard-vest" },
    "FactionOverrideType": "Data", "Faction": { "_factionId": 5, "_enemyFractions": [0] } })");
  Handler->PreparedEvent.Add(nullptr,
                             [&] { Told += format("prepared {} {} ", Handler->MaxHealth(), It->SelfTarget->Tag); });
  Hear(Handler->StartedEvent, "started");
  Handler->IHealthChangedEvent.Add(nullptr, [&](float health) { Told += format("{} ", health); });
  ASSERT_TRUE(Fires());
  Hit(Shot(20));
  EXPECT_EQ(Told, "prepared 300 5 started 280 ");
  EXPECT_EQ(Held()->WeaponData->Name(), "wren") << "the item wins";
  auto* vest =
      It->Loadout->OutfitController->GetOutfitByType(OutfitTypes::BodyArmor)->GetInChildren<SkinnedMeshRenderer>();
  // The vest must hang on his own skeleton: if its bones were still those of the asset, it
  // wouldn't move with him.
  EXPECT_NE(std::ranges::find(vest->Bones, Ref<Object>(He->Self()->FindDeep("chest"))), vest->Bones.end());
}

TEST_F(BotHandler, InAutoModeItChangesOnlyHisHealth) {
  for (bool startsHimself : {false, true}) {
    // The two start points differ, so his place tells who has sent him. When the bot starts
    // himself he goes to his own Cover and not to the handler's /Next; when he is left to others,
    // nobody starts him. The health of 40 is applied in both cases.
    Open(format(
        R"("Bot:HBotHandler": {{ "StartMode": "Auto", "HealthOverride": true, "InitialHealth": 40, "StartWayPoint": "/Next" }},
      "Bot:HumanoidBot": {{ "StartMode": "{}", "SetupFaction": "factions/raiders", "StartWaypoint": "../Cover" }})",
        startsHimself ? "Auto" : "External"));
    EXPECT_EQ(Fires(5), startsHimself);
    EXPECT_EQ(IsAt("/A/Cover"), startsHimself);
    EXPECT_EQ(Handler->Health(), 40);
  }
}

TEST_F(BotHandler, SaysWhenItHasNobodyToSetUp) {
  // The first handler has no target. The second has one, but the Delay of 5 s keeps that bot
  // inactive while the handler tries to set him up.
  Open(R"(":EnemyPost": { "Delay": 5 })",
       R"({ "components": [ { "type": "HBotHandler" }, { "type": "HBotHandler", "Target": "/A/Bot" } ] })");
  ExpectError("Target is null");
  ExpectError("Target bot is inactive and cannot be configured yet");
}

TEST_F(BotHandler, SwapsTheGunInHisHandsAtOnce) {
  Open();
  ASSERT_TRUE(Fires());
  // Handing him his present gun must not destroy it as the old one. The frame in between lets a
  // delayed destruction take effect before the check.
  Handler->SetWeapon(Gun.Get(), 0);  // the one that he has
  Frame::Run();
  ASSERT_TRUE(Gun);
  Handler->SetWeapon(Assets::Load<Object>("weapons/pistol")->Get<Weapon>(), 0);
  EXPECT_EQ(Held()->EquipType, Weapon::EquipTypes::Sidearm);
  EXPECT_EQ(It->Loadout->FirstWeapon, Held());
  ASSERT_TRUE(Fires());
  // The reference has gone empty: a gun that is replaced is destroyed, not put away.
  EXPECT_FALSE(Gun);
  Handler->RemoveWeapon(0);
  EXPECT_FALSE(It->Loadout->FirstWeapon);
  EXPECT_FALSE(Fires(6));
}

TEST_F(BotHandler, HeadgearTakesThePlaceOfHisHelmet) {
  Open();
  // His own helmet is switched off while he wears other headgear and comes back when that is
  // removed, so it must be kept. An outfit that gives way to the next one is destroyed.
  const Object* helmet = He->Self()->FindDeep("Headgear");
  auto worn = [&] { return Ref<Object>(It->Loadout->OutfitController->GetOutfitByType(OutfitTypes::Headgear)); };
  Handler->SetOutfit(Assets::Load<OutfitDataSO>("items/outfits/yard-helmet"));
  Ref<Object> first = worn();
  Handler->SetOutfit(Assets::Load<OutfitDataSO>("items/outfits/ridge-helmet"));
  Frame::Run();
  EXPECT_TRUE(worn() && !first && !helmet->Active());
  Handler->RemoveOutfit(OutfitTypes::Headgear);
  EXPECT_TRUE(!worn() && helmet->Active());
}

TEST_F(BotHandler, GetsAnotherBotInThePlaceOfItsOwn) {
  // The bot's own handler is disabled, so /Orders alone is in charge of him. The spare bot is
  // active inside an inactive parent, which keeps him still until he is put to use.
  Open(R"("Bot:HBotHandler": { "enabled": false }, "Bot": { "at": [1, 0, 1], "active": true })",
       R"({ "name": "Orders", "components": [ { "type": "HBotHandler", "Target": "/A/Bot", "StartWayPoint": "/Next",
              "DefaultEquipment": { "PrimaryWeapon": "weapons/pistol" }, "FactionOverride": true, "Faction": { "_factionId": 1, "_enemyFractions": [0] } },
            { "type": "HBotReplacer" } ] },
          { "name": "Spare", "template": "enemy/rifleman", "active": false, "set": { "Bot": { "active": true }, "Bot:HBotHandler": { "enabled": false } } })");
  auto* orders = Find<HBotHandler>("/Orders");
  auto* replacer = Find<HBotReplacer>("/Orders");
  std::unique_ptr<HBotPrefabSetSO> set(static_cast<HBotPrefabSetSO*>(Types::Of<HBotPrefabSetSO>().Make()));
  set->Prefabs = {Find<HumanoidBot>("/Spare/Bot")};
  replacer->BotSet = set.get();
  // The set holds one bot, so -1 and 1 are both out of range. Each of these calls must return null
  // and leave the present bot alone.
  EXPECT_FALSE(replacer->ReplaceByIndex(-1, true) || replacer->ReplaceByIndex(1, true) ||
               replacer->Replace(nullptr, true));
  ExpectError("HumanoidBot prefab is null");

  const Vec3 place = He->Self()->Position();
  HumanoidBot* bot = replacer->ReplaceByIndex(0, true);
  EXPECT_LT(Distance(bot->Self()->Position(), place), 0.001f);
  ASSERT_TRUE(Fires());
  // The old bot is gone, but his removal must not count as his death: the condition is met only
  // when the new one is killed through the same handler.
  EXPECT_FALSE(It);
  EXPECT_FALSE(orders->IsComplete());
  Hear(orders->ConditionEvent, "met");
  orders->Kill();
  EXPECT_EQ(Told, "met ");
}

TEST_F(BotHandler, TheRemoteValueChoosesAPreset) {
  struct Remote : TessaroRemoteConfig {
    // 7 lies beyond the two presets and still leads to a valid one, the second, as the last check
    // shows.
    int GetInt(const std::string&) override { return Variant; }
    int Variant = 7;
  } remote;
  Open(
      R"("Bot": { "components": [ { "type": "AbLevelBot", "Presets": [ { "Health": 50 }, { "Health": 200, "Damage": 9 } ] } ] })");
  auto* presets = He->Get<AbLevelBot>();
  // Applies whatever preset is chosen now and reads back the result. If none were found, the
  // values of the time before would stay.
  auto applied = [&] {
    AbLevelBot::PresetData preset;
    if (presets->TryGetPreset(preset)) presets->ApplyPreset(preset);
    return std::pair(Health->MaxHealth(), Gun->Damage);
  };
  EXPECT_EQ(applied(), std::pair(50.f, 4)) << "without a configuration the first; its damage of 0 leaves his own";
  Object* root = Object::Create("Root");
  AppContext::Instance = root->Add<AppContext>();
  AppContext::Instance->GameConfigModule = root->Add<GameConfig>();
  AppContext::Instance->GameConfigModule->RemoteConfig = &remote;
  EXPECT_EQ(applied(), std::pair(200.f, 9));
}

TEST(AbLevelBot, SetsTheDamageOfAShotgunToo) {
  Scenes::Open(R"({ "objects": [ { "name": "Bot", "components": [ { "type": "AbLevelBot" } ],
    "objects": [ { "name": "Gun", "active": false, "components": [ { "type": "Weapon_DP12" } ] } ] } ] })");
  auto* presets = Scenes::FindFirst<AbLevelBot>();
  // The gun is inactive and a shotgun of its own class, so the search for weapons has to reach
  // both.
  presets->ApplyWeaponDamage(33);
  EXPECT_EQ(presets->Self()->GetInChildren<Weapon_DP12>(true)->Damage, 33);
}

}  // namespace
