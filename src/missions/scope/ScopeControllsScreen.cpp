/*
 * Turns touches into aiming and firing on a ScopePointController, and shows what the narrow sight
 * leaves out. The controller's events open and close the controls; while they are open, drags are
 * passed on as degrees, and each frame holds the trigger and swaps the fire button for the ring.
 * The enemy pointer picks at most one target a frame and measures from its own place on the
 * screen. The count gathers the enemies of all waves once, when it is enabled, and afterwards only
 * recounts them.
 */
#include "missions/scope/ScopeControllsScreen.h"

#include "characters/targets/AttackTargets.h"
#include "enemies/kit/ShotWarning.h"
#include "engine/input/Input.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/scope/ScopePointController.h"
#include "player/character/PlayerHumanoid.h"
#include "world/modules/Module.h"

using Brakkel::LevelGenerator::Module;
using Me = ScopeControllsScreen;

// Screen pixels for one pixel of the canvas: divide by it to get from the screen to the canvas,
// multiply to get back. The element must stand beneath a Canvas.
static float CanvasScale(const Component& element) {
  return Ref(element.Self()->GetInParents<engine::Canvas>(true))->ScaleFactor();
}

void ScopeControllsScreen::OnCreate() {
  Controller->ControlsActivatedEvent.Add(this, &Me::Show);
  Controller->ControlsDeactivatedEvent.Add(this, &Me::Hide);
}

// Reads the state as it is now, since the events tell only of changes.
void ScopeControllsScreen::OnEnable() { Controller->ControlsEnabled() ? Show() : Hide(); }

void ScopeControllsScreen::Show() {
  _active = true;
  Content->SetActive(true);
  OnFrame();
}

void ScopeControllsScreen::Hide() {
  // When the controller's event calls this, the rifle's action has been ended already, so the
  // presses are dropped without InputShootEnd. A finger that is still down has to come down anew
  // to aim.
  _active = _aimPressed = _firePressed = false;
  Content->SetActive(false);
}

// With a Sensitivity of 0.1 and a canvas scale of 2, a screen pixel is worth 0.05 degrees, and a
// drag over 200 of them turns by 10.
float ScopeControllsScreen::DegreesPerPixel() const { return Sensitivity / CanvasScale(*this); }

void ScopeControllsScreen::AimPointerDown(const engine::PointerEvent& pointer) {
  if (!_active || _aimPressed) return;
  _aimPressed = true;
  _aimPointer = pointer.Pointer;
  _lastAimPosition = pointer.Start;  // in the same frame it may have moved on already
}

void ScopeControllsScreen::AimDrag(const engine::PointerEvent& pointer) {
  if (!_aimPressed || pointer.Pointer != _aimPointer) return;
  // The last position moves on even while the clock stands still; otherwise the whole way dragged
  // during a pause would jerk the aim after it.
  const Vec2 moved = pointer.Position - std::exchange(_lastAimPosition, pointer.Position);
  if (Clock::Scale() > 0) Controller->InputAim(moved * DegreesPerPixel());  // a finger may stay down through a pause
}

void ScopeControllsScreen::AimPointerUp(const engine::PointerEvent& pointer) {
  if (pointer.Pointer == _aimPointer) _aimPressed = false;
}

void ScopeControllsScreen::FirePointerDown() {
  if (!_active) return;
  _firePressed = true;
  Controller->InputShootStart();
}

void ScopeControllsScreen::FirePointerUp() {
  // OnFrame may have let go before the finger does; the exchange keeps the second call from ending
  // the shot again.
  if (std::exchange(_firePressed, false)) Controller->InputShootEnd();
}

void ScopeControllsScreen::OnFrame() {
  if (!_active) return;
  if (_firePressed) Controller->InputShootHold();
  const bool ready = Controller->ReadyToShoot();
  if (!ready) FirePointerUp();  // a hidden button doesn't hear the finger leave
  FireButton->Self()->SetActive(ready);
  const float progress = engine::Clamp01(Controller->ReadyToShootProgress());
  ReadyToShootProgressView->Self()->SetActive(!ready);
  ReadyToShootProgressView->FillAmount = progress;
  // Goes from red to green: at a progress of 0.25 it is {0.75, 0.25, 0}.
  ReadyToShootProgressView->Color = {1 - progress, progress, 0, 1};
}

void ScopeControllsScreen::Describe(Type<ScopeControllsScreen>& type) {
  type.Field("Controller", &Me::Controller);
  type.Field("Content", &Me::Content);
  type.Field("Sensitivity", &Me::Sensitivity);
  type.Field("ReadyToShootProgressView", &Me::ReadyToShootProgressView);
  type.Field("FireButton", &Me::FireButton);
  type.Operation("Show", &Me::Show);
  type.Operation("Hide", &Me::Hide);
  type.Operation("FirePointerDown", &Me::FirePointerDown);
  type.Operation("FirePointerUp", &Me::FirePointerUp);
}

// --- ScopeEnemyPointer ---
Vec2 ScopeEnemyPointer::OffCentre(const Object& thing) const {
  const Vec3 seen = engine::Camera::Main()->WorldToScreen(thing.Position()) - Self()->Position();
  return {seen.x, seen.y};
}

// Chooses anew each frame: a marksman first, then the nearest enemy if he is in sight, then the
// one it stays with.
const Object* ScopeEnemyPointer::ToShow() {
  const PlayerHumanoid* player = Controller->CurrentPlayer();
  if (!player || !engine::Camera::Main()) return nullptr;
  const Object* marksman = nullptr;
  for (const ShotWarning* warning : ShotWarning::GraveOnes()) {
    const Object* glint = warning->Glint->Self();
    // The first glint within reach is taken, and a later one replaces it only if it is in sight;
    // of several in sight the last one wins.
    if (Controller->Reaches(glint->Position()) && (!marksman || IsInSight(*glint))) marksman = glint;
  }
  if (marksman) return marksman;
  auto counts = [&](AttackTarget* target) {
    return player->Faction().IsEnemy(target->Tag) && Controller->Reaches(target->AimTransform()->Position());
  };
  Ref<AttackTarget> nearest;
  AttackTargets::TryGetNearestBy(nearest, nullptr, counts,
                                 [this](AttackTarget* target) { return OffCentre(*target->AimTransform()).Length(); });
  if (!_target || !_target->IsActive() || !counts(_target.Get())) _target = nearest;
  if (!_target) return nullptr;
  // With the nearest in sight, OnFrame hides the view. _target isn't changed by that, so the
  // pointer returns to the same enemy once the sight is empty.
  return (IsInSight(*nearest->AimTransform()) ? nearest : _target)->AimTransform();
}

float ScopeEnemyPointer::RadiiTo(const Object& thing) const {
  // With a SightRadius of 440 and a canvas scale of 2, 1760 screen pixels are 1760 / 880 = 2
  // radii.
  return OffCentre(thing).Length() / (SightRadius * CanvasScale(*this));
}

bool ScopeEnemyPointer::IsInSight(const Object& thing) const {
  const bool covered = Foot && engine::Camera::Main()->WorldToScreen(thing.Position()).y < Foot->ScreenRect().Top();
  return RadiiTo(thing) <= 1 && !covered;
}

void ScopeEnemyPointer::OnFrame() {
  const Object* shown = ToShow();
  View->SetActive(shown && !IsInSight(*shown));
  // The view is on only if somebody was found, so shown isn't null in here.
  if (View->ActiveSelf()) {
    const Vec2 way = OffCentre(*shown);
    Self()->SetLocalRotation(Quat::FromTo(Vec3::Up, {way.x, way.y, 0}));
    // The first entry needs more than 2 radii and the second more than 3; at 2.5 only the first is
    // on.
    for (size_t i = 0; i < Further.size(); ++i) Further[i]->SetActive(RadiiTo(*shown) > float(i + 2));
  }
  if (Alarm) Alarm->SetActive(Controller->CurrentPlayer() && !ShotWarning::GraveOnes().empty());
}

void ScopeEnemyPointer::OnDisable() {
  if (Alarm) Alarm->SetActive(false);
}

void ScopeEnemyPointer::Describe(Type<ScopeEnemyPointer>& type) {
  type.Field("Controller", &ScopeEnemyPointer::Controller);
  type.Field("View", &ScopeEnemyPointer::View);
  type.Field("Further", &ScopeEnemyPointer::Further);
  type.Field("Alarm", &ScopeEnemyPointer::Alarm);
  type.Field("Foot", &ScopeEnemyPointer::Foot);
  type.Field("SightRadius", &ScopeEnemyPointer::SightRadius);
}

// --- ScopeEnemyCount ---
void ScopeEnemyCount::OnEnable() {
  std::vector<Ref<Object>> enemies;
  for (const Module* stop = Controller->Self()->Get<Module>(); stop; stop = stop->NextModule())
    for (const Object* child : stop->Self()->Children())
      if (const auto* wave = child->Get<ConditionsController>())
        enemies.insert(enemies.end(), wave->Conditions.begin(), wave->Conditions.end());
  _enemies.Build(enemies, nullptr);
  OnFrame();
}

void ScopeEnemyCount::OnFrame() {
  // An enemy whose reference has become null counts as beaten.
  const auto left = std::ranges::count_if(_enemies.Items(),
                                          [](const Ref<ICondition>& enemy) { return enemy && !enemy->IsComplete(); });
  View->SetText(format("{}", left));
}

void ScopeEnemyCount::Describe(Type<ScopeEnemyCount>& type) {
  type.Field("Controller", &ScopeEnemyCount::Controller);
  type.Field("View", &ScopeEnemyCount::View);
}
