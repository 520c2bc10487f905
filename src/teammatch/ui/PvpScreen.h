#pragma once

#include "core/control/RoutineSlot.h"
#include "teammatch/manager/PVPConfig.h"
#include "teammatch/ui/PvpConfigPreset.h"

class PvpPlayerSearchView;
class SceneLoaderController;
namespace engine {
class Button;
class Text;
}  // namespace engine

// Finds a match: it shows the search for a server and for players, one after the other, and opens the match with them.
// They are made up, as many as there are views; but without a network there is no search. Its clock is the real one.
class PvpScreen : public Component {
 public:
  enum class States { None = 0, Find = 1, PlayerFound = 2, Connecting = 3, Offline = 4 };

  Ref<engine::Button> FindButton, CancelFindButton;
  Ref<Object> SearchContentRoot;  // shown from the search to the match
  Ref<Object> MatchStatusRoot, OfflineRoot, PlayersRoot;
  Ref<engine::Text> MatchStatusText;
  Ref<PvpPlayerSearchView> LocalPlayerView;
  std::vector<Ref<PvpPlayerSearchView>> TeammatePlayerViews, EnemyPlayerViews;
  Ref<SceneLoaderController> SceneLoader;
  Ref<PvpConfigPreset> Config;

  void FindGameClick();
  void CancelFindGameClick();

  States State() const { return _state; }
  void SetState(States state);  // and shows what belongs to it

  void LoadConfig() { PVPConfigStorage::Load(); }
  void SaveConfig() { PVPConfigStorage::Save(); }

  static void Describe(Type<PvpScreen>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnConnectionChanged(bool connected);
  void ShowIdle();  // what can be done without a search
  Routine FindIE();
  Routine RevealIE(Ref<PvpPlayerSearchView> view, PvpPlayerProfile& found);

  States _state = States::None;
  RoutineSlot _search;
  PvpPlayerProfileGenerator _profiles;
};
constexpr auto EnumNames(PvpScreen::States) {
  return std::to_array<EnumName>({{"None", 0}, {"Find", 1}, {"PlayerFound", 2}, {"Connecting", 3}, {"Offline", 4}});
}
