/*
 * Turns the presence of fighters in a trigger box into capture progress, and shows it by the
 * flag's height, cloth and colour. The trigger callbacks collect colliders, CountOccupants reduces
 * them to bodies at intervals, and OnFrame decides from these whether the flag rises, stands
 * contested or sinks. RaiseFlag and LowerFlag then change the points and the capturing team, from
 * which the looks are derived. Outside a running TeamDeathmatch, OnFrame leaves all of it as it
 * is.
 */
#include "teammatch/manager/PVPFlagCaptureZone.h"

#include "characters/humanoid/Humanoid.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/render/resources/Material.h"
#include "teammatch/fighter/PVPPlayerController.h"

using engine::PropertyBlock;
using engine::PropertyId;
using engine::Renderer;

// The floor of 1 prevents a division by zero. 5 points of 20 give 0.25.
float PVPFlagCaptureZone::CaptureProgress() const {
  return engine::Clamp01(CapturePoints / std::max(PointsToCapture, 1.f));
}

// --- who is there ---
void PVPFlagCaptureZone::OnCreate() {
  if (auto* box = Get<engine::BoxCollider>()) box->Trigger = true;
  if (auto* body = Get<engine::Rigidbody>()) {
    body->Kinematic = true;
    body->Gravity = false;
  }
  // Must be recorded before ResetCapture, which places the flag relative to it.
  if (Flag) _loweredFlagPosition = Flag->LocalPosition();
  ResetCapture();
}

void PVPFlagCaptureZone::OnStart() {
  if (!Manager) Manager = Scenes::FindFirst<PVPmanager>();
}

void PVPFlagCaptureZone::OnDisable() {
  // Nothing is lost by clearing: OnTriggerStay adds those still inside once the zone is enabled
  // again.
  _occupants.clear();
  _occupantBodies.clear();
  _nextCheck = 0;
}

void PVPFlagCaptureZone::OnTriggerEnter(engine::Collider* other) { OnTriggerStay(other); }

// Also serves OnTriggerEnter, and takes in a collider whose entry was missed. Setting _nextCheck
// to 0 makes the next running frame count at once instead of waiting for the interval.
void PVPFlagCaptureZone::OnTriggerStay(engine::Collider* other) {
  if (!EnabledAndActive() || std::find(_occupants.begin(), _occupants.end(), other) != _occupants.end()) return;
  _occupants.push_back(other);
  _nextCheck = 0;
}

void PVPFlagCaptureZone::OnTriggerExit(engine::Collider* other) {
  if (std::erase(_occupants, other)) _nextCheck = 0;
}

// Drops colliders that were destroyed or disabled inside the zone, without relying on an exit
// call. A body with several colliders is counted once, or it would raise the flag faster than
// others.
void PVPFlagCaptureZone::CountOccupants() {
  _nextCheck = Clock::Game() + std::max(CheckInterval, 0.02f);
  std::erase_if(_occupants, [](const auto& collider) { return !collider || !collider->EnabledAndActive(); });
  _occupantBodies.clear();
  for (const Ref<engine::Collider>& collider : _occupants)
    if (Humanoid* body = collider->Self()->GetInParents<Humanoid>(true);
        body && std::find(_occupantBodies.begin(), _occupantBodies.end(), body) == _occupantBodies.end())
      _occupantBodies.push_back(body);
}

// Uses the bodies of the last count, so it can lag behind by up to the check interval.
bool PVPFlagCaptureZone::IsRaisedBy(const PVPPlayerController* fighter) const {
  return IsCapturing() && Manager && Manager->GetCharacterTeam(fighter) == CapturingTeamIndex &&
         fighter->IsOperational() &&
         std::find(_occupantBodies.begin(), _occupantBodies.end(), fighter->Controlled) != _occupantBodies.end();
}

// Works in the zone's own space, so a turned zone is handled too, and ignores height. With a width
// of 6 around a centre of 0, a local x of 3 is inside and 3.1 is not.
bool PVPFlagCaptureZone::Holds(Vec3 place) const {
  const auto* ground = Self()->Active() ? Get<engine::BoxCollider>() : nullptr;
  if (!ground) return false;
  const Vec3 away = Self()->ToLocal(place) - ground->Center;
  return std::abs(away.x) <= ground->Size.x / 2 && std::abs(away.z) <= ground->Size.z / 2;
}

// --- raising and lowering ---
void PVPFlagCaptureZone::OnFrame() {
  if (!Manager || !Manager->EnabledAndActive() || !Manager->IsInitialized() ||
      Manager->Mode != PVPmanager::MatchMode::TeamDeathmatch || Manager->State() != LevelManager::States::Run)
    return;
  if (Clock::Game() >= _nextCheck) CountOccupants();

  // The first eligible fighter's team becomes the one counted, and anyone from another team makes
  // the zone contested.
  int team = -1, count = 0;
  bool contested = false, raisingPresent = false;
  for (const Ref<PVPPlayerController>& member : *Manager->Fighters()) {
    const PVPPlayerController* fighter = member.Get();
    if (!fighter || !fighter->Controlled ||
        std::find(_occupantBodies.begin(), _occupantBodies.end(), fighter->Controlled) == _occupantBodies.end() ||
        !fighter->IsOperational())
      continue;
    const int own = Manager->GetCharacterTeam(fighter);
    if (own < 0) continue;
    // Kept apart from team, because the first fighter found may belong to the other side.
    raisingPresent |= own == CapturingTeamIndex;
    if (team < 0) team = own;
    if (own == team) ++count;
    else contested = true;
  }

  const bool isBeingRaised = CapturingTeamIndex >= 0;
  // A flag being raised sinks as soon as its team has nobody left here, even if opponents are
  // present. Once sinking, it must reach 0 before any team can begin: if team 0 leaves at 12
  // points, team 1 waits for those to run out, and so does team 0 if it returns.
  if (isBeingRaised ? !raisingPresent : CapturePoints > 0) {
    LowerFlag();
  } else if (contested) {
    // The points stay as they are, while the cloth may still finish its change.
    SetState(FlagState::Contested);
    UpdateCloth();
  } else if (team >= 0 && (AllowedTeamIndex == -1 || AllowedTeamIndex == team)) {
    // If a team was raising already, it is this same team: it is present, and nobody contests it.
    // Progress therefore does not pass from one team to another.
    RaiseFlag(team, count);
  } else {
    LowerFlag();
  }
}

void PVPFlagCaptureZone::RaiseFlag(int team, int participantCount) {
  CapturingTeamIndex = team;  // the state takes its colour
  const float top = std::max(PointsToCapture, 1.f);
  // Each participant adds to the speed: three of them at 2 points per second add 6 per second, up
  // to the top.
  CapturePoints = engine::MoveTowards(CapturePoints, top,
                                      Clock::GameStep() * std::max(PointsPerSecond, 0.01f) * float(participantCount));
  SetState(FlagState::Raising);
  UpdateFlag();
  // IsCaptured lets the event go out once per capture. LowerFlag clears it, so a flag that is
  // raised anew can report again.
  if (IsCaptured || CapturePoints < top) return;
  const int playerTeam = Manager->GetCharacterTeam(Manager->ScenePlayer.Get());
  // Without a team for the player, neither event fits, and IsCaptured stays false.
  if (playerTeam < 0) return;
  IsCaptured = true;
  (team == playerTeam ? CapturedByPlayerTeam : CapturedByEnemyTeam).Raise();
}

void PVPFlagCaptureZone::LowerFlag() {
  CapturingTeamIndex = -1;
  IsCaptured = false;
  SetState(FlagState::LoweredOrLowering);
  if (CapturePoints <= 0) return;
  // FlagLowerDuration is the time from the very top, so a half-raised flag takes half of it. Zero
  // or less drops the flag at once.
  CapturePoints = FlagLowerDuration <= 0
                      ? 0
                      : engine::MoveTowards(CapturePoints, 0.f,
                                            Clock::GameStep() * std::max(PointsToCapture, 1.f) / FlagLowerDuration);
  UpdateFlag();
}

void PVPFlagCaptureZone::ResetCapture() {
  CapturePoints = 0;
  IsCaptured = false;
  CapturingTeamIndex = -1;
  _nextCheck = 0;
  // Set directly, and followed by ShowCloth and ApplyIndicatorColor, because SetState and
  // UpdateCloth skip their work when nothing changed. The first showing would then be left out.
  _state = FlagState::LoweredOrLowering;
  _flagLayWeight = 1;
  UpdateFlag();
  ShowCloth();
  ApplyIndicatorColor();
}

void PVPFlagCaptureZone::SetState(FlagState state) {
  if (std::exchange(_state, state) != state) ApplyIndicatorColor();
}

// --- how it looks ---
void PVPFlagCaptureZone::UpdateFlag() {
  if (Flag) Flag->SetLocalPosition(_loweredFlagPosition + Vec3::Up * FlagRaiseHeight * CaptureProgress());
  UpdateCloth();
}

void PVPFlagCaptureZone::UpdateCloth() {
  // Weight 1 belongs to a flag that is down or sinking, 0 to one that is raised or contested.
  const float target = CapturePoints <= 0 || _state == FlagState::LoweredOrLowering ? 1 : 0;
  // Moves over FlagMorphDuration seconds for a full change, but jumps to the target when there are
  // no points or no duration.
  const float weight = CapturePoints > 0 && FlagMorphDuration > 0
                           ? engine::MoveTowards(_flagLayWeight, target, Clock::GameStep() / FlagMorphDuration)
                           : target;
  if (std::exchange(_flagLayWeight, weight) != weight) ShowCloth();
}

void PVPFlagCaptureZone::ShowCloth() {
  static const PropertyId WaveAmount = "_WaveAmount";
  static PropertyBlock block;  // keeps its memory: the cloth changes in every frame in which the flag moves
  if (!FlagMesh) return;
  FlagMesh->SetShape(FlagMesh->ShapeCount() > 1 ? 1 : 0, _flagLayWeight * 100);
  // Slot -1 is the block of the whole renderer. Slots with a block of their own need the value as
  // well; the others are left without one.
  for (int slot = -1; slot < int(FlagMesh->Materials.size()); ++slot) {
    // Starts from the present block, so that other values in it, such as the colour from Paint,
    // are kept.
    block = FlagMesh->Block(slot);
    if (slot >= 0 && block.Empty()) continue;
    block.Set(WaveAmount, 1 - _flagLayWeight);
    FlagMesh->SetBlock(block, slot);
  }
}

// The colour of each of its materials, whose transparency stays.
static void Paint(Renderer& renderer, Color color) {
  static const PropertyId BaseColor = "_BaseColor", PlainColor = "_Color";
  static PropertyBlock block;
  // A single material without a block of its own is painted through the whole renderer's block,
  // which leaves its slot empty. Otherwise each slot gets its own colour.
  const bool whole = renderer.Materials.size() == 1 && renderer.Block(0).Empty();
  for (int slot = 0; slot < int(renderer.Materials.size()); ++slot) {
    const Material* material = renderer.SharedMaterial(slot);
    if (!material) continue;
    // Prefers _BaseColor and falls back to _Color. A material with neither is left alone.
    const PropertyId property = material->HasProperty(BaseColor) ? BaseColor : PlainColor;
    if (!material->HasProperty(property)) continue;
    block = renderer.Block(whole ? -1 : slot);
    // The transparency comes from the block or, where that has no such colour, from the material.
    block.Set(property, color.WithAlpha(block.GetColor(property, material->GetColor(property)).a));
    renderer.SetBlock(block, whole ? -1 : slot);
  }
}

// Starts from neutral, which remains for a lowered or sinking flag and for a raised one without a
// Manager. The flag's mesh is painted first and skipped among the objects, so that listing it
// there does not paint it twice.
void PVPFlagCaptureZone::ApplyIndicatorColor() {
  IndicatorColor = NeutralColor;
  if (_state == FlagState::Contested) IndicatorColor = ContestedColor;
  else if (_state == FlagState::Raising && Manager)
    IndicatorColor = Manager->GetTeamFlagColor(CapturingTeamIndex, NeutralColor);
  if (FlagMesh) Paint(*FlagMesh, IndicatorColor);
  for (const Ref<Object>& object : IndicatorObjects)
    if (Renderer* renderer = object ? object->Get<Renderer>() : nullptr; renderer && renderer != FlagMesh.Get())
      Paint(*renderer, IndicatorColor);
}

// Registers the settings only. The points, the state and the capturing team are left out, and
// ResetCapture sets them when the zone is created.
void PVPFlagCaptureZone::Describe(Type<PVPFlagCaptureZone>& type) {
  type.Field("Manager", &PVPFlagCaptureZone::Manager);
  type.Field("AllowedTeamIndex", &PVPFlagCaptureZone::AllowedTeamIndex);
  type.Field("CheckInterval", &PVPFlagCaptureZone::CheckInterval);
  type.Field("PointsToCapture", &PVPFlagCaptureZone::PointsToCapture);
  type.Field("PointsPerSecond", &PVPFlagCaptureZone::PointsPerSecond);
  type.Field("FlagLowerDuration", &PVPFlagCaptureZone::FlagLowerDuration);
  type.Field("CapturedByPlayerTeam", &PVPFlagCaptureZone::CapturedByPlayerTeam);
  type.Field("CapturedByEnemyTeam", &PVPFlagCaptureZone::CapturedByEnemyTeam);
  type.Field("Flag", &PVPFlagCaptureZone::Flag);
  type.Field("FlagMesh", &PVPFlagCaptureZone::FlagMesh);
  type.Field("FlagMorphDuration", &PVPFlagCaptureZone::FlagMorphDuration);
  type.Field("FlagRaiseHeight", &PVPFlagCaptureZone::FlagRaiseHeight);
  type.Field("IndicatorObjects", &PVPFlagCaptureZone::IndicatorObjects);
  type.Field("NeutralColor", &PVPFlagCaptureZone::NeutralColor);
  type.Field("ContestedColor", &PVPFlagCaptureZone::ContestedColor);
  type.Operation("SetPointsPerSecond", &PVPFlagCaptureZone::SetPointsPerSecond);
  type.Operation("ResetCapture", &PVPFlagCaptureZone::ResetCapture);
}
