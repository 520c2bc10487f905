/*
 * Queues newly opened locations and shows their dialogs one after another within a single turn of
 * the AttentionController. OnLocationOpened fills the queue and registers once; RequestFocus
 * starts the turn, ShowNextPopup works through the queue, and CompleteTurn hands the turn back
 * when it is empty. LocationOpenDialog, at the end of that path, turns the unlocked items into
 * tiles and shows itself.
 */
#include "menus/map/LocationOpenNotifer.h"

#include "core/attention/AttentionController.h"
#include "core/screens/DialogPopupBuilder.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "menus/map/ItemShowcase.h"
#include "menus/map/LocationsController.h"
#include "weapons/base/WeaponDataSO.h"

using Vask::UISystem::DialogPopup;

void LocationOpenNotifer::Describe(Type<LocationOpenNotifer>& type) {
  type.Implements<IAttentionRequest>();
  type.Field("DialogAsset", &LocationOpenNotifer::DialogAsset);
}

void LocationOpenNotifer::OnCreate() {
  LocationsController::LocationOpenedEvent.Add(this, &LocationOpenNotifer::OnLocationOpened);
}

void LocationOpenNotifer::OnDestroy() {
  AttentionController::Unregister(this);
  // Hands back a turn that is still running; otherwise its onComplete would never be called.
  CompleteTurn();
}

void LocationOpenNotifer::OnLocationOpened(LocationSO* completed, LocationSO* opened, int index) {
  _openedLocations.push_back({completed, opened, index});
  // While it waits or has its turn, the request only joins the queue, and the same turn will reach
  // it.
  if (_isRegistered || _isProcessing) return;
  _isRegistered = true;
  AttentionController::Register(this);
}

void LocationOpenNotifer::RequestFocus(std::function<void()> onComplete) {
  _onComplete = std::move(onComplete);
  _isRegistered = false;
  _isProcessing = true;
  if (!_openedLocations.empty() && !DialogAsset.Valid()) {
    Log::Error("Location open popup asset is not assigned", this);
    // With the queue emptied, the call below ends the turn at once instead of trying a dialog that
    // can't be built.
    _openedLocations.clear();
  }
  ShowNextPopup();
}

void LocationOpenNotifer::ShowNextPopup() {
  if (_openedLocations.empty()) return CompleteTurn();
  // Copied, because pop_front destroys the element and the callbacks below need the request later.
  const OpenRequest request = _openedLocations.front();
  _openedLocations.pop_front();
  std::vector<ItemDataSO*> items = ItemsRepository::GetAllFromType<ItemDataSO>();
  // For opened index 2 just the items whose UnlockLocationIndex is 2 remain.
  std::erase_if(items, [&](ItemDataSO* item) { return item->ShopData.UnlockLocationIndex != request.OpenedIndex; });
  if (items.empty()) return ShowNextPopup();
  Ref<LocationOpenNotifer> self = this;
  // No reply is needed, so that callback is null; the last one carries the queue on.
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(
      DialogAsset, nullptr,
      [self, request, items](bool, DialogPopup* dialog) {
        if (self) self->OnDialogLoaded(dialog, request, items);
      },
      [self] {
        if (self) self->ShowNextPopup();
      });
}

void LocationOpenNotifer::OnDialogLoaded(DialogPopup* dialog, const OpenRequest& request,
                                         std::span<ItemDataSO* const> items) {
  if (!dialog) {
    Log::Error(format("Failed to build location open popup for location index {}", request.OpenedIndex), this);
    // A dialog that fails to load must not hold up the locations behind it.
    return ShowNextPopup();
  }
  // A dialog without the LocationOpenDialog component is still shown, just as it was authored.
  if (auto* notice = dialog->Get<LocationOpenDialog>()) notice->Show(request, items);
  else dialog->Show();
}

void LocationOpenNotifer::CompleteTurn() {
  // Does nothing outside a turn, so OnDestroy may call it at any time. Flag and callback are both
  // reset before handOn runs, so whatever that starts finds a clean state, and no turn is handed
  // back twice.
  if (!std::exchange(_isProcessing, false)) return;
  if (std::function<void()> handOn = std::exchange(_onComplete, nullptr)) handOn();
}

void LocationOpenDialog::Describe(Type<LocationOpenDialog>& type) {
  type.Field("LocationNameView", &LocationOpenDialog::LocationNameView);
  type.Field("MapView", &LocationOpenDialog::MapView);
  type.Field("CloseButton", &LocationOpenDialog::CloseButton);
  type.Field("ItemsContent", &LocationOpenDialog::ItemsContent);
  type.Field("WeaponViewTemplate", &LocationOpenDialog::WeaponViewTemplate);
  type.Field("WearableViewTemplate", &LocationOpenDialog::WearableViewTemplate);
  type.Field("CharmViewTemplate", &LocationOpenDialog::CharmViewTemplate);
  type.Operation("Close", &LocationOpenDialog::Close);
}

const ShopItemView* LocationOpenDialog::TemplateFor(const ItemDataSO* item) const {
  if (dynamic_cast<const WeaponDataSO*>(item)) return WeaponViewTemplate.Get();
  if (dynamic_cast<const OutfitDataSO*>(item)) return WearableViewTemplate.Get();
  // Charms are known by their key alone, in any case: "Charm_Fox" matches. An item of no known
  // kind gets null, and Show logs it and leaves it out.
  return engine::ToLower(item->Key).starts_with("charm_") ? CharmViewTemplate.Get() : nullptr;
}

void LocationOpenDialog::Show(const LocationOpenNotifer::OpenRequest& request,
                              std::span<ItemDataSO* const> openedItems) {
  LocationNameView->SetText(request.Opened->Name);
  if (MapView) MapView->Texture = request.Opened->MapTexture;
  // Tiles already in the container go first, or they would stand among the new ones.
  ItemShowcase::Clear(*ItemsContent);
  for (ItemDataSO* item : openedItems)
    if (const ShopItemView* original = TemplateFor(item)) ItemShowcase::Add(*ItemsContent, *original, item);
    else Log::Info(format("View not exist for {}", item->Name()));
  // Shown last, when the name, map and tiles are in place.
  Ref(Get<DialogPopup>())->Show();
}

void LocationOpenDialog::Close() { Ref(Get<DialogPopup>())->Hide(); }
