/*
 * Draws the flag's state as PVPmanager reports it in each late frame: the bar's length from the
 * progress, its colour and word from who raises it. The group's alpha hides it when there is no
 * state to show; OnDisable does so too, as no late frame follows to do it.
 */
#include "teammatch/ui/PVPFlagCaptureUI.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/PVPmanager.h"

static std::string_view OwnerOf(const PVPmanager::FlagCaptureState& state, const PVPmanager& match) {
  if (state.IsContested) return "CONTESTED";
  if (state.CapturingTeamIndex < 0) return "";
  return state.CapturingTeamIndex == match.GetCharacterTeam(match.ScenePlayer.Get()) ? "YOUR FLAG" : "ENEMY FLAG";
}

void PVPFlagCaptureUI::OnCreate() {
  if (!_manager) _manager = Self()->GetInParents<PVPmanager>(true);
  _group = Get<engine::CanvasGroup>();
  _group->Alpha = 0;
}

void PVPFlagCaptureUI::OnDisable() { _group->Alpha = 0; }

void PVPFlagCaptureUI::OnLateFrame() {
  PVPmanager::FlagCaptureState state;
  const bool shown = _manager && _manager->TryGetFlagCaptureState(state);
  _group->Alpha = shown ? 1 : 0;
  if (!shown) return;

  // With nobody raising it the index is negative, and the bar keeps its last side.
  if (state.CapturingTeamIndex >= 0) _fillFromRight = state.CapturingTeamIndex == 1;
  // At a progress of 0.3 from the right, the fill spans 0.7 to 1 of the track.
  if (_fillFromRight) _fill->Area()->SetAnchors({1 - state.Progress, 0}, {1, 1});
  else _fill->Area()->SetAnchors({0, 0}, {state.Progress, 1});

  Color fill = state.Color;
  fill.a = 1;
  if (state.IsEnemyCapturing) {
    // Full at the start of a period, lowest halfway: with 0.8 seconds and 0.35, alpha is down to
    // 0.35 after 0.4 seconds. The floor of 0.1 avoids dividing by zero.
    const double turn = Clock::Game() * 2 * double(engine::Pi) / double(std::max(_pulsePeriod, 0.1f));
    fill.a = engine::Lerp(_pulseMinimumAlpha, 1, 0.5f + 0.5f * float(std::cos(turn)));
  }
  _fill->Color = fill;
  _owner->SetText(OwnerOf(state, *_manager));
  _track->Color = {state.Color.r, state.Color.g, state.Color.b, _track->Color.a};
}

void PVPFlagCaptureUI::Describe(Type<PVPFlagCaptureUI>& type) {
  type.Field("_manager", &PVPFlagCaptureUI::_manager);
  type.Field("_track", &PVPFlagCaptureUI::_track);
  type.Field("_fill", &PVPFlagCaptureUI::_fill);
  type.Field("_owner", &PVPFlagCaptureUI::_owner);
  type.Field("_pulsePeriod", &PVPFlagCaptureUI::_pulsePeriod);
  type.Field("_pulseMinimumAlpha", &PVPFlagCaptureUI::_pulseMinimumAlpha);
}
