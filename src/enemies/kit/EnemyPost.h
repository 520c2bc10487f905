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
//
// He need not stay: "Moves": [ { "To": "../Wall", "Upon": "../Barrel" } ] sends him on, once for each line. A post
// without a bot is a place to go to: { "name": "Wall", "template": "enemy/parts/post", "at": [2, 0, 9] }.
class EnemyPost : public Component, public ICondition {
 public:
  // A wall begins half a metre before him. A corner is named by the side at which the player sees him come out; the
  // wall ends a quarter of a metre to that side of the post.
  enum class Covers { Open, Kneeling, Low, CornerLeft, CornerRight };

  struct Move {
    Ref<EnemyPost> To;  // switched on by then, and free
    // What sends him: a comrade's death, unless he is just taking aim; a barrel that blows up, a gas cylinder that
    // jets; "." is his own first wound. None: he has fired from where he is.
    Ref<Object> Upon;

    static void Describe(Type<Move>& type);
  };

  Covers Cover = Covers::Open;
  Ref<EnemyPost> After;  // he waits until that one has arrived, or is dead; may be none
  float Delay = 0;       // seconds before he enters, from then on
  bool WalksIn = false;  // and fires on his way, which recruits can't
  std::vector<Move> Moves;
  Ref<BotBase> Bot;  // switched off until he enters
  Ref<::Shelter> Shelter;
  SceneEvent<> DeadEvent;

  bool IsComplete() const override;
  bool HasArrived() const;  // he has been in his cover, or is dead

  static void Describe(Type<EnemyPost>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override;
  void OnEnable() override;

 private:
  Routine EnterIE();
  Routine MoveOnIE();
  bool IsTimeFor(const Move& move) const;
  bool IsFree() const;  // nobody alive is there, or on his way
  Routine LieIE();
  void OnMoveCanceled();
  void OnBotDead(ICondition*);

  bool _entered = false, _hasArrived = false;
  bool _hasFired = false;  // from where he is
  Ref<EnemyPost> _goal;    // where he is, or is going
  Ref<EnemyPost> _guest;   // who was last sent here
};
constexpr auto EnumNames(EnemyPost::Covers) {
  return std::to_array<EnumName>({{"Open", 0}, {"Kneeling", 1}, {"Low", 2}, {"CornerLeft", 3}, {"CornerRight", 4}});
}
