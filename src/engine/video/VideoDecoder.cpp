/*
 * Decodes VP8 packets in order and turns the wanted picture into RGBA rows for a texture. Show
 * feeds the Codec from _next up to the wanted frame, because a frame can build on those before it,
 * and converts just the last image.
 */
#include "engine/video/VideoDecoder.h"

#include <vpx/vp8dx.h>
#include <vpx/vpx_decoder.h>

#include "engine/render/resources/Texture.h"
#include "engine/video/VideoClip.h"

namespace engine {

struct VideoDecoder::Codec {
  vpx_codec_ctx_t Context{};
  Codec() { vpx_codec_dec_init(&Context, vpx_codec_vp8_dx(), nullptr, 0); }  // when that fails, so does each frame
  ~Codec() { vpx_codec_destroy(&Context); }

  const vpx_image_t* Decode(std::string_view packet, Int2 size) {
    auto* bytes = reinterpret_cast<const uint8_t*>(packet.data());
    auto length = unsigned(packet.size());
    // A key frame says its own size, and the library would find room for any.
    vpx_codec_stream_info_t key{};
    // The library refuses a struct without its size; is_kf would then stay 0 and the check below
    // would never apply. That check matters because Show reads _size pixels, past the end of a
    // smaller image.
    key.sz = sizeof key;
    vpx_codec_peek_stream_info(vpx_codec_vp8_dx(), bytes, length, &key);
    if (key.is_kf && (int(key.w) != size.x || int(key.h) != size.y)) return nullptr;
    if (vpx_codec_decode(&Context, bytes, length, nullptr, 0) != VPX_CODEC_OK) return nullptr;
    vpx_codec_iter_t first = nullptr;
    return vpx_codec_get_frame(&Context, &first);
  }
};

// _packets holds views into _file, so _file has to be declared, and thus filled, first. The 255 is
// the alpha, which Show leaves as it is.
VideoDecoder::VideoDecoder(std::string file, Int2 size)
    : _file(std::move(file)),
      _packets(VideoClip::Packets(_file)),
      _size(size),
      _codec(std::make_unique<Codec>()),
      _row(size_t(size.x) * 4, 255) {}

VideoDecoder::~VideoDecoder() = default;

bool VideoDecoder::Show(int frame, Texture& texture) {
  auto wanted = size_t(frame);
  if (wanted >= _packets.size()) return false;
  // After frame 10 _next is 11: frame 12 then costs two packets, but frame 10 again costs eleven.
  if (wanted < _next) _next = 0;
  const vpx_image_t* image = nullptr;
  // A bad packet doesn't stop the loop, so _next still passes the wanted frame and later calls go
  // on from there.
  bool whole = true;
  while (_next <= wanted) whole &= (image = _codec->Decode(_packets[_next++], _size)) != nullptr;
  if (!whole) return false;

  // BT.601 with brightness from 16 to 235, and one colour for four pixels.
  auto byte = [](int value) { return uint8_t(value < 0 ? 0 : value > 0xFFFF ? 255 : value >> 8); };
  for (int y = 0; y < _size.y; ++y) {
    const uint8_t* brightness = image->planes[VPX_PLANE_Y] + y * image->stride[VPX_PLANE_Y];
    const uint8_t* blue = image->planes[VPX_PLANE_U] + y / 2 * image->stride[VPX_PLANE_U];
    const uint8_t* red = image->planes[VPX_PLANE_V] + y / 2 * image->stride[VPX_PLANE_V];
    uint8_t* to = _row.data();
    for (int x = 0; x < _size.x; ++x, to += 4) {
      // Without colour, brightness 235 gives 298 * 219 + 128 = 65390, and >> 8 makes that 255; 16
      // gives 0.
      int grey = 298 * (brightness[x] - 16) + 128, u = blue[x / 2] - 128, v = red[x / 2] - 128;
      to[0] = byte(grey + 409 * v);
      to[1] = byte(grey - 100 * u - 208 * v);
      to[2] = byte(grey + 516 * u);
    }
    texture.SetPixels(0, _size.y - 1 - y, {_size.x, 1}, _row.data());
  }
  return true;
}

}  // namespace engine
