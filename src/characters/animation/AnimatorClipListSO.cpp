/*
 * Describes the clip list and works out how long an entry plays.
 */
#include "characters/animation/AnimatorClipListSO.h"

// A 3 second clip at speed 1.5 lasts 2; at speed 0 it lasts 3. Without a clip the result is 0.
float AnimatorClipData::Lenght() const { return Clip ? Clip->Length / (Speed > 0 ? Speed : 1) : 0; }

void AnimatorClipData::Describe(Type<AnimatorClipData>& type) {
  type.Field("Name", &AnimatorClipData::Name);
  type.Field("Layer", &AnimatorClipData::Layer);
  type.Field("Speed", &AnimatorClipData::Speed);
  type.Field("Clip", &AnimatorClipData::Clip);
}

void AnimatorClipListSO::Describe(Type<AnimatorClipListSO>& type) { type.Field("Clips", &AnimatorClipListSO::Clips); }
