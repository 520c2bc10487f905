#pragma once

#include "core/screens/DialogPopup.h"

namespace Vask::UISystem {

// A dialog on its way: `co_await build;`, then look at its Popup.
class DialogBuild : public engine::AsyncOperation {
 public:
  bool Done() const override { return _done; }
  DialogPopup* Popup() const;  // null when it can't be loaded; throws when the scene has no container

 private:
  friend class DialogPopupBuilder;
  Ref<DialogPopup> _popup;
  bool _done = false, _failed = false;
};

// Makes dialogs from templates, by asset reference or key, below the scene's PopupContainer. They are hidden at first:
//
//   DialogPopup* popup = nullptr;
//   if (DialogPopupBuilder::TryBuild("dialogs/leave", popup, [this](int reply) { ... })) popup->Show();
//
// The callbacks end with the dialog. What they capture of the caller should be a Ref: it may be gone by then.
class DialogPopupBuilder {
 public:
  using Result = std::function<void(int)>;                 // the dialog's reply
  using Loaded = std::function<void(bool, DialogPopup*)>;  // whether there is one
  using Hidden = std::function<void()>;

  static bool TryBuild(const AssetReference& assetReference, DialogPopup*& popup, Result result = nullptr);
  static bool TryBuild(std::string_view assetKey, DialogPopup*& popup, Result result = nullptr);

  // In a later frame. Loaded is called in every case, with false at once when the scene has no container, and when that
  // is gone by the time the dialog is there.
  static void TryBuildAsync(const AssetReference& assetReference, Result result, Loaded loadedCallback,
                            Hidden hideCallback = nullptr);
  static std::shared_ptr<DialogBuild> BuildAsync(const AssetReference& assetReference, Result result = nullptr,
                                                 Hidden hideCallback = nullptr);
};

}  // namespace Vask::UISystem
