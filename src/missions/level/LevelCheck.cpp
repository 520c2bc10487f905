/*
 * Looks through a built scene for settings that would leave a level stuck or unplayable, and gives
 * scene.Refuse the object and the reason. CheckLevel starts from the SingleLevelManager: the
 * player it names is the measure for the moments, while bots, things to shoot and stops are
 * searched in the whole scene. Within a stop, what its waves wait for is gathered first, since the
 * chain of waves and the enemies are judged by that list. CheckCampaign works on the mission data
 * instead and returns its findings as texts.
 */
#include "missions/level/LevelCheck.h"

#include <ranges>

#include "characters/covers/Shelter.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/targets/AttackTarget.h"
#include "devtools/practice/ExpectedPlayerSO.h"
#include "enemies/humanoidbot/HBotHandler.h"
#include "enemies/kit/EnemyPost.h"
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "engine/animation/Animator.h"
#include "engine/data/References.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneFile.h"
#include "menus/tutorials/ThrowGrenadeTutorial.h"
#include "missions/campaign/LocationsDataSO.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/cutpoints/BotCutPoints.h"
#include "missions/cutpoints/DroppedWeapon.h"
#include "missions/level/SingleLevelManager.h"
#include "missions/scope/ScopePointController.h"
#include "missions/targets/ShootTarget.h"
#include "player/character/PlayerCarController.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "world/destructables/DestructableObject.h"
#include "world/modules/ModulesController.h"

using Brakkel::LevelGenerator::Module;
using Brakkel::LevelGenerator::ModulesController;
using engine::BuiltScene;

namespace {

template <class T>
std::vector<T*> All() {
  return Scenes::FindAll<T>(true);
}

// Together with `top`, or with the scene.
bool StartsOn(const Object* object, const Object* top = nullptr) {
  // Climbs the parents, each of which must be switched on itself. Without a top the climb ends
  // above the root, where the parent is null and equals the default. A given top isn't asked
  // whether it is on, and the object must lie at or below it.
  return object == top || (object->ActiveSelf() && StartsOn(object->Parent(), top));
}

// A missing faction is not the player's side: CheckPlayer refuses it, CheckBot lets it pass.
bool IsPlayersSide(const Ref<FactionDataSO>& side) { return side && side->Faction.FactionId() == 0; }

void CheckPlayer(const BuiltScene& scene, const Humanoid& soldier) {
  const Object* player = soldier.Self();
  if (soldier.ID != "Player" || player->Tag != "Player")
    scene.Refuse(player, "is the player: his tag and his Humanoid's ID must be \"Player\"");
  if (auto* owner = soldier.Get<PlayerHumanoid>(); owner && !IsPlayersSide(owner->SetupFactionData))
    scene.Refuse(player, "is the player: his SetupFactionData must be faction 0");

  using enum EquipmentSlotTypes;
  // A slot may be None. Otherwise index and type must agree: Sniper in slot 2 is refused, since
  // order[2] is Throwable1, and from slot 5 on no type is allowed.
  constexpr EquipmentSlotTypes order[] = {Main, Special, Throwable1, Sidearm, Sniper};
  if (auto* loader = soldier.Get<PlayerEquipmentLoader>())
    for (size_t i = 0; i < loader->SlotsConfig.size(); ++i)
      if (auto type = loader->SlotsConfig[i].SlotType; type != None && (i >= std::size(order) || type != order[i]))
        scene.Refuse(player, format("has the wrong SlotType in slot {}: 0 is Main, 1 Special, 2 Throwable1, 3 Sidearm, "
                                    "4 Sniper, and 5 what the level lends him",
                                    i));

  for (AttackTarget* target : All<AttackTarget>())
    if (target->Tag == 0 && !target->Self()->IsBelow(player))
      scene.Refuse(target->Self(), "has a target with Tag 0, which is the player's; what he must shoot has Tag 1");
}

void CheckBot(const BuiltScene& scene, const BotBase& bot) {
  const Object* body = bot.Self();
  if (IsPlayersSide(bot.SetupFaction)) scene.Refuse(body, "is of faction 0, which is the player's");
  if (!bot.SelfTarget) scene.Refuse(body, "has no SelfTarget: the player can't aim at him");

  const char* neverFires = "has a ShootDuration of 0: he never fires";
  // A combat module in the body decides alone; SimpleBot is asked only without one, and
  // ShootAllBullets excuses its ShootDuration of 0.
  if (auto* combat = body->GetInChildren<HumanoidBotCombatModule>(true)) {
    if (!combat->AutoFindEnemy) scene.Refuse(body, "has AutoFindEnemy off: he never finds the player");
    if (combat->ShootDuration <= 0) scene.Refuse(body, neverFires);
  } else if (auto* simple = body->Get<SimpleBot>(); simple && simple->ShootDuration <= 0 && !simple->ShootAllBullets) {
    scene.Refuse(body, neverFires);
  }

  auto* handler = body->Get<HBotHandler>();
  if (handler && handler->UseDefaultEquipment &&
      (handler->DefaultEquipment.PrimaryWeaponData || handler->DefaultEquipment.GrenadeData))
    scene.Refuse(body, "carries a weapon of the catalogue, which takes the player's upgrades: give him his own");
}

// note captures nothing: the list comes to it as the untyped pointer, and it answers with the very
// referable it was given.
std::vector<engine::Referable*> CalledBy(engine::SceneCalls& event) {
  std::vector<engine::Referable*> called;
  auto note = [](void* list, engine::Referable* each) {
    return static_cast<decltype(called)*>(list)->emplace_back(each);
  };
  MoveCalls(event, note, &called);
  return called;
}

// Whether the event calls the target, or an object that it would go with.
bool Reaches(engine::SceneCalls& event, const AttackTarget& target) {
  // A called object counts when the target lies below it, as switching that object off takes the
  // target along. Who is called decides, not which operation.
  return std::ranges::any_of(CalledBy(event), [&](engine::Referable* each) {
    auto* object = dynamic_cast<Object*>(each);
    return each == &target || (object && target.Self()->IsBelow(object));
  });
}

// Whether the event brings the next wave, or ends the stop.
bool LeadsOn(engine::SceneCalls& event) {
  // A Module stands for the end of the stop, an object with a ConditionsController in it for a
  // next wave.
  return std::ranges::any_of(CalledBy(event), [](engine::Referable* each) {
    auto* object = dynamic_cast<Object*>(each);
    return dynamic_cast<Module*>(each) || (object && object->GetInChildren<ConditionsController>(true));
  });
}

// A thing that is shot down. Soldiers see to all this themselves.
void CheckShootable(const BuiltScene& scene, const Component& thing, engine::SceneCalls& death, const char* deathName) {
  for (AttackTarget* target : thing.Self()->GetAllInChildren<AttackTarget>(true))
    if (!target->Self()->GetInParents<Humanoid>(true) && !Reaches(death, *target))
      scene.Refuse(target->Self(),
                   format("would keep the player's aim for ever: {} must call its DisableTarget", deathName));

  if (!thing.Get<IDamageable>()) return;
  // Only solid colliders on the Default layer that are on from the start count. StartsOn gets the
  // thing as its top, so a thing that is itself switched on later is still checked.
  for (engine::Collider* collider : thing.Self()->GetAllInChildren<engine::Collider>(true))
    if (!collider->Trigger && StartsOn(collider->Self(), thing.Self()) &&
        engine::LayerMask::Default.Has(collider->Self()->Layer) && !collider->Get<IDamageable>())
      scene.Refuse(collider->Self(), "has a collider without a Hitbox: shots at it would do nothing");
}

// Goes over each wave's Conditions, then over the chain of waves from the back, then over the
// enemies, and last over the cover. The chain and the enemies rely on awaited being filled by all
// the waves.
void CheckStop(const BuiltScene& scene, const Module& stop, bool isFirst) {
  const Object* top = stop.Self();
  if (!stop.EnterPoint) return scene.Refuse(top, "has no EnterPoint");

  std::vector<const Object*> awaited;
  bool mayStartOn = isFirst;
  const std::vector<ConditionsController*> waves = top->GetAllInChildren<ConditionsController>(true);
  for (ConditionsController* wave : waves) {
    for (const Ref<Object>& listed : wave->Conditions) {
      if (listed && !listed->Get<ICondition>()) scene.Refuse(listed.Get(), "is among Conditions, but is no condition");
      else if (listed && listed->IsBelow(wave->Self()) && listed != wave->Self() && !listed->ActiveSelf() &&
               listed->Get<EnemyPost>())
        scene.Refuse(listed.Get(), "is switched off, so his wave never ends: give him a Delay to come later");
      if (listed && listed->Get<ShootTarget>() && !listed->GetInChildren<SelectableAttackTarget>(true))
        scene.Refuse(listed.Get(), "must be shot, but has no SelectableAttackTarget: nothing leads the player to it");
      // Refused entries are added too, so an enemy isn't refused a second time for being in no
      // wave.
      awaited.push_back(listed.Get());
    }
    // exchange has to stand first: it uses up the excuse on the first wave, whether that is on or
    // off. In the first stop with waves A and B, A may start with its enemies and B may not; in
    // later stops neither may.
    if (!std::exchange(mayStartOn, false) && StartsOn(wave->Self()) && wave->Self()->GetInChildren<BotBase>(true))
      scene.Refuse(wave->Self(), "starts switched on: the player would aim at its enemies through the walls");
  }

  const ConditionsController* next = nullptr;
  // From the back, each wave is held against the one that follows it. With A, B and C, where A
  // waits for B, B is skipped: C is the last and need lead nowhere, and A must lead on to C.
  for (ConditionsController* wave : std::views::reverse(waves)) {
    if (std::ranges::find(awaited, wave->Self()) != awaited.end()) continue;  // a part of a wave
    if (next && !LeadsOn(wave->OnComplete))
      scene.Refuse(wave->Self(), format("doesn't lead to {}: its OnComplete must switch that on. "
                                        "Calls in a \"set\" replace those of the template",
                                        next->Self()->Name));
    next = wave;
  }

  std::vector<EnemyPost*> enemies = top->GetAllInChildren<EnemyPost>(true);
  std::erase_if(enemies, [](const EnemyPost* post) { return !post->Bot; });  // a place to go to
  // Victims of a takedown on the stop's own object needn't be awaited. One without a post gives
  // null, which erases nothing.
  if (auto* takedown = top->Get<CutPoint_KillByHand>())
    for (BotBase* victim : takedown->Victims()) std::erase(enemies, victim->Self()->GetInParents<EnemyPost>(true));
  for (EnemyPost* enemy : enemies)
    if (std::ranges::find(awaited, enemy->Self()) == awaited.end())
      scene.Refuse(enemy->Self(), "is in no wave's Conditions: the player would run on while he lives");

  // Judged after the takedown's victims are gone from the list, so a stop with no other enemies
  // may have Empty cover. Without a PlayerHealth in the scene, DamageOutOfShelter counts as off.
  auto* cover = stop.EnterPoint->Self()->GetInChildren<Shelter>(true);
  const auto* health = Scenes::FindFirst<PlayerHealth>(true);
  if (!enemies.empty() && cover && cover->Type == Shelter::ShelterType::Empty &&
      !(health && health->DamageOutOfShelter))
    scene.Refuse(cover->Self(),
                 "is Empty, and there the player can't be hurt: a fight's cover is Sit or Stay, "
                 "unless his DamageOutOfShelter is on");
}

// A scope still rests on where somebody has just been shot: whoever comes there next is hit blindly.
void CheckScopedFight(const BuiltScene& scene, const Module& stop) {
  constexpr float apart = 1.5f, late = 3;  // metres; seconds, after which the player has looked elsewhere
  std::vector<EnemyPost*> before;
  // Each wave is compared only with the one before it in the list, and only posts directly under a
  // wave count. For the first wave before is empty, so just its Moves can be refused.
  for (const ConditionsController* wave : stop.Self()->GetAllInChildren<ConditionsController>(true)) {
    std::vector<EnemyPost*> posts;
    for (Object* each : wave->Self()->Children())
      if (auto* post = each->Get<EnemyPost>(); post && post->Bot) posts.push_back(post);
    for (const EnemyPost* post : posts) {
      auto isAt = [post](const Object* place) { return Distance(place->Position(), post->Self()->Position()) < apart; };
      // A post 1.4 metres from an earlier one is refused with a Delay of 2.9, but passes with 3.
      if (post->Delay < late && std::ranges::any_of(before, isAt, &EnemyPost::Self))
        scene.Refuse(post->Self(), "comes at once to where one of the wave before may just have been shot");
      // The Delay excuses no Move: To near Upon is refused however late the post comes.
      for (const EnemyPost::Move& move : post->Moves)
        if (move.To && move.Upon && Distance(move.To->Self()->Position(), move.Upon->Position()) < apart)
          scene.Refuse(post->Self(), "takes the place where his comrade has just been shot");
    }
    before = std::move(posts);
  }
}

// All soldiers share the player's controller.
void CheckStates(const BuiltScene& scene, const Object* moment, const std::vector<Performance>& needs,
                 const Humanoid& player) {
  const auto* animator = player.Self()->GetInChildren<engine::Animator>(true);
  // Without a controller there is nothing to compare with, and the needs pass.
  if (!animator || !animator->Controller) return;
  for (const auto& [name, keys] : needs) {
    const int state = animator->Controller->FindState(engine::HashOf(name), 0);
    // A missing state ends the check of this moment; missing keys are refused one by one.
    if (state < 0) return scene.Refuse(moment, format("plays \"{}\", which is no state of a soldier", name));
    const auto& sent = animator->Controller->States[size_t(state)].Events;
    for (const std::string& key : keys)
      if (std::ranges::find(sent, key, &engine::AnimatorController::ClipEvent::Text) == sent.end())
        scene.Refuse(moment, format("would wait for ever: \"{}\" doesn't send \"{}\"", name, key));
  }
}

void CheckMoments(const BuiltScene& scene, const Humanoid& player) {
  for (auto* point : All<CutPoint>()) {
    if (!point->GetShelter) scene.Refuse(point->Self(), "has no GetShelter: it never plays");
    // Needs names the states that a moment plays and the keys it waits for in each.
    CheckStates(scene, point->Self(), point->Needs(), player);
  }
  for (auto* pickUp : All<CutPoint_PickUpWeaponFromFloor>())
    CheckStates(scene, pickUp->Self(), pickUp->Needs(), player);
  for (auto* ride : All<PlayerCarController>()) CheckStates(scene, ride->Self(), ride->Needs(), player);
  // The end of a takedown comes from its Director, which the animator's states don't show, so it
  // answers for itself.
  for (auto* takedown : All<CutPoint_KillByHand>())
    if (!takedown->WouldHearTheEnd())
      scene.Refuse(takedown->Self(),
                   "would wait for ever: its Director doesn't send \"end\" to its DirectorTagReceiver");
}

}  // namespace

void CheckLevel(const BuiltScene& scene) {
  // Surfaces come first because a scene without a level may have them too.
  for (engine::NavSurface* surface : All<engine::NavSurface>())
    if (surface->IsStale())
      scene.Refuse(surface->Self(),
                   "has other colliders than its stored mesh, so that it is baked at every loading: "
                   "art/navigation.sh stores it anew");

  std::vector<SingleLevelManager*> managers = All<SingleLevelManager>();
  if (managers.empty()) return;
  const SingleLevelManager& level = *managers.front();
  if (managers.size() > 1) scene.Refuse(managers[1]->Self(), "is a second level in one scene");
  if (All<engine::NavSurface>().empty()) scene.Refuse(level.Self(), "has no NavSurface in its scene: nobody can run");

  if (level.Player) CheckPlayer(scene, *level.Player);
  else scene.Refuse(level.Self(), "has no Player");
  if (level.Player) CheckMoments(scene, *level.Player);
  for (BotBase* bot : All<BotBase>()) CheckBot(scene, *bot);
  for (auto* thing : All<ShootTarget>()) CheckShootable(scene, *thing, thing->DeadEventPhysics, "DeadEventPhysics");
  for (auto* door : All<ShootTargetDestructible>())
    CheckShootable(scene, *door, door->DeadEventPhysics, "DeadEventPhysics");
  for (auto* thing : All<DestructableObject>()) CheckShootable(scene, *thing, thing->DestroyEvent, "DestroyEvent");
  for (auto* lesson : All<ThrowGrenadeTutorial>())
    if (!lesson->Player) scene.Refuse(lesson->Self(), "has no Player: a lesson gets him from the level's file");
  for (Module* stop : All<Module>()) {
    // A stop counts only directly under the object with the ModulesController, whose first initial
    // module is the one that may start with enemies switched on.
    Object* parent = stop->Self()->Parent();
    auto* route = parent ? parent->Get<ModulesController>() : nullptr;
    if (route) CheckStop(scene, *stop, route->InitialModules().front() == stop);
    else scene.Refuse(stop->Self(), "is a stop outside the route: it belongs into the \"objects\" of \"Stops\"");
    if (stop->Get<ScopePointController>()) CheckScopedFight(scene, *stop);
  }
}

std::vector<std::string> CheckCampaign() {
  using engine::Assets;
  std::vector<std::string> found;
  // Without this asset only the scene names are checked.
  const auto* expected = Assets::Load<ExpectedPlayerSO>("campaign/expected-player");
  for (const std::string& key : Assets::Keys(engine::IdOf<MissionSO>())) {
    const MissionSO* mission = key.starts_with("campaign/") ? Assets::Load<MissionSO>(key) : nullptr;
    if (!mission) continue;
    for (const Ref<LevelInfoSO>& level : mission->Levels) {
      if (!level) continue;
      if (!std::ranges::count(Scenes::List(), level->SceneName))
        found.push_back(Assets::FaultAt(*level, "SceneName", format("there is no scene \"{}\"", level->SceneName)));
      // A level that no visit has as its After is noted at the mission, once for each mission that
      // lists it.
      if (expected && !std::ranges::count(expected->Visits, level, &ExpectedPlayerSO::Shopping::After))
        found.push_back(Assets::FaultAt(*mission, "Levels",
                                        format("{} needs a line in content/data/campaign/expected-player.json, "
                                               "where it comes in the campaign",
                                               level->Key)));
    }
  }
  return found;
}
