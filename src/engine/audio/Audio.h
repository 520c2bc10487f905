#pragma once

#include <vector>

namespace engine {

class AudioClip;
class AudioSource;

// Lets people hear what sources play. Until Open, and on machines without a sound card, everything plays on unheard.
class Audio {
 public:
  static void Open();  // the system's output; for the window
  static void Close();
  static void Restart();  // after another program had the output to itself
  static bool IsOpen();

  // In place of an output: Record takes the next samples of the mix, left and right in turn, from -1 to 1.
  static void OpenRecorder(int rate = 44100);
  static std::vector<float> Record(double seconds);

  static constexpr int MostVoices = 32;  // that are heard at the same time

  // For sources and clips.
  static void Add(AudioSource* source);  // it plays something
  static void Remove(AudioSource* source);
  static void Load(const AudioClip& clip);  // reads its samples in the background, unless they are there

  static void Update();  // for the frame loop
  static void PauseApp(bool paused);

 private:
  static void Gather();
  static void Mix();
};

}  // namespace engine
