/*
 * Follows a level's raiders from frame to frame and turns what they did into figures. The
 * constructor lists the bots and subscribes to deaths; AddFrame marks who appeared in plain view,
 * could shoot or changed cover, and OnDead reads those marks when one dies. AddTo hands over the
 * sums at the end. What happens between two calls of AddFrame goes unseen, so it belongs in each
 * frame.
 */
#include "bench/campaign/Raiders.h"

#include <algorithm>
#include <set>

#include "bench/campaign/Watch.h"
#include "characters/humanoid/HumanoidParts.h"
#include "core/events/GameEvents.h"
#include "enemies/common/BotBase.h"
#include "enemies/simplebot/PatrolBotController.h"
#include "engine/device/Screen.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "missions/cutpoints/BotCutPoints.h"
#include "missions/scope/ScopePointController.h"
#include "world/modules/Module.h"

using Brakkel::LevelGenerator::Module;
using engine::Screen;

namespace {

constexpr float WidestScreen = 540 / 960.f;  // its width for its height: the game's own window, wider than a phone

// The point must lie before the camera, inside a centred strip of the screen, and with nothing but
// people in the way. At 1000 by 960 the strip runs from 230 to 770; at 432 by 960 from -54 to 486,
// past the picture's edges.
bool IsInPlainView(Vec3 point) {
  const engine::Camera& camera = *engine::Camera::Main();
  const Vec3 seen = camera.WorldToScreen(point), eye = camera.Self()->Position(), way = point - eye;
  const float height = float(Screen::Height()), width = height * WidestScreen;
  const LayerMask people{engine::Layers::Mask({"IgnoreRaycast", "Player", "Equip", "Actors"})};
  return seen.z > 0 && Rect{(float(Screen::Width()) - width) / 2, 0, width, height}.Contains({seen.x, seen.y}) &&
         !engine::Physics::Raycast(eye, way.Normalized(), way.Length(), {~people.Bits}, engine::Triggers::Ignore);
}

}  // namespace

Raiders::Raiders() {
  for (BotBase* bot : Scenes::FindAll<BotBase>(true)) {
    const Module* stop = bot->Self()->GetInParents<Module>();
    // Patrols, and raiders at stops for killing by hand or through the scope, stay out of the
    // counts of dead, silent and lively stops.
    const bool duels = !bot->Get<PatrolBotController>() &&
                       !(stop && (stop->Get<CutPoint_KillByHand>() || stop->Get<ScopePointController>()));
    const Object* post = bot->Self()->Parent();
    _all.push_back({.Bot = bot,
                    .Stop = stop ? stop->Self() : nullptr,
                    .Post = post ? post->Name : "",
                    .Duels = duels,
                    .WasThere = bot->Self()->Active()});
  }
  _listener = GameEvents::ActorDead.Add(nullptr, [this](DamageData damage) { OnDead(damage); });
}

// The listener holds this object's address, so it must not outlive it.
Raiders::~Raiders() { GameEvents::ActorDead.Remove(_listener); }

bool Raiders::AddFrame() {
  bool fights = false;
  for (Raider& raider : _all) {
    if (!raider.Bot || raider.Bot->IsComplete()) continue;
    const Object& self = *raider.Bot->Self();
    const bool isThere = self.Active();
    // The exchange runs only while he is there, so WasThere never turns false again: whoever is
    // switched off and on appears just once.
    const bool appears = isThere && !std::exchange(raider.WasThere, isThere);
    // Who belongs to no stop is the chief: he has a scene of his own.
    if (appears && raider.Stop && IsInPlainView(self.Position() + Vec3{0, 1.3f, 0}) &&
        IsInPlainView(self.Position() + Vec3{0, 1.7f, 0}))
      AddOnce(_inTheOpen, self.Path());
    if (!isThere) continue;
    fights = true;
    const HumanoidCombatController& combat = *raider.Bot->Controlled->CombatController;
    raider.HasFired |= combat.CanShoot();
    // Out of cover the last shelter is kept: going from A into the open and back to A is no move,
    // from A to B is one.
    if (!combat.InCover()) continue;
    const Ref<Shelter> before = std::exchange(raider.Cover, combat.Cover->CurrentCover());
    raider.HasMoved |= before && before != raider.Cover;
  }
  return fights;
}

// Blasts and flames take those who have fired and those who haven't.
void Raiders::OnDead(const DamageData& damage) {
  const BotBase* bot = damage.HitObject ? damage.HitObject->GetInParents<BotBase>() : nullptr;
  // Without the check for null, a death that belongs to no bot could match a raider whose Bot is
  // gone.
  const auto raider = std::ranges::find_if(_all, [bot](const Raider& each) { return bot && each.Bot == bot; });
  if (raider == _all.end()) return;
  // Set before the return, so that AddTo counts blasts for those who don't duel too. Of five
  // duellists dead, one in a blast and two before firing, _dead gets 4 and _silent 2.
  raider->DiedInBlast = damage.Type == DamageTypes::Explosion;
  if (!raider->Duels || raider->DiedInBlast) return;
  ++_dead;
  _inHead += damage.IsHeadshot;
  if (raider->HasFired) return;
  ++_silent;
  raider->Silent = true;
}

// Fills only the stops that ByStop already names. The sums are added, so a second call would count
// the dead twice. A stop with several duellists counts once, and is lively if one of them moved.
void Raiders::AddTo(Figures& figures) const {
  std::set<const Object*> stops, lively;
  for (const Raider& raider : _all) {
    if (!raider.Stop) continue;
    for (StopFigures& stop : figures.ByStop) {
      if (stop.Name != raider.Stop->Name) continue;
      stop.Blasted += raider.DiedInBlast, stop.Moved += raider.HasMoved;
      if (raider.Silent) stop.Silent.push_back(raider.Post);
    }
    if (!raider.Duels) continue;
    stops.insert(raider.Stop.Get());
    if (raider.HasMoved) lively.insert(raider.Stop.Get());
  }
  figures.Dead += _dead;
  figures.Silent += _silent;
  figures.InHead += _inHead;
  figures.Stops = int(stops.size());
  figures.LivelyStops = int(lively.size());
  for (const std::string& path : _inTheOpen) AddOnce(figures.InTheOpen, path);
}
