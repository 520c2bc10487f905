#pragma once

#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/PVPmanager.h"

namespace engine {
class Image;
class RawImage;
class RectTransform;
class Text;
}  // namespace engine

// A fighter's line on the scoreboard.
class PVPMatchStatsRowUI : public Component {
 public:
  Ref<engine::RawImage> Avatar;
  Ref<engine::Text> Name, Kills, Deaths;
  Ref<engine::Image> Background, TeamStripe;
  Ref<Object> PlayerMark;  // only on the player's

  void SetPlayer(std::string_view displayName, Texture* avatar, const MatchDeaths::MatchStats& stats, Color teamColor,
                 bool isPlayer);

  static void Describe(Type<PVPMatchStatsRowUI>& type);
};

// The scoreboard, with the seconds until the player is back: it is there exactly during that wait; or else, from the
// match's end on.
//
// The panel grows with the number of fighters. It hangs from its anchors, and becomes smaller where the space below
// them is too short.
class PVPMatchStatsUI : public Component {
 public:
  Ref<PVPmanager> Manager;  // none: that of the scene
  Ref<engine::RectTransform> Panel, RowsRoot;
  Ref<PVPMatchStatsRowUI> RowTemplate;
  Ref<engine::Text> Timer;     // may be none
  Ref<engine::Text> Standing;  // may be none: the player's place, which equals share, while there are no teams
  bool AtTheEnd = false;       // it shows how the match ended
  float RowSpacing = 2;

  // Below 0 when the left one stands above: the player's team first, then the better ones.
  static int ComparePlayers(const PVPPlayerController* left, const PVPPlayerController* right, int playerTeam);

  static void Describe(Type<PVPMatchStatsUI>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void Rank();
  void RebuildRows();

  std::vector<Ref<PVPPlayerController>> _fighters;  // the best first
  std::vector<Ref<PVPMatchStatsRowUI>> _rows;
  PVPmanager::FighterList _rankedRoster;
  int _rankedVersion = 0, _shownSeconds = 0;
  float _baseHeight = 0;  // of the panel without rows
};
