/*
 * Switches a tank between its locked and its owned state, and keeps its gold stock empty while it
 * is locked. Lock and Unlock lead through SetUnlockState to UpdateActive, which brings the
 * objects, the material and the stock in line with the flag.
 */
#include "progression/homebase/LockedTank.h"

#include "engine/render/renderers/Renderer.h"
#include "progression/homebase/TimeItem.h"

// Catches gold that comes in after the locking, such as from a time reading that was still due
// when GoldGen's object went off.
void LockedTank::OnStart() { GoldGen->CountUpdateEvent.Add(this, &LockedTank::CollectItems); }
// ResetAll also drops the stored starting time, so the time before the purchase earns nothing.
void LockedTank::OnBuyed() { GoldGen->ResetAll(); }

void LockedTank::SetUnlockState(bool unlocked) {
  IsUnlocked = unlocked;
  UpdateActive();
}

void LockedTank::UpdateActive() {
  GoldGen->Self()->SetActive(IsUnlocked);
  GetRenderer->SetSharedMaterial((IsUnlocked ? NormalMaterial : LockedMaterial).Get());
  LockedObject->SetActive(!IsUnlocked);
  NormalObject->SetActive(IsUnlocked);
  CollectItems();
}

void LockedTank::CollectItems() {
  // SetCount raises the event that calls this method again. The count is 0 by then, so the second
  // call does nothing; without the check on the count it would never end.
  if (!IsUnlocked && GoldGen->Count() > 0) GoldGen->SetCount(0);
}

void LockedTank::Describe(Type<LockedTank>& type) {
  using Me = LockedTank;
  type.Field("IsUnlocked", &Me::IsUnlocked);
  type.Field("GetRenderer", &Me::GetRenderer);
  type.Field("NormalMaterial", &Me::NormalMaterial);
  type.Field("LockedMaterial", &Me::LockedMaterial);
  type.Field("NormalObject", &Me::NormalObject);
  type.Field("LockedObject", &Me::LockedObject);
  type.Field("GoldGen", &Me::GoldGen);
  type.Field("PurchaseActivator", &Me::PurchaseActivator);
  type.Operation("Unlock", &Me::Unlock);
  type.Operation("Lock", &Me::Lock);
  type.Operation("SetUnlockState", &Me::SetUnlockState);
  type.Operation("UpdateActive", &Me::UpdateActive);
  type.Operation("CollectItems", &Me::CollectItems);
  type.Operation("OnBuyed", &Me::OnBuyed);
}
