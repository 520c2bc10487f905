/*
 * Polls the match manager at a real-time interval and rewrites the label when a team's count
 * differs from the one last shown. The counts kept between refreshes are that memory, so clearing
 * them makes the next refresh of a team match write the text anew.
 */
#include "teammatch/ui/PVPTeamAliveUI.h"

#include "engine/ui/Text.h"
#include "teammatch/manager/PVPmanager.h"

void PVPTeamAliveUI::OnEnable() {
  _counts.clear();
  Refresh();
}

void PVPTeamAliveUI::OnFrame() {
  if (Clock::Real() >= _nextRefresh) Refresh();
}

void PVPTeamAliveUI::Refresh() {
  _nextRefresh = Clock::Real() + double(std::max(RefreshInterval, 0.1f));
  if (!Label) return;
  if (!Manager) Manager = Scenes::FindFirst<PVPmanager>();
  const bool counts = Manager && Manager->IsInitialized() && Manager->Mode == PVPmanager::MatchMode::TeamDeathmatch;
  Label->Self()->SetActive(counts);
  if (!counts) return _counts.clear();

  bool changed = _counts.size() != Manager->Teams.size();
  _counts.resize(Manager->Teams.size());
  for (size_t team = 0; team < _counts.size(); ++team) {
    const int alive = Manager->Teams[team].ParticipantCount > 0 ? Manager->GetAliveTeamMemberCount(int(team)) : -1;
    // The exchange runs for each team even after a change was found, because |= does not
    // short-circuit.
    changed |= std::exchange(_counts[team], alive) != alive;
  }
  if (!changed) return;
  _text.clear();
  // Counts of 3, -1 and 2 give "3 vs 2".
  for (int alive : _counts)
    if (alive >= 0) _text += (_text.empty() ? "" : " vs ") + std::to_string(alive);
  Label->SetText(_text);
}

void PVPTeamAliveUI::Describe(Type<PVPTeamAliveUI>& type) {
  type.Field("Manager", &PVPTeamAliveUI::Manager);
  type.Field("Label", &PVPTeamAliveUI::Label);
  type.Field("RefreshInterval", &PVPTeamAliveUI::RefreshInterval);
}
