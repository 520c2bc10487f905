#pragma once

#include "core/control/ICondition.h"

class BotBase;
class Shelter;

// The root of every template below content/templates/enemy/PLACE: it stands where the enemy fights, with the player
// towards its -z, and is a condition that is met when he is dead. Switching it on brings him in. One line makes one:
//
//   { "name": "A", "template": "enemy/yard/rifleman", "at": [-1, 0, 10],
//     "set": { ":EnemyPost": { "Cover": "Low", "Delay": 0.7 }, "Bot": { "at": [-4, 0, 2] } } }
//
// "Bot" is where he enters; left out, he is at his post from the start. Where no way leads from there to the post, that
// is logged as an error.
class EnemyPost : public Component, public ICondition {
 public:
  // A wall begins half a metre before him. A corner is named by the side at which the player sees him come out; the
  // wall ends a quarter of a metre to that side of the post.
  enum class Covers { Open, Kneeling, Low, CornerLeft, CornerRight };

  Covers Cover = Covers::Open;
  float Delay = 0;   // seconds before he enters
  Ref<BotBase> Bot;  // switched off until then
  Ref<::Shelter> Shelter;
  SceneEvent<> DeadEvent;

  bool IsComplete() const override;

  static void Describe(Type<EnemyPost>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override;
  void OnEnable() override;

 private:
  Routine EnterIE();
  Routine LieIE();
  void OnMoveCanceled();
  void OnBotDead(ICondition*);

  bool _entered = false;
};
constexpr auto EnumNames(EnemyPost::Covers) {
  return std::to_array<EnumName>({{"Open", 0}, {"Kneeling", 1}, {"Low", 2}, {"CornerLeft", 3}, {"CornerRight", 4}});
}
