#pragma once

#include "Common.h"

class FlagTally;
class PVPmanager;
namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

// How far the match's flag is up: a bar in the colour of those who raise it, which grows from their side of the team
// counts. It pulses while they are the enemy. A line in the same colour, or while the flag falls in that of the others,
// says what that means. It stands on an object with a CanvasGroup, and is away in a match without a flag.
class PVPFlagCaptureUI : public Component {
 public:
  static void Describe(Type<PVPFlagCaptureUI>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  Ref<PVPmanager> _manager;          // authored, as all up to the pulse; none: the one above
  Ref<engine::Image> _track, _fill;  // the fill lies in the track
  Ref<engine::Text> _meaning;
  float _pulsePeriod = 0.8f;  // seconds
  float _pulseMinimumAlpha = 0.35f;
  Ref<engine::CanvasGroup> _group;
  Ref<const FlagTally> _tally;  // may be none
  bool _fillFromRight = false;
};
