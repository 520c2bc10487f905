#pragma once

#include <vector>

#include "engine/data/Assets.h"

namespace engine {

// A short film without sound: content/videos/KEY.ivf, VP8 with one packet a frame. Its size and length are known at
// once; a VideoPlayer reads its pictures. Of a file that was cut short, the whole frames count.
class VideoClip : public Asset {
 public:
  Int2 Size() const { return _size; }
  int FrameCount() const { return _frames; }
  double FrameRate() const { return _rate; }  // frames a second
  double Seconds() const { return _frames / _rate; }
  const std::filesystem::path& File() const { return _file; }

  static std::vector<std::string_view> Packets(std::string_view file);  // the frames in such a file's bytes

  static Referable* Make(const std::string& key, const std::filesystem::path& file);  // for Assets
  static void Describe(Type<VideoClip>& type) { type.Base<Asset>(); }

 private:
  std::filesystem::path _file;
  Int2 _size;
  int _frames = 0;
  double _rate = 1;
};

}  // namespace engine
