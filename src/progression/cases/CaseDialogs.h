#pragma once

#include "core/screens/DialogPopupBuilder.h"

// Builds a dialog in a later frame and calls `loaded` with it, or with null when it can't be had. When the owner is
// gone by then, the dialog goes too, unseen.
inline void BuildDialogFor(Component* owner, const AssetReference& asset,
                           std::function<void(Vask::UISystem::DialogPopup*)> loaded) {
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(
      asset, nullptr, [alive = Ref<Component>(owner), loaded](bool, Vask::UISystem::DialogPopup* dialog) {
        if (alive) loaded(dialog);
        else if (dialog) dialog->Destroy();
      });
}
