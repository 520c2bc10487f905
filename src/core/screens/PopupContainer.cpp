/*
 * Keeps one popup container in a static reference: creation claims it and destroys any later
 * duplicate, while a lookup searches the scene when the reference is empty.
 */
#include "core/screens/PopupContainer.h"

Ref<PopupContainer> PopupContainer::_instance;

void PopupContainer::OnCreate() {
  if (_instance && _instance != this) {
    Log::Error("PopupContainer duplicate", this);
    return Object::Destroy(Self());
  }
  _instance = this;
}

bool PopupContainer::TryGet(PopupContainer*& container) {
  if (!_instance) _instance = Scenes::FindFirst<PopupContainer>();
  container = _instance.Get();
  return container;
}

bool PopupContainer::HoldsDialog() {
  PopupContainer* container = nullptr;
  return TryGet(container) && !container->Self()->Children().empty();
}
