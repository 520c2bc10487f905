#pragma once

#include <memory>

#include "engine/data/Assets.h"

namespace engine {

enum class TextureFormat : uint8_t {
  Color,      // 8 bits each of red, green, blue, alpha
  Mask,       // 8 bits; read as white with that alpha
  Half,       // one 16-bit float; 8 bits where the device can't draw into it
  HalfColor,  // four 16-bit floats
  Light,      // three floats in 32 bits, without alpha; HalfColor where the device can't draw into it
  Depth,      // 24 bits
};

// A picture for materials and canvases. Rows run from the bottom up. Colours are sRGB and multiplied by their alpha, so
// that edges stay clean when the picture is scaled. Pictures from files reach the graphics card when they are first
// drawn.
class Texture : public Asset {
 public:
  ~Texture() override;

  Int2 Size() const { return _size; }
  int Width() const { return _size.x; }
  int Height() const { return _size.y; }
  TextureFormat Format() const { return _format; }
  // Pixels at each side that 9-slice drawing doesn't stretch: left, bottom, right, top. From NAME.sprite.json.
  Vec4 Border;

  // An empty one (all zero), for pictures made by code: SetPixels fills a part of it, at any time and as often as
  // needed.
  static std::unique_ptr<Texture> Create(Int2 size, TextureFormat format = TextureFormat::Color);
  void SetPixels(int x, int y, Int2 size, const void* pixels);
  // A PNG or JPEG picture from anywhere on the device. Throws a text when it is none.
  static std::unique_ptr<Texture> FromFile(const std::filesystem::path& file);

  static void Describe(Type<Texture>& type) { type.Base<Asset>(); }

 protected:
  friend class Gpu;
  friend struct Loaders;
  std::vector<uint8_t> ReadFile() const;
  Int2 _size;
  TextureFormat _format = TextureFormat::Color;
  std::filesystem::path _file;   // read when first drawn
  std::vector<uint8_t> _pixels;  // of a texture made by code
  mutable Int2 _dirty;           // rows that the card hasn't got: from, to
  mutable uint32_t _gl = 0, _context = 0;
};

// A picture that a camera or a pass draws into. Canvases and materials show it like any other texture.
class RenderTexture : public Texture {
 public:
  static std::unique_ptr<RenderTexture> Create(Int2 size, TextureFormat format = TextureFormat::Color);

  // Makes it anew when something differs, and says whether it did; what it showed is then gone.
  bool Resize(Int2 size, TextureFormat format);
  void Release();  // gives its memory back; the next Resize makes it again

  static void Describe(Type<RenderTexture>& type) { type.Base<Texture>(); }
};

}  // namespace engine
