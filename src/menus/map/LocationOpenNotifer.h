#pragma once

#include <deque>
#include <span>

#include "core/attention/IAttentionRequest.h"
#include "missions/campaign/LocationsDataSO.h"

class ItemDataSO;
class ShopItemView;
namespace engine {
class Button;
class RawImage;
class Text;
}  // namespace engine
namespace Vask::UISystem {
class DialogPopup;
}

// Announces the locations that have just opened, one dialog each and all in one turn among the popups. A location that
// opens no item of the catalogue gets none.
class LocationOpenNotifer : public Component, public IAttentionRequest {
 public:
  struct OpenRequest {
    Ref<LocationSO> Completed, Opened;
    int OpenedIndex = 0;
  };

  AssetReference DialogAsset;

  int Priority() const override { return AttentionPriorities::Override; }
  bool CanRequestAttention() const override { return true; }
  void RequestFocus(std::function<void()> onComplete) override;

  static void Describe(Type<LocationOpenNotifer>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnLocationOpened(LocationSO* completed, LocationSO* opened, int index);
  void ShowNextPopup();
  void OnDialogLoaded(Vask::UISystem::DialogPopup* dialog, const OpenRequest& request,
                      std::span<ItemDataSO* const> items);
  void CompleteTurn();

  std::deque<OpenRequest> _openedLocations;
  bool _isRegistered = false, _isProcessing = false;
  std::function<void()> _onComplete;
};

// That dialog: the location's name, and a tile for each item that the shops now sell. Stands beside its DialogPopup.
class LocationOpenDialog : public Component {
 public:
  Ref<engine::Text> LocationNameView;
  Ref<engine::RawImage> MapView;    // gets its map; may be none
  Ref<engine::Button> CloseButton;  // bind it to Close
  Ref<Object> ItemsContent;
  Ref<ShopItemView> WeaponViewTemplate, WearableViewTemplate, CharmViewTemplate;

  void Show(const LocationOpenNotifer::OpenRequest& request, std::span<ItemDataSO* const> openedItems);
  void Close();

  static void Describe(Type<LocationOpenDialog>& type);

 private:
  const ShopItemView* TemplateFor(const ItemDataSO* item) const;  // null when there is none
};
