#pragma once

#include "Common.h"

class PVPmanager;
namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// How far the match's flag is up: a bar in the colour of those who raise it, which grows from their side of the team
// counts. It pulses while they are the enemy. A word says whose flag it is. It stands on an object with a CanvasGroup,
// and is away in a match without a flag.
class PVPFlagCaptureUI : public Component {
 public:
  static void Describe(Type<PVPFlagCaptureUI>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  Ref<PVPmanager> _manager;          // authored, as all up to the pulse; none: the one above
  Ref<engine::Image> _track, _fill;  // the fill lies in the track
  Ref<engine::Text> _owner;
  float _pulsePeriod = 0.8f;  // seconds
  float _pulseMinimumAlpha = 0.35f;
  Ref<engine::CanvasGroup> _group;
  bool _fillFromRight = false;
};
