#pragma once

#include "Common.h"

// What the looping sound of a train does, whoever moves the train.
namespace MovementSound {

// Keeps both ends of a range of pitches within what a source can play.
Vec2 ClampPitches(Vec2 range);
// Stops it, without volume and at its lowest pitch.
void Silence(AudioSource& source, Vec2 pitchRange);
// Moves its volume towards `maxVolume` or 0 by one frame of a fade that takes that many seconds; a fade of 0 is a jump.
void Fade(AudioSource& source, bool heard, float maxVolume, float inSeconds, float outSeconds);

}  // namespace MovementSound
