/*
 * Reads a clip in the background, then shows the frame that belongs to the time passed. Play sets
 * flags and calls Prepare; OnFrame waits until the decoder exists, then moves _time on and shows
 * frames up to the end.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/data/Files.h"
#include "engine/device/Worker.h"
#include "engine/render/resources/Texture.h"
#include "engine/video/VideoDecoder.h"

namespace engine {

// Defined here, where VideoDecoder and Texture are complete types, as the unique_ptrs need.
VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::SetClip(VideoClip* clip) {
  Stop();
  _clip = clip;
  _reading = nullptr;
  _decoder = nullptr;
  _picture = nullptr;
  _damaged = false;
}

void VideoPlayer::Prepare() {
  if (!_clip || _reading || _decoder) return;
  // The buffer also identifies the job: SetClip drops _reading, so a read that finishes later no
  // longer matches and is ignored. The worker's part uses just the buffer and a copy of the path.
  auto bytes = _reading = std::make_shared<std::string>();
  // A file that can't be read any more has no frames, and plays like any damaged one.
  auto read = [bytes, file = _clip->File()] { *bytes = ReadFile(file); };
  Worker::Start(read, [bytes, player = Ref<VideoPlayer>(this)] {
    if (!player || player->_reading != bytes) return;
    player->_reading = nullptr;
    player->_decoder = std::make_unique<VideoDecoder>(std::move(*bytes), player->_clip->Size());
    player->_picture = Texture::Create(player->_clip->Size());
    player->Prepared.Raise();
  });
}

void VideoPlayer::Play() {
  if (!_clip) return;
  if (_time >= _clip->Seconds()) _time = 0;
  _playing = _starting = true;
  Prepare();
}

void VideoPlayer::Stop() {
  _playing = false;
  _time = 0;
  _frame = -1;
}

void VideoPlayer::SetTime(double seconds) { _time = _clip ? Clamp(seconds, 0.0, _clip->Seconds()) : 0; }

void VideoPlayer::OnEnable() {
  if (PlayOnEnable) Play();
}

void VideoPlayer::OnFrame() {
  if (!IsPlaying()) return;
  // The first frame after Play adds no step, so the picture at _time itself is shown.
  bool starting = std::exchange(_starting, false);
  if (!starting) SetTime(_time + double(Clock::RealStep() * std::max(Speed, 0.f)));
  int last = _clip->FrameCount() - 1;
  // With 90 frames at 30 a second, a step past 3 seconds is clamped to 3, and frame 90 becomes 89,
  // the last. The call after that finds 89 in _frame and goes on to the end.
  if (starting || _time < _clip->Seconds() || _frame != last) {
    Show(std::min(int(_time * _clip->FrameRate()), last));
    if (starting) Started.Raise();
    return;
  }
  // Set before EndReached, so that a handler's own Play or Stop holds.
  _playing = Loop;
  if (Loop) _time = 0;
  EndReached.Raise();
}

void VideoPlayer::Show(int frame) {
  // _frame changes even when decoding fails: a damaged frame isn't tried again on each call, and
  // OnFrame still sees that the last one was reached.
  if (std::exchange(_frame, frame) == frame || _decoder->Show(frame, *_picture)) return;
  if (!std::exchange(_damaged, true))
    Log::Error(format("{} is damaged at frame {}", Assets::Shown(_clip->File()), frame), this);
}

void VideoPlayer::Describe(Type<VideoPlayer>& type) {
  type.Field("Clip", &VideoPlayer::_clip);
  type.Field("Speed", &VideoPlayer::Speed);
  type.Field("Loop", &VideoPlayer::Loop);
  type.Field("PlayOnEnable", &VideoPlayer::PlayOnEnable);
  type.Operation("Play", &VideoPlayer::Play);
  type.Operation("Pause", &VideoPlayer::Pause);
  type.Operation("Stop", &VideoPlayer::Stop);
}

}  // namespace engine
