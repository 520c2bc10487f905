/*
 * Scene components decide here whether to raise events, switch objects or count as met, going by
 * the player's level index, his stats level or his finished missions. The level components and the
 * snapshots look once, at creation or start. Condition_IsMissionComplete asks LocationsService
 * anew at each query and passes on its change events while enabled. What derives from
 * LevelIndexMatch shares Matches, and the mission conditions share IsWon, so a rule changed in
 * either changes for all who use it.
 */
#include "missions/sceneconditions/ProgressConditions.h"

#include "core/startup/AppContext.h"
#include "engine/data/Preferences.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "missions/campaign/LocationsService.h"
#include "missions/sceneconditions/FeatureLevels.h"

using engine::Preferences;

// --- levels ----------------------------------------------------------------------------------------------------------

bool LevelIndexMatch::Matches() const {
  const int level = LocationsService::GetGlobalLevelIndex();
  if (!Feature.empty()) return level >= FeatureLevelsSO::LevelOf(Feature);
  // With LevelIndex 5, level 7 matches only when AndNextLevels is set; level 4 matches in neither
  // case.
  return AndNextLevels ? level >= LevelIndex : level == LevelIndex;
}

void LevelIndexMatch::Describe(Type<LevelIndexMatch>& type) {
  using Me = LevelIndexMatch;
  type.Field("LevelIndex", &Me::LevelIndex);
  type.Field("AndNextLevels", &Me::AndNextLevels);
  type.Field("Feature", &Me::Feature);
}

void CallWhenLevelIndex::OnStart() {
  if (Matches()) Event.Raise();
}

void CallWhenLevelIndex::Describe(Type<CallWhenLevelIndex>& type) {
  type.Base<LevelIndexMatch>();
  type.Field("Event", &CallWhenLevelIndex::Event);
}

void CallWhenLevelIndexOnce::OnStart() {
  // Two components with the same Key share one flag, so the first to fire silences the other.
  const std::string key = "CallWhenLevelIndexOnce_" + Key;
  // A start at a level that doesn't match leaves the flag unset, so the event can still come at a
  // later one.
  if (!Matches() || Preferences::GetInt(key) == 1) return;
  Event.Raise();
  Preferences::SetInt(key, 1);
}

void CallWhenLevelIndexOnce::Describe(Type<CallWhenLevelIndexOnce>& type) {
  type.Base<CallWhenLevelIndex>();
  type.Field("Key", &CallWhenLevelIndexOnce::Key);
}

void EnableOnLevelIndex::OnCreate() {
  // Taken once, before the target is switched, so that the object and the event agree whatever the
  // target does as it wakes.
  const bool matches = Matches();
  if (Target) Target->SetActive(matches);
  (matches ? EnableEvent : DeactiveEvent).Raise();
}

void EnableOnLevelIndex::Describe(Type<EnableOnLevelIndex>& type) {
  using Me = EnableOnLevelIndex;
  type.Base<LevelIndexMatch>();
  type.Field("Target", &Me::Target);
  type.Field("EnableEvent", &Me::EnableEvent);
  type.Field("DeactiveEvent", &Me::DeactiveEvent);
}

void EnableLevelRange::OnCreate() {
  // With the defaults 0 and 2, level 2 still raises EnableEvent and level 3 raises DeactiveEvent.
  // If the minimum is above the maximum, no level fits.
  const int level = LocationsService::GetGlobalLevelIndex();
  (level >= MinLevelIndex && level <= MaxLevelIndex ? EnableEvent : DeactiveEvent).Raise();
}

void EnableLevelRange::Describe(Type<EnableLevelRange>& type) {
  using Me = EnableLevelRange;
  type.Field("MinLevelIndex", &Me::MinLevelIndex);
  type.Field("MaxLevelIndex", &Me::MaxLevelIndex);
  type.Field("EnableEvent", &Me::EnableEvent);
  type.Field("DeactiveEvent", &Me::DeactiveEvent);
}

// This goes by the level in the player's stats, not by the level index, and needs
// AppContext::Instance and its user data in place before the object is created. Without a Target
// it can switch off its own object, and it doesn't look again later to switch it back on.
void EnableOnPlayerLevel::OnCreate() {
  (Target ? Target.Get() : Self())->SetActive(AppContext::Instance->UserDataModule->Stats->Level() >= MinLevel);
}

void EnableOnPlayerLevel::Describe(Type<EnableOnPlayerLevel>& type) {
  using Me = EnableOnPlayerLevel;
  type.Field("MinLevel", &Me::MinLevel);
  type.Field("Target", &Me::Target);
}

// --- missions --------------------------------------------------------------------------------------------------------

static bool IsWon(Ref<MissionSO> mission, int levelIndex) {
  // Index 0 is a real level; only a negative one asks for the whole mission.
  return levelIndex < 0 ? LocationsService::IsMissionComplete(mission.Get())
                        : LocationsService::IsMissionLevelComplete(mission.Get(), levelIndex);
}

bool Condition_IsMissionComplete::IsComplete() const { return IsWon(Mission, LevelIndex); }

// Changes that happen while it is disabled raise nothing, so a listener should ask IsComplete
// again after enabling. Each Add here needs its Remove in OnDisable, with the same method.
void Condition_IsMissionComplete::OnEnable() {
  LocationsService::MissionChangedEvent.Add(this, &Condition_IsMissionComplete::OnMissionChanged);
  LocationsService::MissionLevelChangedEvent.Add(this, &Condition_IsMissionComplete::OnLevelChanged);
}

void Condition_IsMissionComplete::OnDisable() {
  LocationsService::MissionChangedEvent.Remove(this, &Condition_IsMissionComplete::OnMissionChanged);
  LocationsService::MissionLevelChangedEvent.Remove(this, &Condition_IsMissionComplete::OnLevelChanged);
}

void Condition_IsMissionComplete::OnMissionChanged(MissionSO* mission) {
  // Raised at every reported change of this mission, even if the answer stays the same, so
  // listeners must ask IsComplete.
  if (mission == Mission.Get()) ConditionEvent.Raise(this);
}

void Condition_IsMissionComplete::OnLevelChanged(MissionSO* mission, int levelIndex) {
  // With LevelIndex -1 a change in any level passes, as it may finish the mission; with 2 only a
  // change in level 2 does.
  if (LevelIndex < 0 || levelIndex == LevelIndex) OnMissionChanged(mission);
}

void Condition_IsMissionComplete::Describe(Type<Condition_IsMissionComplete>& type) {
  using Me = Condition_IsMissionComplete;
  type.Base<SceneCondition>();
  type.Field("Mission", &Me::Mission);
  type.Field("LevelIndex", &Me::LevelIndex);
}

void MissionsSnapshot::OnCreate() {
  // Stored before the events go out, so that a handler asking IsComplete already gets the new
  // answer.
  _isComplete = Holds();
  (_isComplete ? CompleteEvent : UnCompleteEvent).Raise();
  ConditionEvent.Raise(this);
}

void MissionsSnapshot::Describe(Type<MissionsSnapshot>& type) {
  using Me = MissionsSnapshot;
  type.Base<SceneCondition>();
  type.Field("CompleteEvent", &Me::CompleteEvent);
  type.Field("UnCompleteEvent", &Me::UnCompleteEvent);
}

bool EnableIsMissionComplete::Holds() const { return IsWon(Mission, LevelIndex); }

void EnableIsMissionComplete::Describe(Type<EnableIsMissionComplete>& type) {
  using Me = EnableIsMissionComplete;
  type.Base<MissionsSnapshot>();
  type.Field("Mission", &Me::Mission);
  type.Field("LevelIndex", &Me::LevelIndex);
}

bool EnableIsMissionsComplete::Holds() const {
  // The -1 asks for each mission as a whole; the search stops at the first that isn't won.
  return std::ranges::all_of(Missions, [](Ref<MissionSO> mission) { return IsWon(mission, -1); });
}

void EnableIsMissionsComplete::Describe(Type<EnableIsMissionsComplete>& type) {
  type.Base<MissionsSnapshot>();
  type.Field("Missions", &EnableIsMissionsComplete::Missions);
}
