#include "teammatch/ui/PVPNameplateUI.h"

#include "characters/feedback/HumanoidOverheadViews.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Text.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/PVPmanager.h"

constexpr Vec2 NameSize{0.15f, 0.04f};  // as a share of the distance
constexpr float NameHeight = 0.03f;     // of its middle above its foot, as such a share
constexpr Vec2 BodySize{0.8f, 2};       // metres
constexpr float BarDepth = 0.3f;        // metres from a name to the health bar's lower edge
constexpr float EdgeMargin = 12;        // canvas units that a name keeps from the picture's edge
constexpr float FadeTime = 0.15f;       // seconds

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

bool PVPNameplateUI::IsFriend() const {
  return Owner->Manager && !Owner->Manager->AreEnemies(Owner->Manager->ScenePlayer.Get(), Owner.Get());
}

bool PVPNameplateUI::IsShown() const {
  if (!_bodyCanvas || !Owner || !Owner->EnabledAndActive()) return false;
  if (Owner->Manager && Owner->Manager->State() == LevelManager::States::End) return false;
  const Humanoid* body = Owner->Controlled.Get();
  return body && body->IsInitialized() && body->Self()->Active() && Owner->IsAlive() &&
         (!HideLocalPlayer || Owner->IsBot());
}

// Names are as large near as far, so what counts is how far apart they are in the picture. One that would lie over
// somebody whom the player may want to hit makes room for him, and so does a friend's health bar.
bool PVPNameplateUI::IsInTheWay(const engine::Camera& camera) const {
  if (!Owner->Manager) return false;
  const PVPmanager& match = *Owner->Manager;
  const Vec3 place = _bodyCanvas->Self()->Position() + Self()->LocalPosition();  // whatever size it has now
  const Vec3 foot = camera.Self()->ToLocal(place);
  const float depth = IsFriend() ? BarDepth / foot.z : 0;
  const Vec2 name{foot.x / foot.z, foot.y / foot.z + NameHeight};
  const Vec3 above = place - Owner->Controlled->Body->Head->Position();  // where all names float
  for (const Ref<PVPPlayerController>& member : *match.Fighters()) {
    const PVPPlayerController* other = member.Get();
    if (!other || other == Owner || !other->IsBot() || !other->IsOperational()) continue;
    const Vec3 head = other->Controlled->Body->Head->Position(), there = camera.Self()->ToLocal(head);
    const Vec2 middle{there.x / there.z, (there.y + 0.2f - BodySize.y / 2) / there.z};
    if (there.z > 0 && match.AreEnemies(match.ScenePlayer.Get(), other) &&
        std::abs(name.x - middle.x) < (NameSize.x + BodySize.x / there.z) / 2 &&
        std::abs(name.y - depth / 2 - middle.y) < (NameSize.y + depth + BodySize.y / there.z) / 2)
      return true;
    const Vec3 nearer = camera.Self()->ToLocal(head + above);
    if (nearer.z > 0 && nearer.z < foot.z && std::abs(nearer.x / nearer.z - foot.x / foot.z) < NameSize.x &&
        std::abs(nearer.y / nearer.z - foot.y / foot.z) < NameSize.y)
      return true;
  }
  return false;
}

// A name is wider than its owner: near the picture's edge it slides inwards, and it goes when he himself is out of it.
bool PVPNameplateUI::KeepInPicture(const engine::Camera& camera) {
  const Vec3 foot = camera.Self()->ToLocal(Self()->Position());
  const Int2 picture = camera.PixelSize();
  const float edge = foot.z * std::tan(camera.Fov / 2 * engine::DegToRad) * float(picture.x) / float(picture.y);
  if (std::abs(foot.x) >= edge) return false;
  const float unit = Label->Self()->WorldScale().x;
  if (unit <= 0) return true;  // all signs over him are gone for now
  const float room = std::max(edge - (Label->PreferredWidth() / 2 + EdgeMargin) * unit, 0.f);
  engine::RectTransform* area = Label->Area();
  area->SetAnchoredPosition({(engine::Clamp(foot.x, -room, room) - foot.x) / unit, area->AnchoredPosition().y});
  return true;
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
    const bool seen = KeepInPicture(*camera) && !IsInTheWay(*camera);
    Label->SetAlpha(engine::MoveTowards(Label->Color.a, seen, Clock::RealStep() / FadeTime));
    if (IsFriend()) _bodyCanvas->Size = Label->Color.a;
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
