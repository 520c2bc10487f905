#pragma once

#include "Common.h"

// The names of the signals with which a humanoid's animations drive reloading and throwing.
class HumanoidWeaponEventsSO : public DataAsset {
 public:
  std::string Tag = "weapon";  // signals with another one don't count
  std::string ReloadStart_Event = "reload_start";
  std::string ReloadDump_Event = "reload_dump";        // the old magazine is pulled out
  std::string ReloadTake_Event = "reload_take";        // a new one is taken
  std::string ReloadPut_Event = "reload_put";          // and put in
  std::string ShutterReload_Event = "reload_shutter";  // the bolt is worked
  std::string ReloadEnd_Event = "reload_end";
  std::string Throw_Event = "throw";  // what is thrown leaves the hand

  static void Describe(Type<HumanoidWeaponEventsSO>& type) {
    type.Field("Tag", &HumanoidWeaponEventsSO::Tag);
    type.Field("ReloadStart_Event", &HumanoidWeaponEventsSO::ReloadStart_Event);
    type.Field("ReloadDump_Event", &HumanoidWeaponEventsSO::ReloadDump_Event);
    type.Field("ReloadTake_Event", &HumanoidWeaponEventsSO::ReloadTake_Event);
    type.Field("ReloadPut_Event", &HumanoidWeaponEventsSO::ReloadPut_Event);
    type.Field("ShutterReload_Event", &HumanoidWeaponEventsSO::ShutterReload_Event);
    type.Field("ReloadEnd_Event", &HumanoidWeaponEventsSO::ReloadEnd_Event);
    type.Field("Throw_Event", &HumanoidWeaponEventsSO::Throw_Event);
  }
};
