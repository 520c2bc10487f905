#pragma once

#include "core/screens/UIScreenView.h"
#include "items/equipment/PlayerEquipmentData.h"

enum class EquipmentPage { Inventory = 0, Weapons = 1, Outfit = 2, Cloth = 3, Charms = 4 };
constexpr auto EnumNames(EquipmentPage) {
  return std::to_array<EnumName>({{"Inventory", 0}, {"Weapons", 1}, {"Outfit", 2}, {"Cloth", 3}, {"Charms", 4}});
}

// What is open on the equipment screen.
struct EquipmentViewState {
  EquipmentPage Page = EquipmentPage::Inventory;
  int TabIndex = 0;               // in the section's own tab menu; -1 when the page has none
  EquipmentSlotTypes SlotType{};  // None when no weapon slot is meant

  bool operator==(const EquipmentViewState&) const = default;
};

// One of the equipment screen's pages. Its object carries a UIScreenView too, which OnOpen shows.
class EquipmentScreenSection : public Component {
 public:
  SceneEvent<> TryCloseEvent;              // its back button was tapped
  Event<> BackRequested;                   // the screen goes back to the inventory
  Event<EquipmentViewState> StateChanged;  // the section has changed its own tab
  EquipmentViewState State;                // written by Open and by the section alone

  void Open(EquipmentViewState state);
  void Restore() { OnRestore(State); }  // opens it again as it was
  void ApplyPreview() { OnApplyPreview(State); }
  void TryClose();
  Ref<Vask::UISystem::UIScreenView> ScreenView();

  static void Describe(Type<EquipmentScreenSection>& type);

 protected:
  virtual void OnOpen(EquipmentViewState state) = 0;
  virtual void OnRestore(EquipmentViewState state) { OnOpen(state); }
  virtual void OnApplyPreview(EquipmentViewState) {}

  void UpdateState(EquipmentViewState state);  // stores it, and tells the screen

 private:
  Ref<Vask::UISystem::UIScreenView> _screenView;
};
