#pragma once

#include "Common.h"

class EnableIfPurchased;
class TimeItem;
namespace engine {
class Renderer;
}

// The base's tank, which earns gold while the player owns it. Bind the events of its activator to Unlock, Lock and
// OnBuyed.
class LockedTank : public Component {
 public:
  bool IsUnlocked = true;
  Ref<engine::Renderer> GetRenderer;  // its body
  Ref<Material> NormalMaterial, LockedMaterial;
  Ref<Object> NormalObject, LockedObject;  // each is on in its state only
  Ref<TimeItem> GoldGen;                   // its object is off while the tank is locked
  Ref<EnableIfPurchased> PurchaseActivator;

  void Unlock() { SetUnlockState(true); }
  void Lock() { SetUnlockState(false); }
  void SetUnlockState(bool unlocked);
  void UpdateActive();
  void CollectItems();  // a locked tank keeps no gold
  void OnBuyed();       // it begins from nothing

  static void Describe(Type<LockedTank>& type);

 protected:
  void OnStart() override;
};
