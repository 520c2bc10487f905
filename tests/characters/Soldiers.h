#pragma once

#include <gtest/gtest.h>

#include "characters/humanoid/HumanoidParts.h"
#include "engine/animation/AimSolver.h"
#include "weapons/guns/Weapon_Rifle.h"
// Last, for the short names that it brings.
#include "tests/characters/Targets.h"

// A health that a test takes away.
class Life : public Component, public IAlive, public IDamageable {
 public:
  std::vector<DamageData> Hits;

  void End() {
    _alive = false;
    IHealthChangedEvent.Raise(0);
  }
  void Revive() { _alive = true; }
  bool IsAlive() const override { return _alive; }
  float Health() const override { return _alive; }
  float MaxHealth() const override { return 1; }
  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override {
    Hits.push_back(damage);
    return DamageResult::Applied;
  }
  static void Describe(Type<Life>& type) {
    type.Implements<IAlive>();
    type.Implements<IDamageable>();
  }

 private:
  bool _alive = true;
};

// What all tests of a soldier share.
struct SoldierTest : testing::Test {
  using Lines = std::vector<std::string>;
  using ShelterType = Shelter::ShelterType;
  using DirectionType = Shelter::DirectionType;

  // Whatever a test does to him, no error ends a hook or a routine.
  ~SoldierTest() override {
    for (const LogMessage& message : Logged.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
  }
  void Fire(bool held) {
    He->Input->SetLookOut(held);
    He->Input->SetShooting(held);
  }
  // Writes the word into Heard whenever the event is raised.
  template <class AnyEvent>
  void Hear(AnyEvent& event, std::string word) {
    event.Add(nullptr, [this, word](auto&&...) { Heard.push_back(word); });
  }

  LogCatcher Logged;
  Lines Heard;
  Ref<Humanoid> He;
};

// A soldier at the origin, looking along z, with a rifle in his hands (slot 1) and a pistol at his hip (slot 0). His
// ground reaches 10 m each way; a link leads from (10, 0, 0) over a gap of 3 m to a second one, and none to a third at
// z = -20.
struct Drill : SoldierTest {
  using MotionState = HumanoidMotion::MotionState;

  Drill() {
    Types::Add<Life>();
    Scenes::Open(R"({ "objects": [
      { "name": "Services", "template": "fx/level-services" },
      { "name": "Ground", "components": [ { "type": "NavSurface" },
          { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [20, 1, 20] },
          { "type": "BoxCollider", "Center": [16, -0.5, 0], "Size": [6, 1, 6] },
          { "type": "BoxCollider", "Center": [0, -0.5, -20], "Size": [4, 1, 4] },
          { "type": "NavLink", "Start": [9.5, 0, 0], "End": [13.5, 0, 0] } ] },
      { "name": "Soldier", "template": "humanoid", "components": [ { "type": "Life" } ],
        "objects": [ { "name": "Pistol", "template": "weapons/pistol" }, { "name": "Rifle", "template": "weapons/rifle" } ],
        "set": { ":Humanoid": { "ID": "Player", "_iHealth": "." },
                 ":Inventory": { "Slots": [ { "Item": "Pistol", "CarryType": "Hip", "AttachPoint": "*hip" },
                                            { "Item": "Rifle", "CarryType": "Back", "AttachPoint": "*back" } ] } } } ] })");
    Root = Scenes::FindObject("/Soldier");
    Pistol = Root->Find("Pistol")->Get<Weapon_Rifle>();
    Rifle = Root->Find("Rifle")->Get<Weapon_Rifle>();
    He = Root->Get<Humanoid>();
    He->Initialize();
    Motion = He->Motion;
    Combat = He->CombatController;
    Cover = Combat->Cover;
    Weapons = He->WeaponController;
    Equip = He->EquipController;
    IK = He->Body->IKController;
    Body = He->Body->GetAnimator;
    Equip->ForceSelectWeapon(1);
    RunFor(0.6f);
  }

  static WayPoint* PointAt(Vec3 place) {
    Object* object = Object::Create("Point");
    object->SetPosition(place);
    return object->Add<WayPoint>();
  }
  static WayPoint* CoverAt(Vec3 place, ShelterType type = ShelterType::Sit,
                           DirectionType direction = DirectionType::Left, float yaw = 0) {
    Object* object = Object::Create("Cover");
    object->SetPose(place, Quat::Euler(0, yaw, 0));
    Shelter* shelter = Object::Create("Shelter", object)->Add<Shelter>();
    shelter->Type = type;
    shelter->Direction = direction;
    return object->Add<WayPoint>();
  }
  float WaitForArrival() {
    return Wait([&] { return !He->WaitGoToAction() && !Motion->InProcess() && !Cover->InCoverTransition(); });
  }
  std::string Playing(int layer) const {
    auto next = Body->NextState(layer);
    return (next.State ? next : Body->CurrentState(layer)).State->Name;
  }

  Ref<Object> Root;
  Ref<HumanoidMotion> Motion;
  Ref<HumanoidCombatController> Combat;
  Ref<HumanoidCoverController> Cover;
  Ref<HumanoidWeaponsController> Weapons;
  Ref<HumanoidEquipController> Equip;
  Ref<HumanoidIK> IK;
  Ref<Animator> Body;
  Ref<Weapon_Rifle> Rifle, Pistol;
};
