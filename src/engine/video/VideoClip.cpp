/*
 * Reads the headers of an IVF file to check a clip and learn its size, rate and length, without
 * decoding a picture. Make keeps these facts and the path, not the bytes. Packets walks from one
 * packet header to the next and also serves VideoDecoder.
 */
#include "engine/video/VideoClip.h"

#include <stdexcept>

#include "engine/data/Files.h"

namespace engine {

namespace {

constexpr size_t FileHeader = 32, PacketHeader = 12;
constexpr int LargestSide = 2048;

// Reads a little-endian number from its last byte down: the bytes 0x34 0x12 give 0x1234. The
// caller makes sure that they exist.
uint32_t NumberAt(std::string_view file, size_t at, size_t bytes) {
  uint32_t number = 0;
  while (bytes--) number = number << 8 | uint8_t(file[at + bytes]);
  return number;
}

}  // namespace

// The views point into the given bytes, which must outlive them.
std::vector<std::string_view> VideoClip::Packets(std::string_view file) {
  std::vector<std::string_view> packets;
  for (size_t at = FileHeader; at + PacketHeader <= file.size();) {
    size_t length = NumberAt(file, at, 4);
    at += PacketHeader;
    // Here at is no more than the size, so the subtraction can't wrap. A packet that was cut short
    // ends the list.
    if (length > file.size() - at) break;
    packets.push_back(file.substr(at, length));
    at += length;
  }
  return packets;
}

Referable* VideoClip::Make(const std::string&, const std::filesystem::path& file) {
  std::string bytes = ReadFile(file);
  if (bytes.size() < FileHeader || !bytes.starts_with("DKIF") || bytes.compare(8, 4, "VP80"))
    throw std::runtime_error("it is no VP8 video in an IVF file");
  Int2 size{int(NumberAt(bytes, 12, 2)), int(NumberAt(bytes, 14, 2))};
  if (!size.x || !size.y || size.x > LargestSide || size.y > LargestSide)
    throw std::runtime_error(format("a video is 1 to {} pixels each way", LargestSide));
  // 30000 over 1001 gives 29.97; a divisor of 0 counts as 1.
  double rate = double(NumberAt(bytes, 16, 4)) / std::max(NumberAt(bytes, 20, 4), 1u);
  if (rate < 1 || rate > 240) throw std::runtime_error("a video has 1 to 240 frames a second");
  size_t frames = Packets(bytes).size();
  if (!frames) throw std::runtime_error("there is no picture in it");

  auto* clip = new VideoClip;
  clip->_file = file;
  clip->_size = size;
  clip->_frames = int(frames);
  clip->_rate = rate;
  return clip;
}

}  // namespace engine
