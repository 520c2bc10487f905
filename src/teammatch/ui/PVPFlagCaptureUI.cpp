#include "teammatch/ui/PVPFlagCaptureUI.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/FlagTally.h"
#include "teammatch/manager/PVPmanager.h"

// It tells him what to do, too: the flag goes up the faster the more there are, and falls once they have all left it.
static std::string_view MeaningOf(const PVPmanager::FlagCaptureState& state, const PVPmanager& match, bool wasUp,
                                  bool isOurs) {
  if (state.IsCaptured) return "THE FLAG IS UP";
  if (state.IsContested) return "FIGHT FOR THE FLAG";
  const PVPPlayerController* player = match.ScenePlayer.Get();
  if (state.CapturingTeamIndex < 0) {
    const bool falls = state.Progress > 0;
    const bool isAlone = std::ranges::none_of(*match.Fighters(), [&](const Ref<PVPPlayerController>& fighter) {
      return fighter && fighter->IsOperational() && match.IsAtFlag(fighter->TacticalPosition());
    });
    if (isAlone && !(falls && wasUp)) return falls ? "LEFT ALONE, IT FALLS" : "NOBODY AT THE FLAG";
    if (!falls) return "FIGHT FOR THE FLAG";  // whoever has come to raise it
    const bool isThere = player && player->IsOperational() && match.IsAtFlag(player->TacticalPosition());
    if (!isThere) return "IT IS COMING DOWN";
    if (!isOurs) return "LOWERING THEIR FLAG";
    return wasUp ? "WON! RAISE IT AGAIN" : "STAY, RAISE IT AGAIN";
  }
  if (state.CapturingTeamIndex != match.GetCharacterTeam(player)) return "ENEMY RAISING FLAG";
  if (!match.RaisesFlag(player)) return "HELP RAISE IT FASTER";
  const bool hasHelp = std::ranges::any_of(*match.Fighters(), [&](const Ref<PVPPlayerController>& other) {
    return other != player && match.RaisesFlag(other.Get());
  });
  return hasHelp ? "FASTER TOGETHER" : "STAY, OR IT FALLS";
}

void PVPFlagCaptureUI::OnCreate() {
  if (!_manager) _manager = Self()->GetInParents<PVPmanager>(true);
  _group = Get<engine::CanvasGroup>();
  _group->Alpha = 0;
}

void PVPFlagCaptureUI::OnStart() { _tally = Scenes::FindFirst<FlagTally>(); }

void PVPFlagCaptureUI::OnDisable() { _group->Alpha = 0; }

void PVPFlagCaptureUI::OnLateFrame() {
  PVPmanager::FlagCaptureState state;
  const bool shown = _manager && _manager->TryGetFlagCaptureState(state);
  _group->Alpha = shown ? 1 : 0;
  if (!shown) return;

  if (state.CapturingTeamIndex >= 0) _fillFromRight = state.CapturingTeamIndex == 1;
  if (_fillFromRight) _fill->Area()->SetAnchors({1 - state.Progress, 0}, {1, 1});
  else _fill->Area()->SetAnchors({0, 0}, {state.Progress, 1});

  Color fill = state.Color;
  fill.a = 1;
  if (state.IsEnemyCapturing) {
    const double turn = Clock::Game() * 2 * double(engine::Pi) / double(std::max(_pulsePeriod, 0.1f));
    fill.a = engine::Lerp(_pulseMinimumAlpha, 1, 0.5f + 0.5f * float(std::cos(turn)));
  }
  _fill->Color = fill;
  const bool wasUp = _tally && _tally->IsComingDown();
  // It stays up only for who has won: by the last flag, or because he leads at the end.
  const bool isTimeUp = state.IsCaptured && _tally && std::max(_tally->Ours(), _tally->Theirs()) < _tally->Needed;
  const bool isOurs = _manager->GetCharacterTeam(_manager->ScenePlayer.Get()) == int(_fillFromRight);
  _meaning->SetText(isTimeUp ? "TIME IS UP" : MeaningOf(state, *_manager, wasUp, isOurs));
  // A flag that falls is white: what that means to him, the colour of the side that gains by it tells. Nobody does once
  // it was up.
  const bool falls = state.CapturingTeamIndex < 0 && state.Progress > 0 && !wasUp;
  const Color side = falls ? _manager->GetTeamFlagColor(_fillFromRight ? 0 : 1, state.Color) : state.Color;
  _meaning->Color = engine::Lerp(Color::White, side, 0.5f);  // light enough to read
  _track->Color = {state.Color.r, state.Color.g, state.Color.b, _track->Color.a};
}

void PVPFlagCaptureUI::Describe(Type<PVPFlagCaptureUI>& type) {
  type.Field("_manager", &PVPFlagCaptureUI::_manager);
  type.Field("_track", &PVPFlagCaptureUI::_track);
  type.Field("_fill", &PVPFlagCaptureUI::_fill);
  type.Field("_meaning", &PVPFlagCaptureUI::_meaning);
  type.Field("_pulsePeriod", &PVPFlagCaptureUI::_pulsePeriod);
  type.Field("_pulseMinimumAlpha", &PVPFlagCaptureUI::_pulseMinimumAlpha);
}
