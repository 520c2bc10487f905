#pragma once

#include <gtest/gtest.h>

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/kit/EnemyPost.h"
#include "enemies/simplebot/SimpleBot.h"
#include "weapons/guns/Weapon_Rifle.h"
// Last, for the short names that it brings.
#include "tests/characters/Targets.h"

// What all tests of an enemy share. None may log a warning that it did not expect.
struct EnemyTest : testing::Test {
  void TearDown() override {
    for (const LogMessage& message : Logged.Messages) EXPECT_LT(message.Level, LogLevel::Warning) << message.Text;
  }
  bool Leans() const { return He->CombatController->LookOut->IsLookOut(); }
  // Writes the word into Told whenever the event is raised, but not twice in a row.
  template <class AnyEvent>
  void Hear(AnyEvent& event, std::string word) {
    event.Add(nullptr, [this, word](auto&&...) {
      if (!Told.ends_with(word + " ")) Told += word + " ";
    });
  }
  DamageData Shot(float value, std::string_view part = "chest", DamageType type = DamageTypes::RifleLight) const {
    DamageData damage;
    damage.Type = type;
    damage.Value = value;
    damage.HitObject = He->Self()->FindDeep(part);
    damage.Direction = Vec3::Forward;
    damage.DestructionTier = 1;
    damage.SourceTag = "Player";
    return damage;
  }

  LogCatcher Logged;
  std::string Told;
  Ref<Humanoid> He;
};

// An enemy of the kit with his post at (0, 0, 10), a second cover "Next" beside it, and a dummy of the player's side at
// the origin.
struct Yard : EnemyTest {
  // `set` is the enemy's, `more` are further objects.
  void Open(std::string_view kind, std::string_view set = "", std::string_view more = "") {
    Types::Add<Dummy>();
    Scenes::Open(format(R"({{ "objects": [
      {{ "template": "fx/level-services" }}, {{ "at": [0, 2, -4], "components": [ {{ "type": "Camera" }} ] }},
      {{ "components": [ {{ "type": "NavSurface" }}, {{ "type": "BoxCollider", "Center": [0, -0.5, 8], "Size": [24, 1, 24] }} ] }},
      {{ "name": "Next", "template": "cover-point", "at": [5, 0, 10], "turn": [0, 180, 0] }},
      {{ "name": "Player", "at": [0, 1, 0], "components": [ {{ "type": "BoxCollider", "Size": [4, 4, 1] }}, {{ "type": "Dummy" }}, {{ "type": "AttackTarget", "Tag": 0 }} ] }},
      {{ "name": "A", "template": "enemy/{}", "at": [0, 0, 10], "set": {{ {} }} }} {} {} ] }})",
                        kind, set, more.empty() ? "" : ",", more));
    Post = Find<EnemyPost>("/A");
    He = Find<Humanoid>("/A/Bot");
    Object* gun = Scenes::FindObject("/A/Bot/Gun");  // a gunner carries none
    Gun = gun ? gun->Get<Weapon_Rifle>() : nullptr;
    Player = Find<Dummy>("/Player");
    Told.clear();
    for (int frame = 0; frame < 3; ++frame) Frame::Run();
    // Hits then read as shares of a hundred.
    constexpr float OfRaiders = 150;
    if (auto* simple = He->Get<SimpleBot>(); simple && simple->MaxHealth() == OfRaiders) simple->SetInitialHealth(100);
    if (auto* health = He->Get<HumanoidBotHealth>(); health && health->MaxHealth() == OfRaiders && Gun)
      health->SetInitialHealth(100);
  }
  void ExpectError(std::string_view text) {
    EXPECT_TRUE(std::erase_if(Logged.Messages, [&](const LogMessage& each) {
      return each.Text.find(text) != text.npos;
    })) << text;
  }

  template <class T>
  static T* Find(std::string_view path) {
    return Scenes::FindObject(path)->Get<T>();
  }
  bool Fires(float seconds = 20) {
    Player->Hits.clear();
    return Comes([&] { return !Player->Hits.empty(); }, seconds);
  }
  bool IsAt(std::string_view cover) const {
    return He->CombatController->Cover->IsInShelter(Find<WayPoint>(cover)->ChildShelter.Get());
  }
  std::string Playing() const {
    auto next = He->Body->GetAnimator->NextState(0);
    return (next.State ? next : He->Body->GetAnimator->CurrentState(0)).State->Name;
  }
  DamageResult Hit(const DamageData& damage) { return damage.HitObject->Get<IDamageable>()->OnDamage(damage); }

  Ref<EnemyPost> Post;
  Ref<Weapon_Rifle> Gun;
  Ref<Dummy> Player;
};
