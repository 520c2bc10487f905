#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Texture;

// Makes pictures of a video file's bytes. For VideoPlayer.
class VideoDecoder {
 public:
  VideoDecoder(std::string file, Int2 size);
  ~VideoDecoder();

  // Puts that frame into the texture, which has the video's size. Going forwards costs the frames in between, going
  // back those from the beginning. False when one of them is damaged or missing: the texture then keeps its picture.
  bool Show(int frame, Texture& texture);

 private:
  struct Codec;
  std::string _file;
  std::vector<std::string_view> _packets;
  Int2 _size;
  std::unique_ptr<Codec> _codec;
  std::vector<uint8_t> _row;
  size_t _next = 0;  // the packet that follows
};

}  // namespace engine
