/*
 * Shows the player's present gear beside what a suggested upgrade would make of it, and answers
 * through the popup. SetData must come first: it keeps the context, picks a recommendation for
 * offense or defense, and has Draw fill the view of that side while the other is off. Draw rates
 * both loadouts with GetBand, and EquipClick later hands out the suggestion that SetData stored.
 */
#include "menus/map/UpgradeOrRiskDialog.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/catalogue/OutfitDataSO.h"
#include "menus/map/DifficultyPointView.h"
#include "menus/map/ItemShowcase.h"

namespace {

using Config = LevelDifficultyConfigSO;

// A weapon's firepower or an outfit's health, at its current level.
int ValueOf(const ItemDataSO* item) {
  // A null item fails both casts and gives 0, so an empty slot adds nothing to the sums in
  // GetBand.
  if (auto* weapon = dynamic_cast<const WeaponDataSO*>(item)) return weapon->GetTotalDamage();
  if (auto* outfit = dynamic_cast<const OutfitDataSO*>(item)) return outfit->GetHealth();
  return 0;
}

ItemDataSO* ItemIn(const EquipmentLoadoutState& loadout, UpgradeRecommendationSlot slot) {
  using enum UpgradeRecommendationSlot;
  switch (slot) {
    case MainWeapon: return loadout.MainWeapon.Get();
    case SpecialWeapon: return loadout.SpecialWeapon.Get();
    case HeadItem: return loadout.HeadItem.Get();
    case PantsItem: return loadout.PantsItem.Get();
    case BootsItem: return loadout.BootsItem.Get();
    case VestItem: return loadout.VestItem.Get();
    case None: break;
  }
  return nullptr;
}

}  // namespace

void UpgradeOrRiskDialog::StateData::Describe(Type<StateData>& type) {
  type.Field("Root", &StateData::Root);
  type.Field("CurrentValueIcon", &StateData::CurrentValueIcon);
  type.Field("CurrentValue", &StateData::CurrentValue);
  type.Field("CurrentDifficultyName", &StateData::CurrentDifficultyName);
  type.Field("CurrentDifficultyPoints", &StateData::CurrentDifficultyPoints);
  type.Field("CurrentItemsRoot", &StateData::CurrentItemsRoot);
  type.Field("UpgradedValueIcon", &StateData::UpgradedValueIcon);
  type.Field("UpgradedValue", &StateData::UpgradedValue);
  type.Field("UpgradedDifficultyName", &StateData::UpgradedDifficultyName);
  type.Field("UpgradedDifficultyPoints", &StateData::UpgradedDifficultyPoints);
  type.Field("RecommendedItemsRoot", &StateData::RecommendedItemsRoot);
  type.Field("ItemCardTemplate", &StateData::ItemCardTemplate);
}

void UpgradeOrRiskDialog::Describe(Type<UpgradeOrRiskDialog>& type) {
  type.Field("Popup", &UpgradeOrRiskDialog::Popup);
  type.Field("DamageStateView", &UpgradeOrRiskDialog::DamageStateView);
  type.Field("HealthStateView", &UpgradeOrRiskDialog::HealthStateView);
  type.Operation("EquipClick", &UpgradeOrRiskDialog::EquipClick);
  type.Operation("RiskClick", &UpgradeOrRiskDialog::RiskClick);
}

void UpgradeOrRiskDialog::SetData(const Context& context) {
  // Kept before Draw runs, because Draw and GetBand read the level and the difficulty config from
  // _context.
  _context = context;
  auto recommend = [&](bool offense) {
    return UpgradeRecommendationService().GetRecommendation(
        offense ? Config::DifficultyTypes::Offense : Config::DifficultyTypes::Defense, context.UpgradeRecommendation,
        context.PlayerEquipment.Get());
  };
  // A type other than Offense is treated as defense.
  bool offense = context.DifficultyResult.DifficultyType == Config::DifficultyTypes::Offense;
  _recommendation = recommend(offense);
  // The other side gets a chance when the first has nothing to offer. If offense yields none but a
  // vest would help, the vest is taken, offense turns false and HealthStateView is shown. If
  // neither helps, the first result and its side stay.
  if (!_recommendation.HasRecommendation())
    if (UpgradeRecommendationResult other = recommend(!offense); other.HasRecommendation())
      _recommendation = other, offense = !offense;
  DamageStateView.Root->SetActive(offense);
  HealthStateView.Root->SetActive(!offense);
  Draw(offense ? DamageStateView : HealthStateView, offense);
}

void UpgradeOrRiskDialog::Draw(const StateData& view, bool offense) const {
  using enum UpgradeRecommendationSlot;
  const bool helps = _recommendation.HasRecommendation();
  // Without a recommendation there is no slot to go by, so the main weapon or the vest stands for
  // the side.
  const UpgradeRecommendationSlot usual = offense ? MainWeapon : VestItem;
  ItemDataSO* current = ItemIn(_recommendation.Current, helps ? _recommendation.SuggestedSlot : usual);
  ItemDataSO* suggested = _recommendation.SuggestedItem.Get();
  const int currentBand = GetBand(_recommendation.Current, offense);
  // With nothing to upgrade the right half repeats the present band, so it promises no gain.
  const int upgradedBand = helps ? GetBand(_recommendation.AfterUpgrade, offense) : currentBand;

  for (auto [root, item] : {std::pair(view.CurrentItemsRoot, current), {view.RecommendedItemsRoot, suggested}}) {
    // Cleared even when there is no item, or cards from an earlier SetData would remain.
    ItemShowcase::Clear(*root);
    if (item) ItemShowcase::Add(*root, *view.ItemCardTemplate, item);
  }
  // These numbers are for the single item, while the bands rate the whole side: a vest of 130
  // shows 130 even if the band counts 300 health from four pieces. A null suggestion gives 0.
  view.CurrentValue->SetNumber(ValueOf(current));
  view.UpgradedValue->SetNumber(ValueOf(suggested));
  // ShowBand fills in the name and the points, and the colour it returns goes to both the number
  // and its icon.
  view.CurrentValueIcon->Color = view.CurrentValue->Color = DifficultyPointView::ShowBand(
      *_context.DifficultyConfig, currentBand, *view.CurrentDifficultyName, view.CurrentDifficultyPoints);
  view.UpgradedValueIcon->Color = view.UpgradedValue->Color = DifficultyPointView::ShowBand(
      *_context.DifficultyConfig, upgradedBand, *view.UpgradedDifficultyName, view.UpgradedDifficultyPoints);
}

// Takes the loadout as an argument, so the same sum rates the gear before and after the upgrade.
int UpgradeOrRiskDialog::GetBand(const EquipmentLoadoutState& loadout, bool offense) const {
  auto value = [&](UpgradeRecommendationSlot slot) { return float(ValueOf(ItemIn(loadout, slot))); };
  using enum UpgradeRecommendationSlot;
  const LevelInfoSO& level = *_context.LevelInfo;
  // Offense weighs both weapons by the level's own realization values against its total enemy
  // health.
  if (offense)
    return _context.DifficultyConfig->GetDifficultyIndex(
        Config::GetOffenseRatio(value(MainWeapon), value(SpecialWeapon), level.MainLevelRealization,
                                level.SpecialLevelRealization, float(level.TotalEnemyHealth)),
        Config::DifficultyTypes::Offense);
  // Head 50, pants 80, boots 40 and vest 130 make 300, which is set against the level's
  // RecommendHealth.
  const float health = value(HeadItem) + value(PantsItem) + value(BootsItem) + value(VestItem);
  return _context.DifficultyConfig->GetDifficultyIndex(Config::GetDefenseRatio(health, float(level.RecommendHealth)),
                                                       Config::DifficultyTypes::Defense);
}

void UpgradeOrRiskDialog::EquipClick() {
  // Raised before the reply, so listeners have the item by the time the popup is answered. Draw
  // allows for a null suggestion, and listeners have to as well.
  UpgradeRequested.Raise(_recommendation.SuggestedItem.Get());
  Popup->Reply(UpgradeReply);
}

// Replies without raising UpgradeRequested, so the reply alone tells the caller that the player
// goes on as equipped.
void UpgradeOrRiskDialog::RiskClick() { Popup->Reply(RiskReply); }
