/*
 * Ranks the fighters and writes them into a panel of reused rows. Each frame the board compares
 * the fighter list and the stats version with those it last ranked, and sorts anew when either
 * differs. It then decides whether the panel is to be seen, and rebuilds the rows on appearing or
 * after a new ranking. A row keeps no data of its own: the board passes it everything through
 * SetPlayer.
 */
#include "teammatch/ui/PVPMatchStatsUI.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchRoster.h"

// --- a row ---
void PVPMatchStatsRowUI::SetPlayer(std::string_view displayName, Texture* avatar, const MatchDeaths::MatchStats& stats,
                                   Color teamColor, bool isPlayer) {
  Avatar->Texture = avatar;
  // Without a picture the tile stays as a faint bluish square in place of a solid white one.
  Avatar->Color = avatar ? Color::White : Color{0.86f, 0.93f, 1, 0.12f};
  // Rich text is off, so that tags within a name are shown as they were typed.
  Name->Rich = false;
  Name->SetText(displayName);
  Kills->SetNumber(stats.Kills);
  Deaths->SetNumber(stats.Deaths);
  TeamStripe->Color = {teamColor.r, teamColor.g, teamColor.b, 0.68f};
  Background->SetAlpha(isPlayer ? 0.15f : 0.065f);
  if (PlayerMark) PlayerMark->SetActive(isPlayer);
}

void PVPMatchStatsRowUI::Describe(Type<PVPMatchStatsRowUI>& type) {
  type.Field("Avatar", &PVPMatchStatsRowUI::Avatar);
  type.Field("Name", &PVPMatchStatsRowUI::Name);
  type.Field("Kills", &PVPMatchStatsRowUI::Kills);
  type.Field("Deaths", &PVPMatchStatsRowUI::Deaths);
  type.Field("Background", &PVPMatchStatsRowUI::Background);
  type.Field("TeamStripe", &PVPMatchStatsRowUI::TeamStripe);
  type.Field("PlayerMark", &PVPMatchStatsRowUI::PlayerMark);
}

// --- the board ---
void PVPMatchStatsUI::OnCreate() {
  // Taken before rows are added: RebuildRows starts from this height each time, so the panel
  // doesn't grow with every rebuild.
  _baseHeight = Panel->Height();
  Panel->Self()->SetActive(false);
}

void PVPMatchStatsUI::OnDisable() { Panel->Self()->SetActive(false); }

void PVPMatchStatsUI::OnFrame() {
  // The cast gives null where the scene's level is no PVP match; the panel then stays away and the
  // next frame tries again.
  if (!Manager) Manager = dynamic_cast<PVPmanager*>(LevelManager::Current.Get());
  if (!Manager) return Panel->Self()->SetActive(false);
  const bool changed = _rankedRoster != Manager->Fighters() || _rankedVersion != Manager->Deaths->MatchStatsVersion();
  // This happens even while the panel is hidden, which uses up the change. That is why appearing
  // must rebuild the rows as well.
  if (changed) Rank();
  float remaining = 0;
  const bool waits = Manager->Deaths->TryGetPlayerRespawnTime(remaining);
  if (AtTheEnd ? Manager->State() != LevelManager::States::End : !waits) return Panel->Self()->SetActive(false);

  const bool appears = !Panel->Self()->ActiveSelf();
  if (appears || changed) RebuildRows();
  const int seconds = int(std::ceil(remaining));
  if (Timer && (appears || seconds != _shownSeconds)) Timer->SetText(format("RESPAWN IN {0}", _shownSeconds = seconds));

  constexpr float margin = 12;
  const float room = engine::RectTransform::Of(Self())->Height() * Panel->AnchorMin().y - margin;
  // Shrinks but never enlarges: with a height of 720 and an anchor at 0.5 there is room for 348,
  // so a panel of 400 gets the scale 0.87.
  const float scale = engine::Clamp01(room / Panel->Height());
  Panel->Self()->SetLocalScale({scale, scale, 1});
  Panel->Self()->SetActive(true);
}

void PVPMatchStatsUI::Rank() {
  _rankedRoster = Manager->Fighters();
  _rankedVersion = Manager->Deaths->MatchStatsVersion();
  _fighters.clear();
  // Empty entries and repeated fighters are left out, so each gets one row.
  for (const Ref<PVPPlayerController>& member : *_rankedRoster)
    if (member && std::find(_fighters.begin(), _fighters.end(), member) == _fighters.end()) _fighters.push_back(member);
  const int playerTeam = Manager->GetCharacterTeam(Manager->ScenePlayer.Get());
  std::stable_sort(_fighters.begin(), _fighters.end(), [&](const auto& left, const auto& right) {
    return ComparePlayers(left.Get(), right.Get(), playerTeam) < 0;
  });
  if (!Standing) return;
  const MatchDeaths::MatchStats own = Manager->Deaths->GetMatchStats(Manager->ScenePlayer.Get());
  // Finds the first fighter with the same stats as the player. If those at index 1 and 2 are
  // equal, both read PLACE 2.
  const auto place = std::ranges::find_if(
      _fighters, [&](const auto& fighter) { return Manager->Deaths->GetMatchStats(fighter.Get()) == own; });
  Standing->Self()->SetActive(Manager->Mode == PVPmanager::MatchMode::Deathmatch && place != _fighters.end());
  Standing->SetText(format("PLACE {} OF {}", place - _fighters.begin() + 1, _fighters.size()));
}

void PVPMatchStatsUI::RebuildRows() {
  float rowHeight = 0;
  for (size_t i = 0; i < _fighters.size(); ++i) {
    // Rows are created when first needed and kept; those beyond the current number are hidden
    // below.
    if (i == _rows.size()) _rows.push_back(Object::Instantiate(RowTemplate.Get(), RowsRoot->Self()));
    PVPMatchStatsRowUI& row = *_rows[i];
    engine::RectTransform* area = engine::RectTransform::Of(row.Self());
    rowHeight = area->Height();
    area->SetAnchoredPosition({0, -(rowHeight + RowSpacing) * float(i)});
    const PVPPlayerController* fighter = _fighters[i].Get();
    // A new profile for each fighter, so that one without a bot's profile doesn't inherit the
    // avatar of the row before.
    PvpPlayerProfile profile;
    Manager->Roster->TryGetBotProfile(fighter, profile);
    row.SetPlayer(fighter->DisplayName(), profile.Avatar.Get(), Manager->Deaths->GetMatchStats(fighter),
                  Manager->GetTeamFlagColor(Manager->GetCharacterTeam(fighter), Color::White),
                  Manager->ScenePlayer == fighter);
    row.Self()->SetActive(true);
  }
  for (size_t i = _fighters.size(); i < _rows.size(); ++i) _rows[i]->Self()->SetActive(false);
  const float count = float(_fighters.size());
  // Three rows of 20 with a spacing of 2 add 64. With no fighters nothing is added, as the number
  // of gaps can't fall below 0.
  Panel->SetHeight(_baseHeight + rowHeight * count + RowSpacing * std::max(count - 1, 0.f));
}

// Other teams follow by rising index. Within a team more kills win, then fewer deaths, then the
// name: 5 kills and 2 deaths stand above 5 and 3.
int PVPMatchStatsUI::ComparePlayers(const PVPPlayerController* left, const PVPPlayerController* right, int playerTeam) {
  const int team = left->TeamIndex(), otherTeam = right->TeamIndex();
  if (team != otherTeam) {
    if (team == playerTeam) return -1;
    if (otherTeam == playerTeam) return 1;
    return team - otherTeam;
  }
  auto statsOf = [](const PVPPlayerController* fighter) {
    return fighter->Manager ? fighter->Manager->Deaths->GetMatchStats(fighter) : MatchDeaths::MatchStats();
  };
  const MatchDeaths::MatchStats stats = statsOf(left), others = statsOf(right);
  if (stats.Kills != others.Kills) return others.Kills - stats.Kills;
  if (stats.Deaths != others.Deaths) return stats.Deaths - others.Deaths;
  return left->DisplayName().compare(right->DisplayName());
}

void PVPMatchStatsUI::Describe(Type<PVPMatchStatsUI>& type) {
  type.Field("Manager", &PVPMatchStatsUI::Manager);
  type.Field("Panel", &PVPMatchStatsUI::Panel);
  type.Field("RowsRoot", &PVPMatchStatsUI::RowsRoot);
  type.Field("RowTemplate", &PVPMatchStatsUI::RowTemplate);
  type.Field("Timer", &PVPMatchStatsUI::Timer);
  type.Field("Standing", &PVPMatchStatsUI::Standing);
  type.Field("AtTheEnd", &PVPMatchStatsUI::AtTheEnd);
  type.Field("RowSpacing", &PVPMatchStatsUI::RowSpacing);
}
