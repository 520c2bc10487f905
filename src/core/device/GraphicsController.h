#pragma once

#include "Common.h"

// What one of the engine's quality levels is for.
struct GraphicsQualityProfile {
  std::vector<int> TargetFrameRates;  // frames a second that players can choose
  int MinRamMB = 0;
  std::vector<std::string> TargetGpuNames;  // parts of graphics devices' names that always get this level

  static void Describe(Type<GraphicsQualityProfile>& type);
};

class GraphicsControllerDataSO : public DataAsset {
 public:
  std::vector<GraphicsQualityProfile> QualityProfiles{{{30, 60}, 0, {}}, {{60, 90}, 4000, {}}};  // one a quality level

  static void Describe(Type<GraphicsControllerDataSO>& type);
};

// Chooses the quality level and the frame rate for the device, and keeps what the player chose instead.
class GraphicsController : public Component {
 public:
  Ref<GraphicsControllerDataSO> Config;

  void Init();
  void LoadOrRecommended();
  void LogState() const;

  static int CurrentQualityIndex();
  static std::string CurrentQualityName();
  static int SelectedQualityIndex();  // -1 when none was chosen
  static void SetSelectedQualityIndex(int qualityIndex);
  static int SelectedTargetFrameRateIndex();

  bool HasQualityProfile(int qualityIndex) const;
  bool HasTargetFrameRate(int qualityIndex, int targetFrameRateIndex) const;
  int GetRecommendedQualityIndex() const;

  void ApplyQuality(int qualityIndex);  // and remembers it
  void ApplyTargetFrameRate() const;
  void SetTargetFrameRateIndex(int targetFrameRateIndex);
  void SetLow() { ApplyQuality(0); }
  void SetHigh();  // the engine's best
  void ApplyRecommended() { ApplyQuality(GetRecommendedQualityIndex()); }
  void ClearSavedQuality();

  static void Describe(Type<GraphicsController>& type);
};
