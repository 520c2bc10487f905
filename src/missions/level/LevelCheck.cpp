#include "missions/level/LevelCheck.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HBotHandler.h"
#include "enemies/kit/EnemyPost.h"
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "engine/data/Files.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/SceneFile.h"
#include "missions/campaign/LevelInfoSO.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "weapons/base/WeaponDataSO.h"
#include "world/covers/Shelter.h"
#include "world/modules/ModulesController.h"

using Brakkel::LevelGenerator::Module;
using Brakkel::LevelGenerator::ModulesController;
using engine::BuiltScene;

namespace {

template <class T>
std::vector<T*> All() {
  return Scenes::FindAll<T>(true);
}

bool StartsOn(const Object* object) { return !object || (object->ActiveSelf() && StartsOn(object->Parent())); }
bool IsPlayersSide(const Ref<FactionDataSO>& side) { return side && side->Faction.FactionId() == 0; }

void CheckPlayer(const BuiltScene& scene, const Humanoid& soldier) {
  const Object* player = soldier.Self();
  if (soldier.ID != "Player" || player->Tag != "Player")
    scene.Refuse(player, "is the player: his tag and his Humanoid's ID must be \"Player\"");
  if (auto* owner = soldier.Get<PlayerHumanoid>(); owner && !IsPlayersSide(owner->SetupFactionData))
    scene.Refuse(player, "is the player: his SetupFactionData must be faction 0");

  using enum EquipmentSlotTypes;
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
  if (auto* combat = body->GetInChildren<HumanoidBotCombatModule>(true)) {
    if (!combat->AutoFindEnemy) scene.Refuse(body, "has AutoFindEnemy off: he never finds the player");
    if (combat->ShootDuration <= 0) scene.Refuse(body, neverFires);
  } else if (auto* simple = body->Get<SimpleBot>(); simple && simple->ShootDuration <= 0 && !simple->ShootAllBullets) {
    scene.Refuse(body, neverFires);
  }

  auto* handler = body->Get<HBotHandler>();
  if (handler && handler->UseDefaultEquipment && handler->DefaultEquipment.PrimaryWeaponData)
    scene.Refuse(body, "carries a weapon of the catalogue, which takes the player's upgrades: give him his own");
}

void CheckStop(const BuiltScene& scene, const Module& stop, bool isFirst) {
  const Object* top = stop.Self();
  if (!stop.EnterPoint) return scene.Refuse(top, "has no EnterPoint");

  std::vector<const Object*> awaited;
  bool mayStartOn = isFirst;
  for (ConditionsController* wave : top->GetAllInChildren<ConditionsController>(true)) {
    for (const Ref<Object>& listed : wave->Conditions) {
      if (listed && !listed->Get<ICondition>()) scene.Refuse(listed.Get(), "is among Conditions, but is no condition");
      else if (listed && listed->IsBelow(wave->Self()) && listed != wave->Self() && !listed->ActiveSelf() &&
               listed->Get<EnemyPost>())
        scene.Refuse(listed.Get(), "is switched off, so his wave never ends: give him a Delay to come later");
      awaited.push_back(listed.Get());
    }
    if (!std::exchange(mayStartOn, false) && StartsOn(wave->Self()) && wave->Self()->GetInChildren<BotBase>(true))
      scene.Refuse(wave->Self(), "starts switched on: the player would aim at its enemies through the walls");
  }

  std::vector<EnemyPost*> enemies = top->GetAllInChildren<EnemyPost>(true);
  for (EnemyPost* enemy : enemies)
    if (std::ranges::find(awaited, enemy->Self()) == awaited.end())
      scene.Refuse(enemy->Self(), "is in no wave's Conditions: the player would run on while he lives");

  auto* cover = stop.EnterPoint->Self()->GetInChildren<Shelter>(true);
  if (!enemies.empty() && cover && cover->Type == Shelter::ShelterType::Empty)
    scene.Refuse(cover->Self(), "is Empty, and there the player can't be hurt: a fight's cover is Sit or Stay");
}

}  // namespace

void CheckLevel(const BuiltScene& scene) {
  std::vector<SingleLevelManager*> managers = All<SingleLevelManager>();
  if (managers.empty()) return;
  const SingleLevelManager& level = *managers.front();
  if (managers.size() > 1) scene.Refuse(managers[1]->Self(), "is a second level in one scene");
  if (All<engine::NavSurface>().empty()) scene.Refuse(level.Self(), "has no NavSurface in its scene: nobody can run");

  if (level.Player) CheckPlayer(scene, *level.Player);
  else scene.Refuse(level.Self(), "has no Player");
  for (BotBase* bot : All<BotBase>()) CheckBot(scene, *bot);
  for (Module* stop : All<Module>()) {
    Object* parent = stop->Self()->Parent();
    auto* route = parent ? parent->Get<ModulesController>() : nullptr;
    if (route) CheckStop(scene, *stop, route->InitialModules().front() == stop);
    else scene.Refuse(stop->Self(), "is a stop outside the route: it belongs into the \"objects\" of \"Stops\"");
  }
}

std::vector<std::string> CheckCampaign() {
  using engine::Assets;
  std::vector<std::string> found;
  for (const std::string& key : Assets::Keys(engine::IdOf<LevelInfoSO>())) {
    if (!key.starts_with("campaign/levels/")) continue;
    const LevelInfoSO* level = Assets::Load<LevelInfoSO>(key);
    if (!level || std::ranges::count(Scenes::List(), level->SceneName)) continue;
    const std::filesystem::path file = Assets::FileOf(engine::IdOf<LevelInfoSO>(), key);
    found.push_back(format("{}:{}: there is no scene \"{}\"", Assets::Shown(file),
                           std::max(engine::ReadJson(engine::ReadFile(file))["SceneName"].Line, 1), level->SceneName));
  }
  return found;
}
