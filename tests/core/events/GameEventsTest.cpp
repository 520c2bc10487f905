/*
 * Checks the global game events, the component that binds one of them to a scene object, and the
 * impulses for haptics. Listen opens a scene with an inactive GameEventListener, gives it a key
 * and then switches it on, so the key is in place when it subscribes. A raised event then travels
 * through the listener to Witness::See, which stores the value for the test. The tests in front of
 * the fixture add their handlers to the events directly.
 */
#include "core/events/GameEvents.h"

#include <gtest/gtest.h>

#include "core/device/HapticImpulse.h"
#include "tests/World.h"

namespace {

// What a scene can bind to an event: gets its value, whatever that is.
class Witness : public Component {
 public:
  std::vector<std::any> Seen;
  void See(const std::any& value) { Seen.push_back(value); }
  // Makes See known under the name that the scene's "call" uses.
  static void Describe(Type<Witness>& type) { type.Operation("See", &Witness::See); }
};

TEST(GameEvents, UnsubscribingTakesTheNewestRegistration) {
  struct Speaker {
    std::string* Told;
    char Word;
    void Speak() { *Told += Word; }
  };
  std::string told;
  Speaker a{&told, 'a'}, b{&told, 'b'};
  for (Speaker* each : {&a, &b, &a}) GameEvents::WinLevel.Add(each, &Speaker::Speak);
  // Of a, b, a the last one goes, which leaves "ab"; taking the first would leave "ba".
  GameEvents::WinLevel.Remove(&a, &Speaker::Speak);
  GameEvents::RaiseWinLevel();
  EXPECT_EQ(told, "ab");
}

TEST(GameEvents, GiveEachHandlerItsOwnCopy) {
  std::string told;
  // This handler takes its argument by value and changes it, yet the second one must still see
  // "Player". The first raise notes the name twice and the second, with one handler left, once
  // more.
  int first = GameEvents::ActorDead.Add(
      nullptr, [&](DamageData damage) { told += damage.SourceTag + " ", damage.SourceTag = "nobody"; });
  GameEvents::ActorDead.Add(nullptr, [&](const DamageData& damage) { told += damage.SourceTag + " "; });
  DamageData damage;
  damage.SourceTag = "Player";
  GameEvents::RaiseActorDead(damage);
  GameEvents::ActorDead.Remove(first);
  GameEvents::RaiseActorDead(damage);
  EXPECT_EQ(told, "Player Player Player ");
}

class Listener : public testing::Test {
 protected:
  void Listen(std::string_view event) {
    Types::Add<Witness>();
    Key.Key = format("events/{}", event);
    // The object starts inactive, because a listener that came up with the scene would look for
    // its key before the test could set it.
    Scenes::Open(R"({ "objects": [ { "name": "Listener", "active": false, "components": [ { "type": "Witness" },
      { "type": "GameEventListener", "_objectResponse": [ { "target": ".", "call": "See" } ] } ] } ] })");
    Object* object = Scenes::FindObject("/Listener");
    Found = object->Get<Witness>();
    Switch = object->Get<GameEventListener>();
    // The key is written through the type's description of the field, as a scene would fill it. An
    // empty event name leaves it null on purpose.
    auto* type = Switch->Info();
    *static_cast<Ref<GameEventKey>*>(type->FindField("_eventKey")->In(type->As(Switch, type->Id))) =
        event.empty() ? nullptr : &Key;
    object->SetActive(true);
  }
  GameEventKey Key;
  Witness* Found = nullptr;
  GameEventListener* Switch = nullptr;
};

TEST_F(Listener, RespondsWhileItIsOn) {
  Listen("StartLevel");
  GameEvents::RaiseStartLevel();
  Switch->SetEnabled(false);
  GameEvents::RaiseStartLevel();
  Switch->SetEnabled(true);
  GameEvents::RaiseStartLevel();
  // The raise in the middle falls while the listener is off, so two of three arrive. The event has
  // no parameter, so the value passed on is an empty std::any.
  ASSERT_EQ(Found->Seen.size(), 2u);
  EXPECT_FALSE(Found->Seen[1].has_value());
}

TEST_F(Listener, PassesTheValueOn) {
  Listen("ActorHeadshotted");
  DamageData damage;
  damage.Value = 7;
  GameEvents::RaiseActorHeadshotted(damage);
  ASSERT_EQ(Found->Seen.size(), 1u);
  EXPECT_EQ(std::any_cast<DamageData>(Found->Seen[0]).Value, 7);
}

// Three ways for a key to fail: too many parameters, a name that differs in the case of one
// letter, and no key at all. Each is reported once.
TEST_F(Listener, SaysWhatIsWrongWithItsKey) {
  for (auto [event, message] :
       {std::pair{"WeaponHitWithDamage", "Event 'WeaponHitWithDamage' has 3 parameters. Supported: 0, 1, 2."},
        {"startLevel", "Event 'startLevel' not found in GameEvents."},
        {"", "EventKey is null"}}) {
    LogCatcher log;
    Listen(event);
    EXPECT_EQ(log.Count(message), 1) << event;
    // Raises real events afterwards, to show that a listener with a bad key hasn't subscribed to
    // anything.
    GameEvents::RaiseWeaponHitWithDamage(nullptr, "", {});
    GameEvents::RaiseStartLevel();
    EXPECT_TRUE(Found->Seen.empty());
    Switch->SetEnabled(false);
  }
}

TEST(HapticImpulse, IsWeakerFartherAway) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Blast", "at": [1, 2, 3], "components": [ { "type": "HapticImpulseSource" } ] } ] })");
  HapticImpulse felt;
  HapticImpulseSource::ImpulseEvent.Add(nullptr, [&](HapticImpulse impulse) { felt = impulse; });
  Scenes::FindFirst<HapticImpulseSource>()->GenerateImpulse();
  EXPECT_EQ(felt.Position, Vec3(1, 2, 3));
  struct Case {
    float Distance, Intensity;
    HapticPreset Preset;
  };
  // Distance 15 still belongs to the strongest step, 15.01 falls to 0.45, and beyond 30 there is
  // nothing to play and the call returns false.
  for (Case each : {Case{15, 1, HapticPreset::HeavyImpact},
                    {15.01f, 0.45f, HapticPreset::MediumImpact},
                    {30.01f, 0, HapticPreset::None}}) {
    // Starts from an impossible value, so the check for 0 proves that the output is written even
    // when the call returns false.
    float intensity = -1;
    HapticPreset preset{};
    EXPECT_EQ(felt.TryGetPlayback(each.Distance, intensity, preset), each.Intensity > 0);
    EXPECT_EQ(intensity, each.Intensity);
    EXPECT_EQ(preset, each.Preset);
  }
}

}  // namespace
