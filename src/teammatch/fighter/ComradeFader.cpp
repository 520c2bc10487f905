/*
 * Fades a comrade out while he blocks the view of the player and back in afterwards. Each late
 * frame IsInTheWay picks the goal, _gone moves towards it, and Show writes that share into the
 * property blocks of the collected renderers. NameLooks announces the fully faded look of the same
 * kind of renderers beforehand.
 */
#include "teammatch/fighter/ComradeFader.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/Renderer.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"

static const engine::PropertyId Clipping = "_ClipingWeight";

constexpr float Hysteresis = 1.2f;  // who stands at the limit doesn't flicker
constexpr float Before = 0.5f;      // metres that a comrade must be nearer to the camera than the player

void ComradeFader::OnLateFrame() {
  if (!Comrade) return;  // who may leave the match
  const float wanted = IsInTheWay() ? 1 : 0;
  if (_gone == wanted) return;
  // Collected anew whenever a fade starts from fully visible, so changed clothes and weapons are
  // included. During a fade the list stays, and Show skips renderers that are gone.
  if (_gone == 0) _renderers = FindRenderers();
  // With a FadeTime of 0.25 and steps of 0.05 seconds, the share moves by 0.2 a frame and arrives
  // after five.
  _gone = engine::MoveTowards(_gone, wanted, Clock::GameStep() / FadeTime);
  Show();
}

std::vector<Ref<engine::Renderer>> ComradeFader::FindRenderers() const {
  std::vector<Ref<engine::Renderer>> found;
  for (engine::Renderer* renderer : Comrade->Self()->GetAllInChildren<engine::Renderer>(true))
    if (const Material* look = renderer->SharedMaterial(); look && look->HasProperty(Clipping))
      found.push_back(renderer);
  return found;
}

bool ComradeFader::IsInTheWay() const {
  const engine::Camera* camera = engine::Camera::Main();
  const PlayerCameraController* follower = PlayerCameraController::OfLevel();
  if (!camera || !follower || !follower->Player()->Controlled) return false;
  const HumanoidBody &comrade = *Comrade->Body, &player = *follower->Player()->Controlled->Body;
  const Vec3 eye = camera->Self()->Position(), chest = comrade.SpineMid->Position();
  // Once the fade has begun, the limits widen: 1.8 metres become 2.16, and 0.5 become 0.6.
  const float slack = _gone > 0 ? Hysteresis : 1;
  if (std::min(Distance(eye, chest), Distance(eye, comrade.Head->Position())) < Near * slack) return true;
  const Vec3 way = player.SpineMid->Position() - eye;
  // Projects the comrade's chest onto the line from the eye to the player. With the player 4
  // metres away and a comrade 2 along and 0.3 aside, 2 is below 3.5 and 0.3 below 0.5, so he is in
  // the way.
  const float length = way.Length(), along = Dot(chest - eye, way) / length;
  return along > 0 && along < length - Before && Distance(eye + way * (along / length), chest) < Between * slack;
}

void ComradeFader::Show() const {
  for (const Ref<engine::Renderer>& renderer : _renderers) {
    if (!renderer) continue;
    engine::PropertyBlock look = renderer->Block();
    // Back at zero the entry is removed, so the material's own value counts again.
    if (_gone > 0) look.Set(Clipping, _gone);
    else look.Remove(Clipping);
    renderer->SetBlock(look);
  }
}

void ComradeFader::NameLooks(const Foresee& foresee) const {
  engine::PropertyBlock thin;
  thin.Set(Clipping, 1.f);
  for (const Ref<engine::Renderer>& renderer : FindRenderers()) foresee(*renderer, thin);
}

void ComradeFader::Describe(Type<ComradeFader>& type) {
  // Runs after the camera switcher, so the distances are measured from where the camera ended up
  // in this frame.
  type.LateOrder(engine::Order::CameraSwitcher + 1);
  type.Implements<engine::IChangesLooks>();
  type.Field("Comrade", &ComradeFader::Comrade);
  type.Field("Near", &ComradeFader::Near);
  type.Field("Between", &ComradeFader::Between);
  type.Field("FadeTime", &ComradeFader::FadeTime);
}
