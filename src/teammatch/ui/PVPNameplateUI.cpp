/*
 * Hangs a fighter's name on the canvas of the body and decides each late frame whether it is seen.
 * Attaching may fail while there is no body yet, so OnLateFrame repeats it until a canvas is
 * found.
 */
#include "teammatch/ui/PVPNameplateUI.h"

#include "characters/feedback/HumanoidOverheadViews.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/ui/Text.h"
#include "teammatch/fighter/PVPPlayerController.h"

void PVPNameplateUI::OnCreate() {
  // Looked up before Attach, which moves this object away from the fighter it stands below.
  if (!Owner) Owner = Self()->GetInParents<PVPPlayerController>(true);
  if (!Label) Label = Self()->GetInChildren<engine::Text>(true);
  if (Label) {
    Label->Rich = false;
    Label->Self()->SetActive(false);
  }
  Attach();
}

void PVPNameplateUI::Bind(PVPPlayerController* owner) {
  Owner = owner;
  // Forgotten first: if the new owner has no body yet, the name stays hidden and OnLateFrame goes
  // on trying.
  _bodyCanvas = nullptr;
  Attach();
}

void PVPNameplateUI::Attach() {
  if (!Owner || !Owner->Controlled) return;
  _bodyCanvas = Owner->Controlled->Self()->GetInChildren<HumanoidBodyCanvas>(true);
  if (!_bodyCanvas) return;
  // The local position is kept as the offset from the canvas; rotation and scale are reset below.
  Self()->SetParent(_bodyCanvas->Self(), false);
  Self()->SetLocalRotation(Quat());
  Self()->SetLocalScale(Vec3::One);
}

bool PVPNameplateUI::IsShown() const {
  if (!_bodyCanvas || !Owner || !Owner->EnabledAndActive()) return false;
  if (Owner->Manager && Owner->Manager->State() == LevelManager::States::End) return false;
  const Humanoid* body = Owner->Controlled.Get();
  return body && body->IsInitialized() && body->Self()->Active() && Owner->IsAlive() &&
         (!HideLocalPlayer || Owner->IsBot());
}

void PVPNameplateUI::OnLateFrame() {
  if (!_bodyCanvas) Attach();
  if (!Label) return;
  const bool shown = IsShown();
  Label->Self()->SetActive(shown);
  if (shown) Label->SetText(Owner->DisplayName());
}

void PVPNameplateUI::OnDisable() {
  if (Label) Label->Self()->SetActive(false);
}

void PVPNameplateUI::Describe(Type<PVPNameplateUI>& type) {
  type.Field("Owner", &PVPNameplateUI::Owner);
  type.Field("Label", &PVPNameplateUI::Label);
  type.Field("HideLocalPlayer", &PVPNameplateUI::HideLocalPlayer);
}
