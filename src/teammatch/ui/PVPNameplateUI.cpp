#include "teammatch/ui/PVPNameplateUI.h"

#include "characters/feedback/HumanoidOverheadViews.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Text.h"
#include "teammatch/fighter/PVPPlayerController.h"

void PVPNameplateUI::OnCreate() {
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
  _bodyCanvas = nullptr;
  Attach();
}

void PVPNameplateUI::Attach() {
  if (!Owner || !Owner->Controlled) return;
  _bodyCanvas = Owner->Controlled->Self()->GetInChildren<HumanoidBodyCanvas>(true);
  if (!_bodyCanvas) return;
  Self()->SetParent(_bodyCanvas->Self(), false);
  Self()->SetLocalRotation(Quat());
}

bool PVPNameplateUI::IsShown() const {
  if (!_bodyCanvas || !Owner || !Owner->EnabledAndActive()) return false;
  const Humanoid* body = Owner->Controlled.Get();
  return body && body->IsInitialized() && body->Self()->Active() && Owner->IsAlive() &&
         (!HideLocalPlayer || Owner->IsBot());
}

void PVPNameplateUI::OnLateFrame() {
  if (!_bodyCanvas) Attach();
  if (!Label) return;
  const bool shown = IsShown();
  Label->Self()->SetActive(shown);
  if (!shown) return;
  Label->SetText(Owner->DisplayName());
  if (const engine::Camera* camera = engine::Camera::Main()) {
    const float distance = (camera->Self()->Position() - Self()->Position()).Length();
    Self()->SetLocalScale(Vec3::One * engine::Clamp(distance / FullSizeDistance, SizeLimits.x, SizeLimits.y));
  }
}

void PVPNameplateUI::OnDisable() {
  if (Label) Label->Self()->SetActive(false);
}

void PVPNameplateUI::Describe(Type<PVPNameplateUI>& type) {
  type.Field("Owner", &PVPNameplateUI::Owner);
  type.Field("Label", &PVPNameplateUI::Label);
  type.Field("HideLocalPlayer", &PVPNameplateUI::HideLocalPlayer);
  type.Field("FullSizeDistance", &PVPNameplateUI::FullSizeDistance);
  type.Field("SizeLimits", &PVPNameplateUI::SizeLimits);
}
