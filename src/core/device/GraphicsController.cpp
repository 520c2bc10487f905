/*
 * Picks an engine quality level and a frame rate, and stores both as indexes in the engine's
 * preferences. At the start a stored level that has a profile wins; otherwise the graphics
 * device's name, then its memory, decides. Changes of level go through ApplyQuality, which sets
 * the engine's level, stores the index and then takes the frame rate from that level's profile. A
 * quality index means the same place in the engine's levels and in Config->QualityProfiles, so
 * both lists must keep one order.
 */
#include "core/device/GraphicsController.h"

#include "core/time/FrameRate.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/render/Graphics.h"

namespace {

constexpr std::string_view QualityKey = "graphics_quality", FrameRateKey = "target_frame_rate_index";

const std::vector<engine::QualityLevel>& Levels() { return engine::Graphics::Settings().Levels; }

}  // namespace

void GraphicsQualityProfile::Describe(Type<GraphicsQualityProfile>& type) {
  type.Field("TargetFrameRates", &GraphicsQualityProfile::TargetFrameRates);
  type.Field("MinRamMB", &GraphicsQualityProfile::MinRamMB);
  type.Field("TargetGpuNames", &GraphicsQualityProfile::TargetGpuNames);
}

void GraphicsControllerDataSO::Describe(Type<GraphicsControllerDataSO>& type) {
  type.Base<DataAsset>();
  type.Field("QualityProfiles", &GraphicsControllerDataSO::QualityProfiles);
}

void GraphicsController::Describe(Type<GraphicsController>& type) {
  type.Field("Config", &GraphicsController::Config);
  type.Operation("SetLow", &GraphicsController::SetLow);
  type.Operation("SetHigh", &GraphicsController::SetHigh);
  type.Operation("ApplyRecommended", &GraphicsController::ApplyRecommended);
  type.Operation("SetTargetFrameRateIndex", &GraphicsController::SetTargetFrameRateIndex);
}

void GraphicsController::Init() {
  LoadOrRecommended();
  LogState();
}

// With nothing stored, or an index that has no profile now, the recommendation is used.
// ApplyQuality stores that too, so the next start finds it like a choice, and a changed
// recommendation counts only after ClearSavedQuality.
void GraphicsController::LoadOrRecommended() {
  int selected = SelectedQualityIndex();
  ApplyQuality(HasQualityProfile(selected) ? selected : GetRecommendedQualityIndex());
}

void GraphicsController::LogState() const {
  int recommended = GetRecommendedQualityIndex();
  Log::Info(format("<color=yellow>#Graphics:</color> Current={}({}) Recommended={}({}) RAM={} Device={}",
                   CurrentQualityName(), CurrentQualityIndex(), Levels()[size_t(recommended)].Name, recommended,
                   engine::Device::Facts().MemoryMb, engine::Device::Facts().GpuName.value_or("")));
}

int GraphicsController::CurrentQualityIndex() { return engine::Graphics::Level(); }
std::string GraphicsController::CurrentQualityName() { return engine::Graphics::Quality().Name; }
int GraphicsController::SelectedQualityIndex() { return engine::Preferences::GetInt(QualityKey, -1); }
void GraphicsController::SetSelectedQualityIndex(int qualityIndex) {
  engine::Preferences::SetInt(QualityKey, qualityIndex);
}
int GraphicsController::SelectedTargetFrameRateIndex() { return engine::Preferences::GetInt(FrameRateKey, 0); }
// Drops only the stored level: the level in use and the frame rate index stay.
void GraphicsController::ClearSavedQuality() { engine::Preferences::Delete(QualityKey); }
void GraphicsController::SetHigh() { ApplyQuality(int(Levels().size()) - 1); }

// Both lists must reach the index: with three engine levels and two profiles, only 0 and 1 pass.
// Config may be null, so its profiles are read only after this check.
bool GraphicsController::HasQualityProfile(int qualityIndex) const {
  return Config && qualityIndex >= 0 && qualityIndex < int(std::min(Levels().size(), Config->QualityProfiles.size()));
}

bool GraphicsController::HasTargetFrameRate(int qualityIndex, int targetFrameRateIndex) const {
  return HasQualityProfile(qualityIndex) && targetFrameRateIndex >= 0 &&
         targetFrameRateIndex < int(Config->QualityProfiles[size_t(qualityIndex)].TargetFrameRates.size());
}

int GraphicsController::GetRecommendedQualityIndex() const {
  std::string gpu = engine::ToLower(engine::Device::Facts().GpuName.value_or(""));
  int best = 0, bestMemory = -1;
  // A name match beats memory, and the lowest matching level wins. Blank names are skipped because
  // an empty text is found in any device name.
  for (int i = 0; HasQualityProfile(i); ++i)
    for (const std::string& name : Config->QualityProfiles[size_t(i)].TargetGpuNames)
      if (name.find_first_not_of(" \t") != name.npos && gpu.find(engine::ToLower(name)) != gpu.npos) return i;
  // Takes the highest memory minimum that the device meets, in whatever order the profiles stand;
  // equal minimums keep the lower index. With minimums of 0 and 4000, a device with 3000 MB gets
  // level 0 and one with 6000 MB gets level 1.
  for (int i = 0; HasQualityProfile(i); ++i) {
    int wanted = Config->QualityProfiles[size_t(i)].MinRamMB;
    if (wanted <= bestMemory || engine::Device::Facts().MemoryMb < wanted) continue;
    best = i;
    bestMemory = wanted;
  }
  return best;
}

void GraphicsController::ApplyQuality(int qualityIndex) {
  if (!HasQualityProfile(qualityIndex))
    return Log::Error(format("Graphics quality index {} is not configured.", qualityIndex), this);
  // Must come before ApplyTargetFrameRate, which asks the engine for the current level.
  engine::Graphics::SetLevel(qualityIndex);
  SetSelectedQualityIndex(qualityIndex);
  ApplyTargetFrameRate();
}

// The stored index outlives a change of level, so its meaning follows the level: with the default
// profiles, index 1 is 60 at level 0 and 90 at level 1. An index outside the level's list leaves
// FrameRate::Target as it was.
void GraphicsController::ApplyTargetFrameRate() const {
  int quality = CurrentQualityIndex(), index = SelectedTargetFrameRateIndex();
  if (HasTargetFrameRate(quality, index))
    FrameRate::Target = Config->QualityProfiles[size_t(quality)].TargetFrameRates[size_t(index)];
  else Log::Error(format("Target frame rate index {} is not configured for quality index {}.", index, quality), this);
}

void GraphicsController::SetTargetFrameRateIndex(int targetFrameRateIndex) {
  int quality = CurrentQualityIndex();
  // Checked before storing, so that a refused index doesn't replace a usable one.
  if (!HasTargetFrameRate(quality, targetFrameRateIndex))
    return Log::Error(
        format("Target frame rate index {} is not configured for quality index {}.", targetFrameRateIndex, quality),
        this);
  engine::Preferences::SetInt(FrameRateKey, targetFrameRateIndex);
  ApplyTargetFrameRate();
}
