/*
 * Brings the program up to a loaded state and gives tests a soldier of the player's in a bare
 * level. The constructor registers the level's type and waits for the start to finish; Enter then
 * opens the scene and fills the references that the other helpers use, so it has to come before
 * them. Ends and SetState of the level let a test read how it was ended and choose the state in
 * which that happens.
 */
#pragma once

#include "engine/device/Screen.h"
#include "items/catalogue/OutfitDataSO.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/SavedEquipment.h"
// Last, for the short names that it brings.
#include "tests/StartUp.h"
#include "tests/characters/Soldiers.h"

// A level that only remembers how it was ended.
class HerosLevel : public LevelManager {
 public:
  std::vector<LevelEndContext> Ends;

  // Found by name at each call, so it follows the scene that is open now.
  Humanoid* PlayerActor() const override { return Scenes::FindObject("/Player")->Get<Humanoid>(); }
  void EndLevel(LevelEndContext context) override { Ends.push_back(context); }
  // The state has to be set from outside, as StartLevel does nothing here.
  void SetState(States state) { _state = state; }
  void StartLevel() override {}
  void RestartLevel() override {}
  void ApplyLevelCompletion() override {}
  void ExitCompletedLevel() override {}
  void LeaveLevel() override {}
  // Together with Types::Add this lets a scene's text create the level by its name.
  static void Describe(Type<HerosLevel>& type) { type.Base<LevelManager>(); }
};

// A new player's save on a 9:20 screen at 60 frames a second. Enter puts his soldier at the origin, looking along z, on
// ground that reaches 30 m each way.
struct Hero : SoldierTest {
  Hero() {
    // Must be known before Enter opens a scene that names it.
    Types::Add<HerosLevel>();
    Screen::SetSize(540, 1200);
    Scenes::Load(0);
    while (!AppContext::Instance || Scenes::Active()->Name == "AppLoad") Frame::Run();
    // Taken after the start, once the services exist.
    Saved = SavedEquipment();
    Clock::SetStep(1.0 / 60);
  }

  // With changes to his template, and more objects.
  void Enter(std::string_view set = "", std::string_view objects = R"({ "name": "Nothing" })") {
    // Doubled braces are literal ones for format. The first gap lies inside the player's "set" and
    // takes bare entries; the second follows a comma and needs at least one object, hence the
    // default "Nothing".
    Scenes::Open(format(R"({{ "objects": [
      {{ "name": "Level", "template": "fx/level-services", "components": [ {{ "type": "HerosLevel" }} ] }},
      {{ "name": "Ground", "components": [ {{ "type": "NavSurface" }},
          {{ "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [60, 1, 60] }} ] }},
      {{ "name": "Cameras", "template": "player/cameras" }},
      {{ "name": "Player", "template": "player/soldier", "set": {{ {} }} }}, {} ] }})",
                        set, objects));
    // Fetched anew for each scene, so references from before an Enter must not be kept.
    Player = At<PlayerHumanoid>("/Player");
    He = Player->Controlled;
    Health = Player->HealthController;
    Follower = Player->PlayerCamera;
    Switcher = MainCameraSM::Instance;
    Eye = Switcher->RenderCamera();
    RunFor(0.1f);
  }

  template <class T>
  static T* At(std::string_view path) {
    return Scenes::FindObject(path)->Get<T>();
  }
  static OutfitDataSO* Outfit(std::string_view name) {
    return Assets::Load<OutfitDataSO>(format("items/outfits/{}", name));
  }
  // Leaves direction, point and the other fields at their defaults.
  static DamageData Blow(float value, DamageType type = DamageTypes::Explosion) {
    DamageData damage;
    damage.Type = type;
    damage.Value = value;
    return damage;
  }
  template <class T = Weapon>
  T* InSlot(int slot) const {
    // An empty slot or an item of another type gives null, while a slot out of range makes at
    // throw.
    return dynamic_cast<T*>(He->Inventory->Slots.at(size_t(slot)).Item.Get());
  }

  // Puts him into a cover where he stands.
  void TakeCover(ShelterType type = ShelterType::Sit, DirectionType direction = DirectionType::Right) {
    Object* point = Object::Instantiate(Assets::Load<Object>("cover-point"));
    Shelter* shelter = point->GetInChildren<Shelter>();
    // Type and direction are set before he arrives, so that he enters the cover with them.
    shelter->Type = type;
    shelter->Direction = direction;
    He->GoTeleport(point->Get<WayPoint>());
    RunFor(1);
  }

  // Valid from the constructor on; the references below are empty until Enter.
  Ref<PlayerEquipment> Saved;
  Ref<PlayerHumanoid> Player;
  Ref<PlayerHealth> Health;
  Ref<PlayerCameraController> Follower;
  Ref<MainCameraSM> Switcher;
  Ref<Camera> Eye;
};
