/*
 * Draws an item beside its next upgrade level and sells that level. SetItem, enabling the dialog
 * and a change of the shown item each lead to UpdateView, which rewrites the texts, the level
 * marks and the parameter rows from the item. A click on the button runs TryUpgrade: it charges,
 * stores the new level, raises the events and shows the success note. The subclass supplies the
 * main figure and may reword a row or add a step after the sale.
 */
#include "shop/upgrades/UpgradeItemDialog.h"

#include "core/events/GameEvents.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/widgets/ButtonContent.h"
#include "menus/widgets/NotificationView.h"
#include "shop/pages/Till.h"
#include "shop/upgrades/UpgradeParameterView.h"

void UpgradeItemDialog::OnCreate() { UpgradeButton->GetButton()->Click.Add(this, &UpgradeItemDialog::UpgradeClick); }

void UpgradeItemDialog::OnEnable() {
  // The dialog listens only while it is enabled, so the redraw that follows picks up whatever
  // changed in the meantime.
  ItemAvailabilityService::ItemChanged.Add(this, &UpgradeItemDialog::OnItemChanged);
  UpdateView();
}

void UpgradeItemDialog::OnDisable() {
  ItemAvailabilityService::ItemChanged.Remove(this, &UpgradeItemDialog::OnItemChanged);
}

void UpgradeItemDialog::OnItemChanged(ItemDataSO* item) {
  // The event is raised for other items too; those leave this dialog as it is.
  if (_item == item) UpdateView();
}

void UpgradeItemDialog::SetItem(ItemDataSO* item) {
  _item = item;
  // A disabled dialog just remembers the item, and OnEnable draws it later.
  if (EnabledAndActive()) UpdateView();
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void UpgradeItemDialog::UpdateView() {
  // The dialog can be enabled before it has been given an item.
  if (!_item) return;
  const ItemShopData& shop = _item->ShopData;
  // An item without upgrades counts as being at its maximum too, which hides the button and shows
  // "MAX".
  const bool isMax = !_item->Upgrades.IsUpgradeable() || !_item->Upgrades.CanNextUpgrade(_item.Get());
  NameView->SetText(shop.Name);
  RarityView->SetText(NameOf(shop.RarityType));
  RarityView->Color = shop.GetRarityColor();
  IconView->Sprite = shop.Icon;
  CurrentMainStatView->SetText(format("{}", GetMainStat()));
  UpgradeMainStatView->SetText(isMax ? Maximum : format("{}", GetMainStatNext()));
  // The price is read only when a next stage exists; at the maximum the button is hidden anyway.
  if (!isMax) UpgradeButton->SetText(std::to_string(NextPrice().Value));
  UpgradeButton->Self()->SetActive(!isMax);
  if (MaximumView) MaximumView->SetActive(isMax);
  DrawLevel();
  FillStats();
}

void UpgradeItemDialog::DrawLevel() {
  const ItemUpgradeData& upgrades = _item->Upgrades;
  // An item without upgrades gets 0 for both, so it reads "LEVEL 1" and has a single mark, which
  // is lit.
  const int level = upgrades.IsUpgradeable() ? upgrades.GetUpgradeIndex(_item.Get()) : 0;
  const int last = upgrades.IsUpgradeable() ? upgrades.UpgradeTable->GetMaxLevel() : 0;
  if (LevelView) LevelView->SetText(format("LEVEL {}", level + 1));
  if (!LevelMarks) return;
  for (int index = 0; Object * mark : LevelMarks->Children()) {
    mark->SetActive(index <= last);
    // With last 4 and level 2, marks 0 to 4 are on and the inner objects of 0 to 2 are lit; a
    // sixth mark is off. The index moves on here, after its last use in the pass.
    mark->Child(0)->SetActive(index++ <= level);
  }
}

void UpgradeItemDialog::ClearStats() {
  for (Object* row : ParemetersContent->Children()) Object::Destroy(row);
}

void UpgradeItemDialog::FillStats() {
  // The old rows go before the early return; otherwise an item without upgrades would keep the
  // rows of the one before it.
  ClearStats();
  if (!_item->Upgrades.IsUpgradeable()) return;
  const UpgradeTableSO& table = *_item->Upgrades.UpgradeTable;
  int position = 0;
  auto addRow = [&](const UpgradeableParameter& parameter) {
    const Row row = BuildParameterView(table, parameter, _item->Upgrades.GetUpgradeIndex(_item.Get()), NextLevel());
    UpgradeParameterView* view = Object::Instantiate(ParameterViewTemplate.Get(), ParemetersContent.Get());
    view->Self()->Name = parameter.PPKey;
    view->SetData(row.Name, row.Value, row.NextValue);
    // Rows 0, 2, 4 and so on get the frame. Only rows really added are counted, so a skipped key
    // does not break the alternation.
    if (position++ % 2 == 0) view->Select();
  };
  // An empty key list draws the whole table in its own order, and the loop below then has nothing
  // to do. Otherwise the keys set the order, and those that the table lacks are skipped.
  if (_showParameterNames.empty()) std::ranges::for_each(table.Parameters, addRow);
  for (const std::string& key : _showParameterNames)
    if (const UpgradeableParameter* parameter = table.GetParameter(key)) addRow(*parameter);
}

UpgradeItemDialog::Row UpgradeItemDialog::BuildParameterView(const UpgradeTableSO&,
                                                             const UpgradeableParameter& parameter, int currentIndex,
                                                             int nextIndex) const {
  return {UpgradeParameterView::NameOf(parameter), GetValueText(parameter, currentIndex),
          GetNextValueText(parameter, currentIndex, nextIndex)};
}

std::string UpgradeItemDialog::GetValueText(const UpgradeableParameter& parameter, int index) {
  return UpgradeParameterView::ValueText(parameter, index);
}

std::string UpgradeItemDialog::GetNextValueText(const UpgradeableParameter& parameter, int currentIndex,
                                                int nextIndex) {
  return currentIndex == nextIndex ? Maximum : GetValueText(parameter, nextIndex);
}

// --- upgrading -------------------------------------------------------------------------------------------------------

GamePurchases::PriceItem UpgradeItemDialog::NextPrice() const {
  return _item->Upgrades.GetUpgradeStage(NextLevel()).GetPrice(GamePurchases::CurrencyTypes::Money);
}

void UpgradeItemDialog::TryUpgrade() {
  // A local reference keeps the charge and the new level on one item, even if a handler gives the
  // dialog another meanwhile.
  const Ref<ItemDataSO> item = _item;
  if (!item->Upgrades.CanNextUpgrade(item.Get())) return;
  // Level and price are both worked out from the present level, so they are read before anything
  // changes it.
  const int next = NextLevel();
  const GamePurchases::PriceItem price = NextPrice();
  // A refused charge ends here, with the level and the events untouched.
  if (!Till::TryCharge(price, item->Key, "store", Till::SpendActions::upgrade)) return;
  item->Upgrades.SetUpgradeLevel(item.Get(), next);
  UpgradeEvent.Raise();
  GameEvents::RaiseItemUpgraded();
  // The subclass hook runs once the new level is stored, so it sees the upgraded item.
  OnUpgraded();
  SuccessfulView->Show();
}

void UpgradeItemDialog::Describe(Type<UpgradeItemDialog>& type) {
  using Me = UpgradeItemDialog;
  type.Field("NameView", &Me::NameView);
  type.Field("RarityView", &Me::RarityView);
  type.Field("CurrentMainStatView", &Me::CurrentMainStatView);
  type.Field("UpgradeMainStatView", &Me::UpgradeMainStatView);
  type.Field("IconView", &Me::IconView);
  type.Field("ParameterViewTemplate", &Me::ParameterViewTemplate);
  type.Field("ParemetersContent", &Me::ParemetersContent);
  type.Field("_showParameterNames", &Me::_showParameterNames);
  type.Field("UpgradeButton", &Me::UpgradeButton);
  type.Field("SuccessfulView", &Me::SuccessfulView);
  type.Field("LevelView", &Me::LevelView);
  type.Field("LevelMarks", &Me::LevelMarks);
  type.Field("MaximumView", &Me::MaximumView);
  type.Field("UpgradeEvent", &Me::UpgradeEvent);
  type.Operation("UpgradeClick", &Me::UpgradeClick);
  type.Operation("EquipClick", &Me::EquipClick);
  type.Operation("UnEquipClick", &Me::UnEquipClick);
}
