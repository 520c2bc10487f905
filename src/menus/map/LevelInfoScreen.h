#pragma once

#include "missions/campaign/LocationsDataSO.h"
#include "missions/difficulty/LevelDifficultyConfigSO.h"

class DifficultyPointView;
class ItemDataSO;
class PlayerEquipment;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine
namespace GameRewards {
class RewardItemView;
}
namespace Vask::UISystem {
class DialogPopup;
class UIScreenView;
}  // namespace Vask::UISystem

// The card of the selected mission: which level comes next, what it pays, and how hard it is for what the player
// carries now. Its button starts the level, or asks first where that is a risk.
class LevelInfoScreen : public Component {
 public:
  Ref<Vask::UISystem::UIScreenView> PopupView;
  Ref<engine::Text> NameView;
  Ref<engine::Text> KindView;  // "MISSION 2 OF 5", "SIDE MISSION"
  Ref<engine::Image> PictureView;
  Ref<Texture> DefaultPicture;                                // for a level that has none
  std::vector<Ref<GameRewards::RewardItemView>> RewardViews;  // show the first of its rewards; spare ones are off
  Ref<LevelDifficultyConfigSO> DifficultyConfig;
  Ref<engine::Text> DifficultyName;
  std::vector<Ref<DifficultyPointView>> DifficultyPoints;
  Ref<Object> LacksFirepower, LacksHealth;  // either says what would ease a hard level; may be none
  AssetReference UpgradeOrRiskAsset;
  Ref<engine::Button> PlayButton;  // bind it to Play

  SceneEvent<LocationSO*, MissionSO*, LevelInfoSO*> PlayMissionEvent;
  Event<ItemDataSO*> GoToEquipEvent;  // he would rather improve his gear: with what would help, or null

  void Init(PlayerEquipment* playerEquipment);
  void Show(LocationSO* location, MissionSO* mission, LevelInfoSO* levelInfo, bool isAvailable);
  void Hide();
  void Play();

  static void Describe(Type<LevelInfoScreen>& type);

 private:
  void DrawLevel();
  void UpdateState();
  DifficultyResult GetDifficulty() const;
  bool IsRisk() const { return _difficultyResult.DifficultyIndex >= DifficultyConfig->DifficultyRisk; }
  void OnDialogLoaded(Vask::UISystem::DialogPopup* dialog);

  Ref<LocationSO> _location;
  Ref<MissionSO> _mission;
  Ref<LevelInfoSO> _levelInfo;
  Ref<PlayerEquipment> _playerEquipment;
  DifficultyResult _difficultyResult;
  bool _shown = false;
  bool _dialogWait = false;  // the question is being built
};
