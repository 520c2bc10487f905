/*
 * Copies a dialog template below the scene's PopupContainer and hooks the caller's callbacks to
 * the copy. The ways in differ in how they wait and report: TryBuild loads at once and returns
 * whether it worked, TryBuildAsync calls back, and BuildAsync hands out a DialogBuild to await.
 * Each looks for the container before it loads anything, and Make does the last step for all of
 * them.
 */
#include "core/screens/DialogPopupBuilder.h"

#include <stdexcept>

#include "core/screens/PopupContainer.h"

namespace Vask::UISystem {

namespace {

constexpr const char* NoContainer = "Popup Container Not Found";

// Null when the template isn't a dialog.
DialogPopup* Make(const Object* original, PopupContainer& container, DialogPopupBuilder::Result result,
                  DialogPopupBuilder::Hidden hidden) {
  // Asked of the template, so a wrong one leaves no copy in the scene.
  if (!original->Get<DialogPopup>()) {
    Log::Error(format("{} has no DialogPopup on its root", original->Name));
    return nullptr;
  }
  auto* popup = Object::Instantiate(original, container.Self())->Get<DialogPopup>();
  if (result) popup->ResultEvent.Add(popup, std::move(result));
  if (hidden) popup->HideEvent.Add(popup, std::move(hidden));
  return popup;
}

// Calls `done` with the dialog, or with null when it can't be had or its container is gone.
void Load(const AssetReference& reference, PopupContainer* container, DialogPopupBuilder::Result result,
          DialogPopupBuilder::Hidden hidden, std::function<void(bool found, DialogPopup*)> done) {
  engine::Assets::LoadAsync<Object>(
      reference.Key, [=, target = Ref<PopupContainer>(container)](engine::Referable* asset) {
        auto* original = static_cast<Object*>(asset);
        // The first value says that the asset came; the popup may still be null, when the template
        // is no dialog or the container went during the load.
        done(original, original && target ? Make(original, *target, result, hidden) : nullptr);
      });
}

}  // namespace

DialogPopup* DialogBuild::Popup() const {
  // BuildAsync itself doesn't throw; the missing container shows here, when the caller asks.
  if (_failed) throw std::runtime_error(NoContainer);
  return _popup.Get();
}

bool DialogPopupBuilder::TryBuild(std::string_view assetKey, DialogPopup*& popup, Result result) {
  return TryBuild(AssetReference{std::string(assetKey)}, popup, std::move(result));
}

bool DialogPopupBuilder::TryBuild(const AssetReference& assetReference, DialogPopup*& popup, Result result) {
  // Cleared first, so that no failure leaves the caller an old pointer.
  popup = nullptr;
  PopupContainer* container = nullptr;
  if (!PopupContainer::TryGet(container)) {
    Log::Error(NoContainer);
    return false;
  }
  if (const Object* original = engine::Assets::Load<Object>(assetReference.Key))
    popup = Make(original, *container, std::move(result), nullptr);
  return popup;
}

void DialogPopupBuilder::TryBuildAsync(const AssetReference& assetReference, Result result, Loaded loadedCallback,
                                       Hidden hideCallback) {
  PopupContainer* container = nullptr;
  if (!PopupContainer::TryGet(container)) {
    Log::Error(NoContainer);
    if (loadedCallback) loadedCallback(false, nullptr);
    return;
  }
  Load(assetReference, container, std::move(result), std::move(hideCallback),
       [loadedCallback](bool found, DialogPopup* popup) {
         if (!found) Log::Error("Error build");
         // The first popup turns into the bool: true only if there is a dialog, whatever found
         // says.
         if (loadedCallback) loadedCallback(popup, popup);
       });
}

std::shared_ptr<DialogBuild> DialogPopupBuilder::BuildAsync(const AssetReference& assetReference, Result result,
                                                            Hidden hideCallback) {
  auto build = std::make_shared<DialogBuild>();
  PopupContainer* container = nullptr;
  if (!PopupContainer::TryGet(container)) {
    // Done as well, or whoever awaits it would wait for good.
    build->_done = build->_failed = true;
    return build;
  }
  Load(assetReference, container, std::move(result), std::move(hideCallback), [build](bool, DialogPopup* popup) {
    build->_popup = popup;
    build->_done = true;
  });
  return build;
}

}  // namespace Vask::UISystem
