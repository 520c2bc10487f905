#pragma once

#include "missions/difficulty/UpgradeRecommendationService.h"

class DifficultyPointView;
class ShopItemView;
namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Vask::UISystem {
class DialogPopup;
}

// Warns of a level that is too hard for the player's gear. It shows the weak part of that beside the item that would
// help, each with the difficulty that it makes, and lets him go and get it or play as he is. Stands beside its popup.
class UpgradeOrRiskDialog : public Component {
 public:
  static constexpr int UpgradeReply = 0, RiskReply = 1;

  struct Context {
    Ref<LevelDifficultyConfigSO> DifficultyConfig;
    ::DifficultyResult DifficultyResult;  // its type says which side is looked at first
    Ref<LevelInfoSO> LevelInfo;
    Ref<::PlayerEquipment> PlayerEquipment;
    LevelUpgradeRecommendationData UpgradeRecommendation;
  };

  // One panel: what he has, and what he could have.
  struct StateData {
    Ref<Object> Root;
    Ref<engine::Image> CurrentValueIcon, UpgradedValueIcon;
    Ref<engine::Text> CurrentValue, UpgradedValue;
    Ref<engine::Text> CurrentDifficultyName, UpgradedDifficultyName;
    std::vector<Ref<DifficultyPointView>> CurrentDifficultyPoints, UpgradedDifficultyPoints;
    Ref<Object> CurrentItemsRoot, RecommendedItemsRoot;  // each takes a card
    Ref<ShopItemView> ItemCardTemplate;

    static void Describe(Type<StateData>& type);
  };

  Ref<Vask::UISystem::DialogPopup> Popup;
  StateData DamageStateView, HealthStateView;
  Event<ItemDataSO*> UpgradeRequested;  // before the reply; null when nothing on offer would help

  void SetData(const Context& context);
  void EquipClick();
  void RiskClick();

  static void Describe(Type<UpgradeOrRiskDialog>& type);

 private:
  void Draw(const StateData& view, bool offense) const;
  int GetBand(const EquipmentLoadoutState& loadout, bool offense) const;

  Context _context;
  UpgradeRecommendationResult _recommendation;
};
