/*
 * Builds the dialog from its template asynchronously, writes the message into it and shows it; its
 * close button hides the popup.
 */
#include "shop/equipment/EquipmentSlotUnlockDialog.h"

#include "core/screens/DialogPopupBuilder.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "shop/pages/LockPlaceView.h"

using Vask::UISystem::DialogPopup;

void EquipmentSlotUnlockDialog::Open(const AssetReference& dialog, int locationIndex) {
  // The callback runs after Open has returned, so it holds its own copy of the index and nothing
  // that belongs to the caller.
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(dialog, nullptr, [locationIndex](bool loaded, DialogPopup* popup) {
    if (!loaded) return Log::Error("Equipment slot unlock dialog can't load");
    const Ref view = popup->Self()->GetInChildren<EquipmentSlotUnlockDialog>(true);
    // Locations are indexed from 0 but shown from 1: index 4 gives "UNLOCKS AT LOCATION 5".
    view->SetData(format("UNLOCKS AT LOCATION {}", locationIndex + 1));
    LockPlaceView::ShowBeside(*view->_messageView, locationIndex);
    popup->Show();
  });
}

void EquipmentSlotUnlockDialog::SetData(std::string_view message) { _messageView->SetText(message); }

void EquipmentSlotUnlockDialog::OnCreate() { _closeButton->Click.Add(&*_popup, &DialogPopup::Hide); }

void EquipmentSlotUnlockDialog::Describe(Type<EquipmentSlotUnlockDialog>& type) {
  using Me = EquipmentSlotUnlockDialog;
  type.Field("_popup", &Me::_popup);
  type.Field("_messageView", &Me::_messageView);
  type.Field("_closeButton", &Me::_closeButton);
}
