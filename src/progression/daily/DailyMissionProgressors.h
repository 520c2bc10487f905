#pragma once

#include "core/damage/DamageData.h"

class DailyMissionRefSO;

// Each of these adds 1 to a counter of the player's daily missions for every notice of its kind, while it is enabled.
class DMProgressor : public Component {
 public:
  std::string ProgressKey;

  static void Describe(Type<DMProgressor>& type) { type.Field("ProgressKey", &DMProgressor::ProgressKey); }

 protected:
  explicit DMProgressor(std::string progressKey) : ProgressKey(std::move(progressKey)) {}
  void Count();
};

// Every death, whatever caused it.
class DMProgressor_Kill : public DMProgressor {
 public:
  DMProgressor_Kill() : DMProgressor("dm_kill") {}
  static void Describe(Type<DMProgressor_Kill>& type) { type.Base<DMProgressor>(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnDead(const DamageData& damage);
};

// The same by a grenade.
class DMProgressor_Grenade : public DMProgressor {
 public:
  DMProgressor_Grenade() : DMProgressor("dm_grenade_kill") {}
  static void Describe(Type<DMProgressor_Grenade>& type) { type.Base<DMProgressor>(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnDead(const DamageData& damage);
};

// The player's shot in a head.
class DMProgressor_Headshot : public DMProgressor {
 public:
  DMProgressor_Headshot() : DMProgressor("dm_headshot") {}
  static void Describe(Type<DMProgressor_Headshot>& type) { type.Base<DMProgressor>(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnHeadshot(const DamageData& damage);
};

// A level that was won.
class DMProgressor_PlayLevel : public DMProgressor {
 public:
  DMProgressor_PlayLevel() : DMProgressor("dm_playlevel") {}
  static void Describe(Type<DMProgressor_PlayLevel>& type) { type.Base<DMProgressor>(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

class DMProgressor_UpgradeItem : public DMProgressor {
 public:
  DMProgressor_UpgradeItem() : DMProgressor("dm_upgrade") {}
  static void Describe(Type<DMProgressor_UpgradeItem>& type) { type.Base<DMProgressor>(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// A video that was watched to its end.
class DMProgressor_WatchAds : public DMProgressor {
 public:
  DMProgressor_WatchAds() : DMProgressor("dm_watch_ads") {}
  static void Describe(Type<DMProgressor_WatchAds>& type) { type.Base<DMProgressor>(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// Lets a scene's events work the counter that one mission follows.
class DailyMissionProgressor : public Component {
 public:
  Ref<DailyMissionRefSO> MissionRef;

  void AddProgress(int value);
  void ResetProgress();
  void RefreshMissions();  // draws new ones

  static void Describe(Type<DailyMissionProgressor>& type);
};
