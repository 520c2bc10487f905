/*
 * Brings one enemy to his post and sends him on from there. Enabling the post starts EnterIE,
 * which waits, switches the bot on and hands over to MoveOnIE; that checks each frame whether one
 * of the Moves is due. Posts share their occupancy through _goal, where a bot is or is heading,
 * and _guest, who was last sent to a post. The bot's death is passed on through the post's own
 * events.
 */
#include "enemies/kit/EnemyPost.h"

#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/common/BotBase.h"
#include "enemies/common/Fallen.h"
#include "enemies/humanoidbot/HBotHandler.h"
#include "enemies/simplebot/SimpleBot.h"
#include "world/explosives/ExplodingObject.h"

namespace {

constexpr float ShootingAngle = 80;  // degrees from where he walks

bool TakesOrders(const BotBase& bot) {
  if (const auto* soldier = dynamic_cast<const HumanoidBot*>(&bot)) return soldier->CanMove();
  // Any bot that is no HumanoidBot has to be a SimpleBot, or this reference cast throws.
  return dynamic_cast<const SimpleBot&>(bot).BrainIsRun();
}

void Send(BotBase& bot, WayPoint* point) {
  if (auto* soldier = dynamic_cast<HumanoidBot*>(&bot)) soldier->GoTo(point);
  else bot.Controlled->GoTo(point);
}

}  // namespace

// He faces the player, so that his right is the player's left.
void EnemyPost::OnValidate() {
  if (!Shelter) return;
  using enum Shelter::ShelterType;
  // Indexed by Covers, so the order must match that enum: CornerRight is 4 and gives Stay. A new
  // kind of cover needs an entry here.
  constexpr Shelter::ShelterType types[] = {Empty, Idle, Sit, Stay, Stay};
  Shelter->Type = types[int(Cover)];
  Shelter->Direction = Cover == Covers::CornerRight ? Shelter::DirectionType::Left : Shelter::DirectionType::Right;
}

void EnemyPost::OnCreate() {
  if (!Bot) return;
  _goal = this;
  Bot->ConditionEvent.Add(this, &EnemyPost::OnBotDead);
  Bot->Controlled->Motion->CancelEvent.Add(this, &EnemyPost::OnMoveCanceled);
  if (!WalksIn) return;
  auto* handler = Bot->Get<HBotHandler>();
  auto* walk = Bot->Self()->GetInChildren<HumanoidBotGoToModule>(true);
  if (!handler || !walk) return Log::Error("Only a HumanoidBot can walk in and fire", this);
  handler->InitContext.MoveMode = HumanoidMotion::MoveModes::Walk;
  handler->StartedEvent.Add(handler, &HBotHandler::SetAimToPlayer);
  walk->CanWhileShoting = true;
  walk->AimAngleRange = ShootingAngle;
}

void EnemyPost::OnEnable() {
  if (!Bot) return;
  // Once he has entered, switching the post on again skips After and Delay and only resumes the
  // watch over his moves.
  if (!_entered) StartRoutine(EnterIE());
  else StartRoutine(MoveOnIE());
}

Routine EnemyPost::EnterIE() {
  while (After && !After->HasArrived()) co_await NextFrame();
  co_await Seconds(Delay);
  _entered = true;
  Bot->Self()->SetActive(true);
  co_await MoveOnIE();
}

// Orders reach him only in a cover: before he has entered they would fail, and on his way he would turn round.
Routine EnemyPost::MoveOnIE() {
  for (; Bot && !Bot->IsComplete() && !(_hasArrived && Moves.empty()); co_await NextFrame()) {
    const Humanoid& he = *Bot->Controlled;
    if (!he.CombatController->Cover->IsInShelter(_goal->Shelter.Get())) continue;
    _hasArrived = true;
    // Remembers that he could shoot from here at least once; IsTimeFor needs this to tell "no
    // longer" from "not yet".
    _hasFired |= he.CombatController->CanShoot();
    // The first move that is both due and free wins; one whose goal is taken stays in the list and
    // is tried again in later frames.
    const auto due = std::ranges::find_if(
        Moves, [this](const Move& move) { return IsTimeFor(move) && (move.To == this || move.To->IsFree()); });
    if (due == Moves.end() || !TakesOrders(*Bot)) continue;
    // The goal is set before he is sent, since OnMoveCanceled compares his target with it. It also
    // makes the cover test above wait for the new shelter. The entry may be erased only after its
    // To has been read.
    _goal = due->To;
    _goal->_guest = this;
    _hasFired = false;
    Moves.erase(due);
    Send(*Bot, _goal->Shelter->OwnerPoint.Get());
  }
}

bool EnemyPost::IsTimeFor(const Move& move) const {
  const HumanoidCombatController& combat = *Bot->Controlled->CombatController;
  const bool isDoneHere = _hasFired && !combat.CanShoot();
  // An object that was named but is gone still leaves an Id, and counts as having happened. With
  // no Id, he goes once he could shoot here and no longer can.
  if (!move.Upon) return move.Upon.Id() || isDoneHere;
  if (move.Upon == Self()) return Bot->Controlled->Health()->Health() < Bot->Controlled->Health()->MaxHealth();
  const auto* gas = move.Upon->Get<ExplodingGasObject>();
  if (gas && gas->IsJetting()) return true;
  // Only a comrade's death is held back like this; a barrel sends him even while he looks out.
  const bool takesAim = move.Upon->Get<EnemyPost>() && combat.LookOut->IsLookOut() && !isDoneHere;
  return move.Upon->Get<ICondition>()->IsComplete() && !takesAim;
}

bool EnemyPost::IsFree() const {
  auto isHere = [this](const EnemyPost* who) {
    // A guest who was sent on has another _goal, so _guest never needs clearing. A bot who hasn't
    // entered yet doesn't hold his post.
    return who && who->_entered && who->_goal == this && !who->IsComplete();
  };
  return !isHere(this) && !isHere(_guest.Get());
}

// Death counts as arrival, or whoever waits for him through After would never enter.
bool EnemyPost::HasArrived() const { return _hasArrived || IsComplete(); }

// A move that ends before its first step, with no cover to leave first, has found no way.
void EnemyPost::OnMoveCanceled() {
  const Humanoid& he = *Bot->Controlled;
  if (he.IsAlive() && he.Motion->State == HumanoidMotion::MotionState::Preparing &&
      he.Motion->GetCurrentTarget() == _goal->Shelter->OwnerPoint.Get() &&
      !he.CombatController->Cover->InCoverTransition())
    Log::Error("No way leads from where he enters to his post: both must lie on one NavSurface", this);
}

Routine EnemyPost::LieIE() {
  co_await Seconds(1.5f);  // by then he has fallen
  // The bot may have been destroyed during the wait.
  if (Bot) LetShotsPass(*Bot->Self());
}

void EnemyPost::OnBotDead(ICondition*) {
  if (Self()->Active()) StartRoutine(LieIE());
  DeadEvent.Raise();
  ConditionEvent.Raise(this);
}

// A post without a bot is complete from the start, and so has arrived as well.
bool EnemyPost::IsComplete() const { return !Bot || Bot->IsComplete(); }

void EnemyPost::Move::Describe(Type<Move>& type) {
  type.Field("To", &Move::To);
  type.Field("Upon", &Move::Upon);
}

void EnemyPost::Describe(Type<EnemyPost>& type) {
  type.Implements<ICondition>();
  type.Field("Cover", &EnemyPost::Cover);
  type.Field("After", &EnemyPost::After);
  type.Field("Delay", &EnemyPost::Delay);
  type.Field("WalksIn", &EnemyPost::WalksIn);
  type.Field("Moves", &EnemyPost::Moves);
  type.Field("Bot", &EnemyPost::Bot);
  type.Field("Shelter", &EnemyPost::Shelter);
  type.Field("DeadEvent", &EnemyPost::DeadEvent);
}
