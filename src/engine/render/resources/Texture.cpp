/*
 * Makes textures from files or by code, and render textures that hold only a size and a format
 * here. Of a file, FromFile reads just the size and checks the end; ReadFile decodes the pixels
 * later and brings them into the form used for drawing, bottom row first and colours multiplied by
 * alpha. A texture made by code keeps its pixels in memory, and SetPixels notes in _dirty which
 * rows have changed.
 */
#include "engine/render/resources/Texture.h"

#include <algorithm>
#include <cstring>
#include <fstream>

#include "engine/data/Files.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/resources/Loaders.h"

#include <stb_image.h>

namespace engine {

Texture::~Texture() { Gpu::Forget(*this); }

std::unique_ptr<Texture> Texture::Create(Int2 size, TextureFormat format) {
  auto texture = std::make_unique<Texture>();
  TypeInfo::SetType(*texture, Types::Of<Texture>());
  texture->_size = size;
  texture->_format = format;
  // The pixels start as zeros. Widening to size_t before multiplying keeps large sizes from
  // overflowing an int.
  texture->_pixels.resize(size_t(size.x) * size_t(size.y) * Gpu::BytesOf(format));
  // All rows count as changed at first. The range leaves out its end, and equal ends mean that
  // nothing has changed.
  texture->_dirty = {0, size.y};
  return texture;
}

// The source has its rows packed without gaps, in the texture's own order. A texture from a file
// has no pixels in memory, so this throws for it.
void Texture::SetPixels(int x, int y, Int2 size, const void* pixels) {
  size_t bytes = Gpu::BytesOf(_format);
  if (_pixels.empty() || x < 0 || y < 0 || x + size.x > _size.x || y + size.y > _size.y)
    throw std::runtime_error(format("{} x {} pixels at {}, {} don't fit into the texture", size.x, size.y, x, y));
  for (int row = 0; row < size.y; ++row)
    std::memcpy(&_pixels[(size_t(y + row) * size_t(_size.x) + size_t(x)) * bytes],
                static_cast<const uint8_t*>(pixels) + size_t(row) * size_t(size.x) * bytes, size_t(size.x) * bytes);
  // One range covers all changes: rows 2 to 4 are {2, 5}, and two more from row 8 make it {2, 10},
  // untouched rows between included. An empty range is replaced, not widened, or its old position
  // would be drawn in.
  _dirty = _dirty.x == _dirty.y ? Int2{y, y + size.y} : Int2{std::min(_dirty.x, y), std::max(_dirty.y, y + size.y)};
}

std::vector<uint8_t> Texture::ReadFile() const {
  std::string file = engine::ReadFile(_file);
  int width = 0, height = 0, channels = 0;
  // Asks for four channels whatever the file has, while channels still tells the file's own
  // number.
  std::unique_ptr<uint8_t, void (*)(void*)> read(stbi_load_from_memory(reinterpret_cast<const uint8_t*>(file.data()),
                                                                       int(file.size()), &width, &height, &channels, 4),
                                                 &stbi_image_free);
  // The size must still be the one that FromFile found, in case the file has changed since.
  if (!read || width != _size.x || height != _size.y) throw std::runtime_error("it is no whole picture");
  std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4);
  size_t rowSize = size_t(width) * 4;
  for (int row = 0; row < height; ++row) {
    // Turns the picture over: with a height of 3, row 0 comes from the file's row 2.
    const uint8_t* from = read.get() + size_t(height - 1 - row) * rowSize;
    uint8_t* to = &pixels[size_t(row) * rowSize];
    // One or three channels are grey or RGB; their alpha was filled in as 255, so multiplying
    // would change nothing.
    if (channels % 2) {  // there is no alpha
      std::memcpy(to, from, rowSize);
      continue;
    }
    // i | 3 is the index of the same pixel's alpha, 7 for i = 5. Adding 127 rounds to the nearest:
    // 200 at alpha 128 gives 25727 / 255, which is 100.
    for (size_t i = 0; i < rowSize; ++i) to[i] = i % 4 == 3 ? from[i] : uint8_t((from[i] * from[i | 3] + 127) / 255);
  }
  return pixels;
}

// Pixels are read when they are first drawn; that the file has its end can be seen long before.
static bool HasItsEnd(const std::filesystem::path& file) {
  // Opened at its end, so that tellg gives the size; at most the last 32 bytes are read. A file
  // that can't be opened gives -1, hence an empty tail and false.
  std::ifstream stream(file, std::ios::binary | std::ios::ate);
  std::string tail(size_t(std::clamp<std::streamoff>(stream.tellg(), 0, 32)), 0);
  stream.seekg(-std::streamoff(tail.size()), std::ios::end).read(tail.data(), std::streamsize(tail.size()));
  // A PNG closes with its IEND chunk, a JPEG with the marker FF D9.
  return tail.find(file.extension() == ".png" ? "IEND" : "\xFF\xD9") != tail.npos;
}

std::unique_ptr<Texture> Texture::FromFile(const std::filesystem::path& file) {
  auto texture = std::make_unique<Texture>();
  TypeInfo::SetType(*texture, Types::Of<Texture>());
  int channels = 0;
  if (!stbi_info(file.c_str(), &texture->_size.x, &texture->_size.y, &channels))
    throw std::runtime_error("it is no PNG or JPEG picture");
  if (!HasItsEnd(file)) throw std::runtime_error("the picture is cut off");
  texture->_file = file;
  return texture;
}

Referable* Loaders::MakeTexture(const std::string&, const std::filesystem::path& file) {
  std::unique_ptr<Texture> texture = Texture::FromFile(file);
  std::filesystem::path sprite = file;
  // replace_extension changes the path itself, so the block below reads the same file:
  // "button.png" has "button.sprite.json" beside it. Without exactly four numbers the Border stays
  // as it was.
  if (std::filesystem::exists(sprite.replace_extension(".sprite.json"))) {
    const Value border = ReadJson(engine::ReadFile(sprite))["border"];
    if (border.Size() == 4)
      texture->Border = {border.Items()[0].Float(), border.Items()[1].Float(), border.Items()[2].Float(),
                         border.Items()[3].Float()};
  }
  return texture.release();
}

// --- render textures -------------------------------------------------------------------------------------------------
std::unique_ptr<RenderTexture> RenderTexture::Create(Int2 size, TextureFormat format) {
  auto texture = std::make_unique<RenderTexture>();
  TypeInfo::SetType(*texture, Types::Of<RenderTexture>());
  texture->Resize(size, format);
  return texture;
}

// True when the size or format has changed, and then the old contents are gone. Sizes below 1 are
// raised to 1 before comparing, so asking for 0 twice changes nothing the second time.
bool RenderTexture::Resize(Int2 size, TextureFormat format) {
  size = {std::max(size.x, 1), std::max(size.y, 1)};
  if (size == _size && format == _format) return false;
  // Must come before the new size is set, because it clears the size.
  Release();
  _size = size;
  _format = format;
  return true;
}

void RenderTexture::Release() {
  Gpu::Forget(*this);
  // No size that Resize accepts equals this one, so the next call sets the texture up again even
  // for the same size as before.
  _size = {};
}

}  // namespace engine
