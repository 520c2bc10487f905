#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/video/VideoClip.h"

namespace engine {

class Texture;
class VideoDecoder;

// Plays a clip into a texture, which a RawImage or a material shows. It runs on the frames' real time: a paused game
// doesn't hold it, and frames that come too late are left out, but never the first or the last. A damaged clip is
// reported once and takes its usual time with the last good picture, so that nobody waits for its end in vain.
//
//   { "type": "VideoPlayer", "Clip": "case-opening", "Loop": true, "PlayOnEnable": true }
class VideoPlayer : public Component {
 public:
  float Speed = 1;
  bool Loop = false;
  bool PlayOnEnable = false;

  Event<> Prepared;    // the clip was read: from now on there is a Picture
  Event<> Started;     // the first frame after Play stands in it
  Event<> EndReached;  // the last frame has had its time; it stays in the picture

  VideoPlayer();
  ~VideoPlayer() override;

  VideoClip* Clip() const { return _clip.Get(); }
  void SetClip(VideoClip* clip);  // stops, and lets go of all that was prepared
  void Prepare();                 // reads the clip in the background, unless it has or does
  void Play();                    // from Time on, or after the end from the beginning; prepares first when it must
  void Pause() { _playing = false; }
  void Stop();  // and back to the beginning; switching it off does so too
  void SetTime(double seconds);

  bool IsPrepared() const { return _decoder != nullptr; }
  bool IsPlaying() const { return _playing && IsPrepared(); }
  int64_t Frame() const { return _frame; }  // the one in the picture, from 0; -1 before the first, and after Stop
  Texture* Picture() const { return _picture.get(); }

  static void Describe(Type<VideoPlayer>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override { Stop(); }

 private:
  void Show(int frame);

  Ref<VideoClip> _clip;
  std::shared_ptr<std::string> _reading;  // what the worker fills
  std::unique_ptr<VideoDecoder> _decoder;
  std::unique_ptr<Texture> _picture;
  double _time = 0;
  int _frame = -1;
  bool _playing = false, _starting = false, _damaged = false;
};

}  // namespace engine
