/*
 * Plays a level by touch, with a single finger. Fight waits for the level, lets Look collect what
 * stays in it, and then decides anew each frame: a button worth tapping comes first, then an open
 * scope, then whatever suits the weapon in hand. The seeing methods choose targets, the deciding
 * ones choose when to hold or lift, and Press, Drag and Lift at the bottom keep _down in step with
 * the touch. Reactions are measured in real time from time stamps that several methods share.
 * Failures such as a missing level or a stop that takes too long are thrown.
 */
#include "app/Hand.h"

#include <filesystem>

#include "characters/combat/HumanoidCombatController.h"
#include "characters/combat/HumanoidEquipController.h"
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "characters/targets/AttackTargets.h"
#include "enemies/boss/Bot_Boss_1.h"
#include "enemies/kit/BlastWarning.h"
#include "enemies/machines/AutoTurret.h"
#include "enemies/machines/QuadrocopterBot.h"
#include "enemies/vehicles/HelicopterMover.h"
#include "engine/base/Pictures.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Window.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Lifecycle.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "menus/results/FailScreen.h"
#include "menus/results/WinScreen.h"
#include "menus/tutorials/AIDUsageTutorial.h"
#include "menus/tutorials/TutorialBasedPointer.h"
#include "missions/adverts/SpecialOfferDialog.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"
#include "missions/scope/ScopeControllsScreen.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/NearbyWeaponsScanner.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerItemSlotView.h"
#include "player/controls/PlayerLoadoutSlotView.h"
#include "player/controls/PlayerLoadoutView.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "weapons/flames/Weapon_Flamethrower.h"
#include "weapons/grenades/Weapon_Grenade.h"
#include "weapons/guns/WeaponStand.h"
#include "weapons/launchers/Weapon_DroneLauncher.h"
#include "weapons/launchers/Weapon_RPG.h"
#include "weapons/supplies/Weapon_AIM.h"
#include "world/explosives/ExplodingObject.h"
#include "world/grid/GridDestructionBlock.h"
#include "world/modules/Module.h"

using ControlState = PVPPlayerUI::ControlState;
using engine::Input;
using engine::Pictures;
using engine::Screen;
using engine::Ui;

namespace {

// Seconds.
constexpr float Quick = 0.3f, Slow = 0.7f;  // reactions
constexpr float Stray = 0.8f;               // a clumsy one aims at him, and then beside him, for so long
constexpr float Ducking = 1.2f;             // in cover when two fire, and at least as long out of it afterwards
constexpr float Aiming = 0.9f;              // with a grenade or a launcher
constexpr float BetweenTaps = 0.6f, BetweenLooks = 0.5f;
constexpr float Reading = 0.8f, ForVideo = 4;  // before it answers an offer, and gives up one whose video is missing
constexpr float Temptation = 2;                // spent on barrels at one stop
constexpr float AtOneCover = 9;                // of a match

constexpr float DragSpeed = 1, OnTarget = 0.012f;  // widths of the screen: a second, and near enough
constexpr float Lead = 0.12f;                      // seconds by which it aims ahead of who moves
constexpr Rect ThumbRoom{0.1f, 0.2f, 0.8f, 0.6f};  // parts of the screen
constexpr Rect OnEnemy{0.2f, 0.3f, 0.6f, 0.38f};   // and where it may come down on somebody, and drag on from there
constexpr float Beside = 0.12f;                    // widths of the screen by which a clumsy one is off
constexpr float OnTargetInScope = 0.08f;           // degrees
constexpr float LowHealth = 0.4f;
constexpr float NearestThrow = 6, FarthestThrow = 15;  // metres to whom a grenade is for
constexpr int GrenadeSlot = 2, Crowd = 3;              // so many are worth a drone

Vec2 Pixels(Vec2 parts) { return {parts.x * float(Screen::Width()), parts.y * float(Screen::Height())}; }
Vec2 Parts(Vec2 pixels) { return {pixels.x / float(Screen::Width()), pixels.y / float(Screen::Height())}; }

Vec2 PixelAt(Vec3 point) {
  const Vec3 seen = engine::Camera::Main()->WorldToScreen(point);
  // A point behind the camera would still give a pixel, so it gets one off the screen, which the
  // checks against screen areas refuse.
  return seen.z > 0 ? Vec2{seen.x, seen.y} : Vec2{-1, -1};
}

// The lists outlive the frame they were made in, so they hold Ref and their users test each entry
// before they touch it.
template <class T>
std::vector<Ref<T>> All() {
  const std::vector<T*> all = Scenes::FindAll<T>(true);
  return {all.begin(), all.end()};
}

bool IsTappable(const Object* thing) { return thing && thing->Active() && Ui::CenterOf(thing).Tappable; }

}  // namespace

Routine Hand::Fight() {
  // A level in the state None has not begun, so it is waited for like one that is not there yet,
  // up to Patience seconds.
  for (double end = Clock::Real() + Patience; !_level || _level->State() == LevelManager::States::None;) {
    if (Clock::Real() > end) throw std::runtime_error("no level has started");
    co_await EndOfFrame();
    _level = LevelManager::Current;
  }
  Look();
  while (_level && _level->State() == LevelManager::States::Run) {
    LookAgain();
    CheckPatience();
    // The order is the priority. A tap or a step in the scope may take several frames, and the
    // loop goes on after it. When the controls are off or the soldier is dead, the finger is
    // lifted so that no old hold carries over.
    if (Object* button = ToTap()) co_await Tap(Ui::CenterOf(button).Pixel);
    else if (ScopeControllsScreen* scope = OpenScope()) co_await Snipe(scope);
    else if (!_controls->ControlsEnabled() || !Soldier().IsAlive()) Lift();
    else if (dynamic_cast<Weapon_RPG*>(Soldier().WeaponController->Context.Weapon.Get())) Launch();
    else if (dynamic_cast<Weapon_AIM*>(Soldier().WeaponController->Context.Weapon.Get())) Inject();
    else if (Soldier().WeaponController->Context.IsThrowType()) Throw();
    else Shoot();
    co_await EndOfFrame();
    // The player may be gone by the end of the frame, while the loop condition still has to be
    // checked.
    if (!_player) continue;
    const float health = _player->HealthController->HealthFraction();
    _lowestHealth = std::min(_lowestHealth, health);
    // The exchange returns the health of the frame before. A fall from 0.8 to 0.5 adds 0.3; a rise
    // adds nothing, so healing does not hide damage.
    _healthLost += std::max(std::exchange(_health, health) - health, 0.f);
  }
  // The level can end in the middle of a hold.
  Lift();
  // A level that has vanished has no result to read, so this comes before LastResult.
  if (!_level) throw std::runtime_error("the level was left");
  _won = _level->LastResult()->Context.IsWon;
  const ResultScreen* screen = Scenes::FindFirst<FailScreen>(true);
  if (_won) screen = Scenes::FindFirst<WinScreen>(true);
  const Ref<Object> buttons = screen ? screen->ControllsRoot : nullptr;
  // The screen counts as there when the root of its buttons is active. Without a screen or a root
  // the wait runs out and throws.
  for (double end = Clock::Real() + Patience; !buttons || !buttons->Active(); co_await EndOfFrame())
    if (Clock::Real() > end) throw std::runtime_error("no result screen has come");
}

// --- seeing ---
void Hand::Look() {
  _player = _level->GetPlayer<PlayerHumanoid>();
  _controls = Scenes::FindFirst<PlayerControllsUI>(true);
  // Nearly all that follows reads _controls without a test, so a level without them ends here.
  if (!_controls) throw std::runtime_error("this level has no controls");
  _helicopters = All<HelicopterMover>();
  // Turrets and drones fire through the weapon on their stand, so both go into one list, which
  // WantsCover asks who is firing.
  for (const AutoTurret* turret : Scenes::FindAll<AutoTurret>(true))
    _machineGuns.push_back(turret->Stand->TargetWeapon);
  for (const auto* drone : Scenes::FindAll<QuadrocopterBot>(true)) _machineGuns.push_back(drone->Stand->TargetWeapon);
  _warnings = All<BlastWarning>();
  _boss = Scenes::FindFirst<Bot_Boss_1>(true);
  _orders = Scenes::FindFirst<PVPPlayerUI>(true);
  _slots = Scenes::FindFirst<PlayerLoadoutView>(true);
  _loose = Scenes::FindFirst<NearbyWeaponsScanner>(true);
  _aidLesson = Scenes::FindFirst<AIDUsageTutorial>(true);
  _barrels = All<ExplodingObject>();
  _scopes = All<ScopeControllsScreen>();
  _stops = All<Brakkel::LevelGenerator::Module>();
  _waves = All<ConditionsController>();
  // Both clocks start now; from zero, patience would be over at once and the first shot would come
  // without any reaction time.
  _stopSince = _nobodyAt = Clock::Real();
}

// For what has come into the level since.
void Hand::LookAgain() {
  // Walking the whole scene is costly, so it happens at most twice a second and only if something
  // was created since. The count is stored only when the walk is made, so something born during
  // the wait is still found afterwards.
  if (Clock::Real() < _lookedAt + BetweenLooks || _births == engine::Lifecycle::Births()) return;
  _births = engine::Lifecycle::Births();
  _lookedAt = Clock::Real();
  _soldiers.clear();
  _pointers.clear();
  _kits.clear();
  for (const Object* root : Scenes::Active()->Roots()) Notice(*root);
}

void Hand::Notice(const Object& thing) {
  // Nothing below a humanoid is searched, which spares the walk its bones and gear.
  if (auto* soldier = thing.Get<Humanoid>()) return _soldiers.push_back(soldier);
  if (auto* pointer = thing.Get<TutorialPointer>()) _pointers.push_back(pointer);
  if (auto* kit = thing.Get<PlayerItemSlotView>()) _kits.push_back(kit);
  // An offer already known keeps its time; otherwise each walk would start the wait for an answer
  // afresh.
  if (auto* offer = thing.Get<SpecialOfferDialog_VideoReward>(); offer && offer != _offer.Get()) {
    _offer = offer;
    _offerSince = Clock::Real();
  }
  for (const Object* child : thing.Children()) Notice(*child);
}

void Hand::CheckPatience() {
  // Several stops may be completed at once, so this is a loop. It never goes past the last one,
  // and each new stop resets the patience, the time for barrels and the one throw.
  for (; _stop + 1 < _stops.size() && _stops[_stop]->IsCompleted(); ++_stop)
    _stopSince = Clock::Real(), _temptedFor = 0, _threw = false;
  if (_orders) {
    const PVPPlayerController& fighter = *_orders->Controller;
    // The exchange stores the present cover in any case. While the fighter moves the clock is set
    // again and again, so the time at a cover counts from his arrival. A match has no limit of
    // patience here.
    if (fighter.CurrentWaypoint != std::exchange(_matchCover, fighter.CurrentWaypoint) || fighter.IsMoving())
      _atCoverSince = Clock::Real(), _threw = false;
    return;
  }
  if (Clock::Real() < _stopSince + Patience) return;
  // Lifted before the throw, so that no touch is left behind.
  Lift();
  const std::filesystem::path picture = std::filesystem::temp_directory_path() / "sector-27-stuck.png";
  throw std::runtime_error(format("the hand gives up at {}{}",
                                  _stops.empty() ? "this level" : _stops[_stop]->Self()->Name,
                                  engine::Window::SavePicture(picture) ? ": " + picture.string() : ""));
}

// Looked up on each call, since the player may come to control another humanoid. The player must
// exist.
Humanoid& Hand::Soldier() const { return *_player->Controlled; }

// The first match wins and null means there is nothing to tap. BetweenTaps keeps a button that is
// slow to vanish from being tapped in each frame.
Object* Hand::ToTap() const {
  if (Clock::Real() < _tappedAt + BetweenTaps) return nullptr;
  // While an offer is open nothing else is considered, even if it has no answer yet.
  if (_offer) return AnswerToOffer();
  if (Object* slot = FlameSlot()) return slot;
  for (const Ref<TutorialPointer>& pointer : _pointers)
    if (pointer && pointer->State == TutorialPointer::States::Ready && pointer->GetButton &&
        IsTappable(pointer->GetButton->Self()))
      return pointer->GetButton->Self();
  if (Object* order = Order()) return order;
  if (Object* slot = ThrownSlot()) return slot;
  if (Object* button = LooseWeapon()) return button;
  // The lesson asks for a medical kit whatever the health is; otherwise it has to be below
  // LowHealth. The reckless style uses none in either case.
  const bool isTold = _aidLesson && _aidLesson->AIDPointer->Self()->Active();
  if (_style == Styles::Reckless || (!isTold && _player->HealthController->HealthFraction() >= LowHealth))
    return nullptr;
  // The count is compared as the text on the view, so "0" means that none is left.
  for (const Ref<PlayerItemSlotView>& kit : _kits)
    if (kit && kit->CountView->Value != "0" && IsTappable(kit->Visual.Get())) return kit->Visual.Get();
  return nullptr;
}

// Returns the button of the throwing slot when its use pays: a drone launcher anywhere, a grenade
// only in a match. There is one throw per stop or cover, because Throw sets _threw and
// CheckPatience clears it.
Object* Hand::ThrownSlot() const {
  const auto* thrown =
      _slots && !_threw && Soldier().CombatController->IsCombatReady() ? _slots->GetItemInSlot(GrenadeSlot) : nullptr;
  const auto* drones = dynamic_cast<const Weapon_DroneLauncher*>(thrown);
  const auto* grenades = _orders ? dynamic_cast<const Weapon_Grenade*>(thrown) : nullptr;
  if ((!drones || drones->Count() <= 0) && (!grenades || grenades->Count() <= 0)) return nullptr;
  // With it in hand already, Throw does the rest.
  if (Soldier().WeaponController->Context.IsThrowType()) return nullptr;
  // Only enemies in cover count, and for a grenade only those between 6 and 15 metres away. Two of
  // them at 10 metres are enough for a grenade, which needs one, but not for a drone, which needs
  // three.
  const auto worthIt = std::ranges::count_if(_soldiers, [&](const Ref<Humanoid>& other) {
    if (!IsFighting(other) || !other->CombatController->InCover()) return false;
    const float away = Distance(other->Self()->Position(), Soldier().Self()->Position());
    return drones || (away > NearestThrow && away < FarthestThrow);
  });
  Object* button = _slots->FindView(GrenadeSlot)->SelectButton->Self();
  return worthIt >= (drones ? Crowd : 1) && IsTappable(button) ? button : nullptr;
}

Object* Hand::LooseWeapon() const {
  if (!_loose || !Soldier().CombatController->IsCombatReady()) return nullptr;
  for (const Ref<engine::Button>& button : _loose->Buttons)
    if (IsTappable(button->Self())) return button->Self();
  return nullptr;
}

// True after nine seconds at one cover in a match. WantsCover then hides him and Order taps the
// way on.
bool Hand::WantsToMove() const { return _orders && Clock::Real() > _atCoverSince + AtOneCover; }

Object* Hand::Order() const {
  if (!_orders || _style == Styles::Reckless) return nullptr;
  const PVPPlayerUI& orders = *_orders;
  // The order of the list is the preference: the first button that exists, is enabled and can be
  // tapped.
  auto first = [&](std::initializer_list<Ref<engine::Button>> buttons) -> Object* {
    for (const Ref<engine::Button>& button : buttons)
      if (button && button->Interactable && IsTappable(button->Self())) return button->Self();
    return nullptr;
  };
  auto goOn = [&](const Ref<engine::Button>& ahead) { return first({ahead, orders.LeftButton, orders.RightButton}); };
  switch (orders.CurrentState()) {
    case ControlState::GrenadeCover: return first({orders.GrenadeCoverButton});
    case ControlState::Cover: return first({orders.CoverButton});
    case ControlState::Advance: return goOn(orders.AdvanceButton);
    case ControlState::ChooseTarget:
      for (engine::Button* marker : orders.TargetLayer->Self()->GetAllInChildren<engine::Button>())
        if (Object* found = first({marker})) return found;
      return nullptr;
    // In combat the ways on are there all the time, so they are taken only once he has stayed long
    // enough.
    case ControlState::Combat: return WantsToMove() ? goOn(orders.ApproachButton) : nullptr;
    default: return nullptr;
  }
}

Object* Hand::AnswerToOffer() const {
  const double waited = Clock::Real() - _offerSince;
  if (waited < Reading) return nullptr;
  const engine::Button* answer = _offer->AcceptButton();
  // Normally it accepts. If accepting is still disabled after 2 s it waits on; after more than 4 s
  // it closes the offer instead.
  if (DeclinesOffers || (!answer->Interactable && waited > ForVideo)) answer = _offer->CloseButton.Get();
  return answer && answer->Interactable && IsTappable(answer->Self()) ? answer->Self() : nullptr;
}

Vec2 Hand::PixelOf(const AttackTarget& enemy) const { return PixelAt(enemy.AimTransform()->Position()); }

bool Hand::InSight(const AttackTarget& enemy) const {
  // A target must belong to an enemy faction and be open to auto-aim, and the costly ray comes
  // last.
  const auto* selectable = dynamic_cast<const SelectableAttackTarget*>(&enemy);
  if (!_player->Faction().IsEnemy(enemy.Tag) || !selectable || !selectable->AutoAiming) return false;
  return Sees(enemy.AimTransform()->Position(), enemy);
}

bool Hand::Sees(Vec3 point, const AttackTarget& enemy) const {
  const Vec3 eye = engine::Camera::Main()->Self()->Position(), way = point - eye;
  engine::RayHit hit;
  // A ray that meets nothing on its way to the point means a free view. The layers that aiming
  // ignores, and triggers, do not block it.
  if (!engine::Physics::Raycast(eye, way.Normalized(), hit, way.Length(), {~_controls->AimIgnoredLayer.Bits},
                                engine::Triggers::Ignore))
    return true;
  const IDamageable* struck = hit.Self()->GetInParents<IDamageable>();
  const auto* barrel = dynamic_cast<const ExplodingObject*>(struck);  // no cover for whoever is behind it
  // A hit still counts as seeing when it struck a live barrel or the enemy's own body.
  return (barrel && barrel->IsAlive()) || (struck && enemy.Self()->IsBelow(struck->GetDamagedObject()));
}

// The head of who stands still, and ahead of who moves. Flames would pass above a head.
Vec2 Hand::BestPixelOf(AttackTarget& enemy) {
  if (dynamic_cast<Weapon_Flamethrower*>(Soldier().WeaponController->Context.Weapon.Get())) return PixelOf(enemy);
  const Vec3 place = enemy.AimTransform()->Position();
  // The step is the way made since the last call and holds only for the same target; a new one
  // starts with zero. It therefore has to be called once a frame while it aims.
  const Vec3 step = std::exchange(_watched, &enemy) == &enemy ? place - _watchedAt : Vec3::Zero;
  _watchedAt = place;
  const auto* he = enemy.Self()->GetInParents<Humanoid>();
  // Step over frame time is the speed: 0.05 m in a sixtieth of a second is 3 m/s, and with a lead
  // of 0.12 s it aims 0.36 m ahead. Targets that are no humanoids are led in the same way.
  if (!he || he->Motion->IsMoving()) return PixelAt(place + step * (Lead / Pictures::RealStep()));
  const Vec3 head = he->Body->Head->ToWorld({0, 0.1f, 0});
  // When the head is hidden the usual aim point must do, which InSight has already found to be
  // visible.
  return Sees(head, enemy) ? PixelAt(head) : PixelOf(enemy);
}

ScopeControllsScreen* Hand::OpenScope() const {
  const auto open = std::ranges::find_if(_scopes, [](const auto& scope) { return scope && scope->IsShown(); });
  return open == _scopes.end() ? nullptr : open->Get();
}

AttackTarget* Hand::ShownEnemy() const {
  auto offCrosshair = [this](AttackTarget* target) {
    // Whoever announces a blast scores 0 and so comes before all others; the 1 added to the
    // distance keeps even an enemy right under the crosshair behind him.
    return AnnouncesBlast(*target) ? 0 : 1 + Distance(PixelOf(*target), _controls->CrosshairPixel());
  };
  float least = INFINITY;
  auto showsNearer = [&](AttackTarget* target) {  // looking costs most, so it comes last
    const float off = offCrosshair(target);
    // Whoever is not nearer than the best so far is refused before any ray is cast. With scores of
    // 41, 91 and 30 in this order, the second is never looked at.
    if (off >= least || !Rect{0, 0, 1, 1}.Contains(Parts(PixelOf(*target))) || !InSight(*target)) return false;
    least = off;
    return true;
  };
  Ref<AttackTarget> found;
  AttackTargets::TryGetNearestBy(found, nullptr, showsNearer, offCrosshair);
  return found.Get();
}

// Finds a live barrel on the screen whose blast would reach at least two enemies; the boss alone
// counts as two.
std::optional<Vec2> Hand::TemptingBarrel() const {
  const engine::Camera& camera = *engine::Camera::Main();
  constexpr int Enough = 2;
  for (const Ref<ExplodingObject>& barrel : _barrels) {
    if (!barrel || !barrel->IsAlive() || !barrel->CanReceiveDamage || !barrel->Self()->Active()) continue;
    const Vec3 middle = barrel->Self()->Position() + Vec3{0, 0.6f, 0}, eye = camera.Self()->Position();
    // The distance is measured from where the barrel explodes, if it names such a place, and not
    // from where it is aimed at.
    const Vec3 blast = barrel->ExplosionPivot ? barrel->ExplosionPivot->Position() : middle;
    int caught = 0;
    for (const Ref<Humanoid>& other : _soldiers)
      if (IsFighting(other) && Distance(other->Self()->Position(), blast) < barrel->Radius)
        caught += _boss && other == _boss->Controlled ? Enough : 1;
    const Vec3 seen = camera.WorldToScreen(middle);
    engine::RayHit hit;
    // The ray must strike the barrel itself first, so one behind a wall or another barrel is
    // passed over.
    if (caught >= Enough && seen.z > 0 && Rect{0, 0, 1, 1}.Contains(Parts({seen.x, seen.y})) &&
        engine::Physics::Raycast(eye, (middle - eye).Normalized(), hit, seen.z + 1, {~_controls->AimIgnoredLayer.Bits},
                                 engine::Triggers::Ignore) &&
        hit.Self() == barrel->Self())
      return Vec2{seen.x, seen.y};
  }
  return {};
}

bool Hand::AnnouncesBlast(const AttackTarget& enemy) const {
  // The warning belongs to a bot, so it is matched with the target by that bot's own attack
  // target.
  return std::ranges::any_of(_warnings, [&](const Ref<BlastWarning>& warning) {
    return warning && warning->IsShown() && warning->Bot->SelfTarget.Get() == &enemy;
  });
}

bool Hand::IsFighting(const Ref<Humanoid>& other) const {
  // Leaves out the player's own soldier, the dead, the inactive and those without a target to
  // attack.
  return other && other != _player->Controlled && other->Self()->Active() && other->IsAlive() &&
         other->SelfAttackTarget && _player->Faction().IsEnemy(other->SelfAttackTarget->Tag);
}

// --- deciding ---
void Hand::Shoot() {
  // Seeing and not seeing each have a time stamp, of which one is set in each frame. An enemy who
  // appears at 10.0 is fired at after 10.3 with the quick reaction, if he stays in view; once he
  // is gone at 12.0, the finger lifts after 12.3. Holding the finger down fires, and lifting it
  // takes cover. The reckless style never lifts here.
  const double now = Clock::Real();
  AttackTarget* enemy = Soldier().CombatController->IsCombatReady() ? ShownEnemy() : nullptr;
  // Planks matter only when no enemy shows.
  const Object* plank = enemy ? nullptr : AwaitedPlank();
  (enemy || plank ? _somebodyAt : _nobodyAt) = now;
  if (_style != Styles::Reckless && (WantsCover() || now > _somebodyAt + Reaction())) Lift();
  else if (now > _nobodyAt + Reaction()) Hold(enemy && _style == Styles::Fair ? PixelOf(*enemy) : Vec2{-1, -1});
  if (plank) Aim(PixelAt(plank->Position()));
  if (!enemy) return;
  const std::optional<Vec2> barrel = _temptedFor < Temptation ? TemptingBarrel() : std::nullopt;
  // Only time with the finger down counts, so waiting in cover does not use up the two seconds for
  // barrels.
  if (barrel && _down) _temptedFor += Pictures::RealStep();
  // BestPixelOf is worked out even when a barrel is aimed at, which keeps its memory of the
  // enemy's last place fresh.
  Aim(barrel.value_or(BestPixelOf(*enemy)));
}

// Adds up who fires at the player and decides whether to hide. It also moves the time stamps of
// hiding and of the boss, so it is more than a question.
bool Hand::WantsCover() {
  auto firing = std::ranges::count_if(_soldiers, [this](const Ref<Humanoid>& other) {
    return IsFighting(other) && other->CombatController->CanShoot();
  });
  // In a match the first count is replaced by the fighters who attack this player and can shoot.
  if (_orders) {  // most of them fire at others
    const PVPmanager& match = *_orders->Controller->Manager;
    firing = std::ranges::count_if(*match.Fighters(), [&](const Ref<PVPPlayerController>& fighter) {
      return match.IsAttacking(fighter.Get(), _orders->Controller.Get()) &&
             fighter->Controlled->CombatController->CanShoot();
    });
    if (WantsToMove()) return true;  // the buttons wait until he hides
  }
  // A helicopter that targets counts as two, so it is reason enough to hide by itself.
  for (const Ref<HelicopterMover>& helicopter : _helicopters) firing += helicopter && helicopter->IsTargeting ? 2 : 0;
  for (const Ref<Weapon>& gun : _machineGuns) firing += gun && gun->ActionActive();
  // The stamp is renewed while the boss cannot shoot, so he hides once the boss has been able to
  // for longer than the reaction.
  if (!_boss || !_boss->Controlled->CombatController->CanShoot()) _bossQuietAt = Clock::Real();
  if (Clock::Real() > _bossQuietAt + Reaction()) return true;
  // Hiding at 10.0 lasts until 11.2, and the next time cannot begin before 12.4; without that gap
  // he would stay down under steady fire. An enemy who announces a blast is a reason to stay up
  // and shoot him.
  if (firing >= 2 && Clock::Real() > _hidesUntil + Ducking)
    if (const AttackTarget* enemy = ShownEnemy(); !enemy || !AnnouncesBlast(*enemy))
      _hidesUntil = Clock::Real() + Ducking;
  // Reloading is done in cover, however few are firing.
  return Clock::Real() < _hidesUntil || Soldier().WeaponController->IsReloading();
}

// Cover is no help against a grenade, so it is thrown where the crosshair has gone by itself.
void Hand::Throw() {
  // Set while the weapon is in hand and not when it leaves it, so ThrownSlot cannot choose it
  // again at this stop or cover.
  _threw = true;
  const WeaponContext& held = Soldier().WeaponController->Context;
  // The touch readies the throw and lifting releases it, but not before it is prepared and Aiming
  // seconds have passed since the touch.
  if (!_down && Soldier().CombatController->IsCombatReady() && !held.IsActionRunning()) Hold();
  else if (held.IsActionPrepared() && Clock::Real() > _downSince + Aiming) Lift();
}

void Hand::Launch() {
  const WeaponContext& held = Soldier().WeaponController->Context;
  const AttackTarget* enemy = Soldier().CombatController->IsCombatReady() ? ShownEnemy() : nullptr;
  if (!_down) {
    // A touch starts the launch, so it waits until the launcher is loaded and no other action is
    // running.
    if (enemy && !held.IsActionRunning() && !held.IsNeedReload() && !Soldier().CombatController->IsActionPlaying())
      Hold();
    return;
  }
  if (!enemy) return;  // letting go would waste the rocket
  // Three times the usual tolerance: on a screen 1000 pixels wide that is 36 pixels.
  const bool aimed = Distance(PixelOf(*enemy), _controls->CrosshairPixel()) < 3 * OnTarget * float(Screen::Width());
  if (held.IsActionPrepared() && aimed && Clock::Real() > _downSince + Aiming) Lift();
  else Aim(PixelOf(*enemy));
}

void Hand::Inject() {
  // _nobodyAt serves here as the time of the last weapon swap, so the finger comes down only after
  // the injector has been in hand for a moment.
  if (Soldier().EquipController->SwapAction()) _nobodyAt = Clock::Real();
  if (Clock::Real() > _nobodyAt + Reading) Hold();
  else Lift();
}

// A raider who still runs may come into its reach.
Object* Hand::FlameSlot() const {
  // Switches between the main weapon and the flamethrower by the distance of the target and
  // returns the slot to tap, or null when the right one is in hand.
  constexpr int MainSlot = 0, SpecialSlot = 1;
  const PlayerLoadoutView& slots = *_controls->LoadoutView;
  const auto* flamethrower = dynamic_cast<Weapon_Flamethrower*>(slots.GetItemInSlot(SpecialSlot));
  const HumanoidEquipController& equip = *Soldier().EquipController;
  if (!flamethrower || equip.SwapAction() || !Soldier().CombatController->IsCombatReady()) return nullptr;
  const AttackTarget* enemy = ShownEnemy();
  const Object* aim = enemy ? enemy->AimTransform() : AwaitedPlank();
  if (!aim) return nullptr;
  const Humanoid* raider = aim->GetInParents<Humanoid>();
  // Half a metre of margin: with a range of 8 metres a target at 8.4 still counts as in reach.
  const bool inReach = Distance(aim->Position(), Soldier().Self()->Position()) < flamethrower->MaxFireDistance + 0.5f;
  if (!inReach && raider && raider->Motion->IsMoving()) return nullptr;
  // It taps only from one of the two slots to the other, so a weapon in any other slot is left
  // alone. The flamethrower must also be selectable, or the same tap would be repeated in vain.
  if (equip.SelectedSlot() != (inReach ? MainSlot : SpecialSlot) || (inReach && !equip.CanSelectWeapon(flamethrower)))
    return nullptr;
  Object* button = slots.FindView(inReach ? SpecialSlot : MainSlot)->SelectButton->Self();
  return IsTappable(button) ? button : nullptr;
}

// When a wave waits for a barricade to be broken, this gives the standing block nearest to the
// crosshair. Barricades already complete and waves that are not active are passed over.
const Object* Hand::AwaitedPlank() const {
  if (!Soldier().CombatController->IsCombatReady()) return nullptr;
  const Object* nearest = nullptr;
  float least = INFINITY;
  for (const Ref<ConditionsController>& wave : _waves) {
    if (!wave || !wave->Self()->Active()) continue;
    for (const Ref<Object>& awaited : wave->Conditions) {
      const auto* barricade = awaited ? awaited->Get<GridDestructionObject>() : nullptr;
      if (!barricade || barricade->IsComplete()) continue;
      for (const Ref<GridDestructionBlock>& block : barricade->_blocks) {
        if (!block || block->IsDestroyed()) continue;
        const float off = Distance(PixelAt(block->Self()->Position()), _controls->CrosshairPixel());
        if (off < least) least = off, nearest = block->Self();
      }
    }
  }
  return nearest;
}

// The thumb has to leave the glass to fire, so it aims where a man who moves will be by then.
Routine Hand::Snipe(Ref<ScopeControllsScreen> scope) {
  // Kept as a Ref and copied into the lambda.
  const Ref<Object> eye = engine::Camera::Main()->Self();
  auto anglesTo = [eye](Vec3 point) {
    // Euler angles run from 0 to 360, and DeltaAngle makes 350 into -10, so a target just left of
    // the centre does not seem a full turn away.
    const Vec3 angles = Quat::Look(eye->ToLocal(point)).EulerAngles();
    return Vec2{engine::DeltaAngle(0, angles.y), -engine::DeltaAngle(0, angles.x)};
  };
  Ref<AttackTarget> enemy;
  // In the scope the nearest is the one with the smallest angle from the line of sight, not the
  // one nearest to the crosshair in pixels.
  AttackTargets::TryGetNearestBy(
      enemy, nullptr, [this](AttackTarget* target) { return InSight(*target); },
      [&](AttackTarget* target) { return anglesTo(target->AimTransform()->Position()).Length(); });
  // Another enemy, or none, starts the reaction time anew.
  if (enemy != std::exchange(_watched, enemy) || !enemy) _nobodyAt = Clock::Real();
  if (!enemy) co_return Lift();
  // On the first sight of an enemy the step still refers to the last one's place, but the wait for
  // the reaction returns before it is used.
  const Vec3 place = enemy->AimTransform()->Position(), step = place - std::exchange(_watchedAt, place);
  if (Clock::Real() < _nobodyAt + Reaction()) co_return;

  // Two frames ahead, because Tap lifts the finger, waits a frame and only then presses the fire
  // button.
  const Vec2 off = anglesTo(place + step * 2);
  Object* button = scope->FireButton->Self();
  if (off.Length() < OnTargetInScope && IsTappable(button)) co_await Tap(Ui::CenterOf(button).Pixel);
  else if (_down) Drag(off / scope->DegreesPerPixel());
  else Hold();
}

// --- the finger ---
float Hand::Reaction() const { return _style == Styles::Clumsy ? Slow : Quick; }

void Hand::Aim(Vec2 pixel) {
  // Needs a finger on the glass; the lazy style holds but never aims.
  if (!_down || _style == Styles::Lazy) return;
  if (_style == Styles::Clumsy) {
    if (Clock::Real() < _downSince + Slow) return;
    // Changes sides every 0.8 s: at 4.4 s the quotient is 5, which is odd, and he aims beside; at
    // 5.0 s it is 6, and he aims right. On a screen 1000 pixels wide he is off by 120.
    if (int(Clock::Real() / Stray) % 2) pixel.x += Beside * float(Screen::Width());
  }
  const Vec2 off = pixel - _controls->CrosshairPixel();
  // Below this distance the finger rests, so it does not tremble about the target.
  if (off.Length() >= OnTarget * float(Screen::Width())) Drag(off);
}

void Hand::Drag(Vec2 pixels) {
  // The most it may move in this frame: on a screen 1200 pixels wide, 20 pixels at 60 frames a
  // second. A longer way is shortened and keeps its direction.
  const float most = DragSpeed * float(Screen::Width()) * Pictures::RealStep();
  const Vec2 to = *_down + pixels * (pixels.Length() > most ? most / pixels.Length() : 1);
  // At the edge of its room the thumb lifts, and a later Hold puts it down afresh. The caller must
  // make sure that it is down.
  if (!ThumbRoom.Contains(Parts(to))) return Lift();  // and takes a new hold
  Input::MoveTo(_finger, *(_down = to));
}

Routine Hand::Tap(Vec2 pixel) {
  // A hold must end first, and the frame in between lets the game see the release before the new
  // touch.
  Lift();
  co_await EndOfFrame();
  Press(pixel);
  while (Clock::Real() < _downSince + 0.1) co_await EndOfFrame();
  Lift();
  // Counted from the release, so BetweenTaps is the pause after a tap.
  _tappedAt = Clock::Real();
}

void Hand::Press(Vec2 pixel) {
  Input::Press(_finger, *(_down = pixel));
  _downSince = Clock::Real();
}

void Hand::Hold(Vec2 pixel) {
  // Does nothing while the finger is down, so it can be called in each frame. A pixel outside
  // OnEnemy, such as the {-1, -1} passed for no enemy, is replaced by a fixed spot.
  if (!_down) Press(OnEnemy.Contains(Parts(pixel)) ? pixel : Pixels({0.6f, 0.35f}));
}

void Hand::Lift() {
  // Clears _down as it releases, so a second call sends nothing and it may be called at any time.
  if (std::exchange(_down, std::nullopt)) Input::Release(_finger);
}
