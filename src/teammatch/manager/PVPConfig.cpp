/*
 * Keeps one set of match settings in memory and carries it to and from the preferences as JSON.
 * Load must come first: before it, Config gives null and Save does nothing.
 */
#include "teammatch/manager/PVPConfig.h"

#include "engine/data/Preferences.h"
#include "engine/data/Records.h"

using engine::Preferences;

// Config points into this value, so Forget leaves such pointers dangling.
static std::optional<PVPConfig> held;

PVPConfig* PVPConfigStorage::Config() { return held ? &*held : nullptr; }
void PVPConfigStorage::Forget() { held.reset(); }

void PVPConfigStorage::Load() {
  // Defaults come first, so each early return below still leaves usable settings.
  held.emplace();
  if (!Preferences::Has(Key)) return;
  PVPConfig stored;
  try {
    engine::FromJson(Preferences::GetText(Key), stored);
  } catch (const std::exception& error) {
    return Log::Warning(format("{} is damaged, and the match's settings start anew: {}", Key, error.what()));
  }
  // Only these two are taken over, so a roster in the text is ignored. A TeamSize of 250 becomes
  // 100, and 0 becomes 1.
  held->ThrowGrenades = stored.ThrowGrenades;
  held->TeamSize = engine::Clamp(stored.TeamSize, 1, PVPConfig::LargestTeam);
}

void PVPConfigStorage::Save() {
  if (!held) return;
  // A copy, so that the settings in memory keep their roster.
  PVPConfig stored = *held;
  stored.Teammates.clear();
  stored.Enemies.clear();
  Preferences::SetText(Key, engine::ToJson(stored));
  Preferences::Flush();
}

void PvpPlayerProfile::Describe(Type<PvpPlayerProfile>& type) { type.Field("Nickname", &PvpPlayerProfile::Nickname); }

void PVPConfig::Describe(Type<PVPConfig>& type) {
  type.Field("ThrowGrenades", &PVPConfig::ThrowGrenades);
  type.Field("TeamSize", &PVPConfig::TeamSize);
  type.Field("Teammates", &PVPConfig::Teammates);
  type.Field("Enemies", &PVPConfig::Enemies);
}
