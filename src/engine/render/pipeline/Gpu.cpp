/*
 * Carries out the engine's drawing through OpenGL ES: it builds programs, textures and vertex
 * buffers when they are first needed, and sends state, uniforms and draw calls. One file-wide
 * state holds the context's objects and what the card was last told, so that repeated settings are
 * skipped. Textures, meshes and programs carry the number of the context they were made in and are
 * made anew when it no longer matches. Start must come first. Before a draw, SetTarget chooses
 * where it goes, Use picks and fills the program, and the matching SetInstances, SetJoined or
 * SetStream must have sent the data.
 */
#include "engine/render/pipeline/Gpu.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <optional>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Worker.h"
#include "engine/render/pipeline/KeptProgram.h"
#include "engine/render/resources/Mesh.h"

namespace engine {

// One linked variant of one shader pass, in one context. Use finds it by these three, and the
// shader's list owns it until Gpu::Forget.
struct GpuProgram {
  struct Picture {  // their numbers are their units
    PropertyId Id;
    const Shader::Property* Property;
  };
  struct Value {
    const Shader::Property* Property;
    // The value as it was given, before a colour becomes linear. Set compares with it, so
    // unchanged values cost no upload.
    std::optional<Mat4> Held = {};
    PropertyBlock::Kind Kind = {};
  };
  int Pass;
  // Bit i of Variant stands for the shader's keyword i; Gpu::Skinned is one more bit and must not
  // meet any of those.
  uint32_t Variant, Context;
  GLuint Name = 0;  // 0 when it could not be made
  std::vector<Picture> Pictures = {};
  std::vector<Value> Values = {};  // that may change
  std::vector<Vec4> Rows = {};     // all of them, as the card has them
  // Stays -1 when the linked program has no uValues. Values is then empty too, so Use never sends
  // rows.
  int RowsPlace = -1;
};

// A corner as it lies in the card's buffer: the normal is three signed numbers of 10 bits, while
// coordinates and shades are 16-bit floats. The attribute pointers in PointToVertices must follow
// any change here.
struct StillVertex {
  Vec3 Position;
  uint32_t Normal;
  uint16_t Uv[2];
  uint16_t Shade[4];
};

// What the card holds of one mesh. Its names mean something only in the context noted here; MeshOf
// throws the whole record away when another context runs.
struct GpuMesh {
  struct Range {
    int First, Count;  // indices
  };
  struct SmallPart {  // at hand for Gpu::Join; empty when it is too large
    std::vector<StillVertex> Vertices;
    std::vector<uint32_t> Indices;
  };
  uint32_t Context = 0;
  GLuint Array = 0, Vertices = 0, Indices = 0;
  bool Skinned = false;
  bool Large = false;  // its indices have 32 bits in place of 16
  std::vector<Range> Parts;
  // The whole shape, with corners joined that differ in looks alone: shadows then cost a third of the work.
  Range Outline{0, 0};
  // No draw asks for -1, so the first DrawMesh always points the array at its instances.
  int FirstInstance = -1;  // from which on its array reads
  // One entry for each part, in the order of Parts, even for those too large to join: Join picks
  // from it by part number.
  std::vector<SmallPart> Small;
};

namespace {

// A program's pictures take their units from 0 upwards. Told has 13 slots, units 0 to 12, so these
// three lie beyond what it tracks.
constexpr int UploadUnit = 13, ShadowUnit = 14, BoneUnit = 15;  // textures that no material uses
// A bone takes three texels of four floats, so a row of the bone texture is 768 texels wide.
constexpr int BonesInRow = 256;
constexpr size_t MostJoined = 500;  // corners of a shape, with all its copies

// Made once for each pair of texture names and found again by them; 0 stands for a part that is
// missing.
struct Framebuffer {
  GLuint Color, Depth, Name;
};

// What the card has been told last, for telling it again costs time. Nothing: unknown.
struct Told {
  struct Slot {
    std::optional<GLuint> Texture, Sampler;
  };
  // Zero is what a new context has bound, and it also serves after a deletion to force the next
  // bind.
  GLuint Program = 0, Array = 0;
  int Unit = 0;  // of textures
  std::optional<Shader::Blend> Blend;
  std::optional<Shader::Depth> Depth;
  std::optional<bool> Color;
  std::optional<GLenum> Culled;  // 0: both sides are drawn
  bool Clips = false;
  Slot Slots[UploadUnit];
};

// Stop resets all of this except Context, so a field added here must be right with its default
// value in a new context.
struct State {
  uint32_t Context = 0;  // counts up with every window
  bool Ready = false, DrawsHalf = false, DrawsLight = false, Scopes = false;
  bool MovesInstances = false;  // by one call, since OpenGL ES 3.1
  GLuint BackBuffer = 0;
  Int2 BackSize, TargetSize;
  std::vector<Framebuffer> Framebuffers;
  GLuint FrameBlock = 0, Instances = 0, Stream = 0, StreamIndices = 0, StreamArray = 0, EmptyArray = 0;
  GLuint Joined = 0, JoinedIndices = 0, JoinedArray = 0;
  // Join gathers corners and indices here until SetJoined sends and empties them.
  GpuMesh::SmallPart ToJoin;
  GLuint White = 0, Black = 0, Clear = 0;
  GLuint Smooth = 0, Repeating = 0, Compared = 0;  // samplers
  GLuint Bones = 0;
  // How many rows the bone texture has room for, not how many are in use.
  int BoneRows = 0;
  Told Last;
  PropertyBlock Globals;
  Gpu::Counts Counts;
};
State state;

// Whatever sets the card's state while a picture is drawn goes this way, and so is counted.
template <class... Values>
void Tell(void (*call)(Values...), std::type_identity_t<Values>... values) {
  ++state.Counts.Calls;
  call(values...);
}

// The exchange notes the new name and yields the old one, so the card hears of it only when they
// differ.
void UseProgram(GLuint name) {
  if (std::exchange(state.Last.Program, name) != name) Tell(glUseProgram, name);
}
void BindArray(GLuint name) {
  if (std::exchange(state.Last.Array, name) != name) Tell(glBindVertexArray, name);
}
// Always binds, and leaves Told's slots as they are. Units below UploadUnit should therefore go
// through Gpu::Bind, or the slots would no longer tell the truth.
void BindTexture(int unit, GLuint name) {
  if (std::exchange(state.Last.Unit, unit) != unit) Tell(glActiveTexture, GL_TEXTURE0 + GLenum(unit));
  Tell(glBindTexture, GL_TEXTURE_2D, name);
}

// Bytes is the size of a pixel; NameOf uses it to find a row in a texture's own pixels.
struct Form {
  GLenum Internal, Format, Type;
  size_t Bytes;
};
// Depends on what Start found out about the card. Where Light can't be drawn into, it falls
// through to HalfColor, and where that can't be either, to plain RGBA8; Half goes straight to
// RGBA8.
Form FormOf(TextureFormat format) {
  switch (format) {
    case TextureFormat::Mask: return {GL_R8, GL_RED, GL_UNSIGNED_BYTE, 1};
    case TextureFormat::Half:
      if (state.DrawsHalf) return {GL_R16F, GL_RED, GL_HALF_FLOAT, 2};
      break;
    case TextureFormat::Light:
      if (state.DrawsLight) return {GL_R11F_G11F_B10F, GL_RGB, GL_HALF_FLOAT, 4};
      [[fallthrough]];
    case TextureFormat::HalfColor:
      if (state.DrawsHalf) return {GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT, 8};
      break;
    case TextureFormat::Depth: return {GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, 4};
    case TextureFormat::Color: break;
  }
  return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, 4};
}

// Rounds down but never below 1, as OpenGL does for its levels: 5 x 1 becomes 2 x 1, then 1 x 1.
Int2 HalfOf(Int2 size) { return {std::max(size.x / 2, 1), std::max(size.y / 2, 1)}; }
size_t BytesIn(Int2 size) { return size_t(size.x) * size_t(size.y) * 4; }

// Appends the next smaller level to a picture of four bytes a pixel whose last level has that size. glGenerateMipmap
// would do that too, but drivers compile shaders for it, in the middle of the program's start.
void AddHalf(std::vector<uint8_t>& pixels, Int2 size) {
  const Int2 half = HalfOf(size);
  // At a width or height of 1 there is no neighbour. The step is then 0 and the pixel is averaged
  // with itself, which keeps the reads inside the level.
  const int right = size.x > 1 ? 4 : 0, up = size.y > 1 ? size.x * 4 : 0;
  const size_t end = pixels.size();
  pixels.resize(end + BytesIn(half));
  // Taken after the resize, which may move the pixels; a pointer from before would dangle.
  uint8_t* to = &pixels[end];
  for (int y = 0; y < half.y; ++y) {
    // The level to read starts BytesIn(size) before the old end. Each row made uses up two rows of
    // it.
    const uint8_t* from = &pixels[end - BytesIn(size)] + y * 2 * up;
    // The inner loop moves on by one pixel and this step by another, so two columns make one. At
    // an odd width the last column is left out: of 5, columns 0 to 3 count. Adding 2 before
    // dividing by 4 rounds to the nearest: parts 1, 2, 2, 2 sum to 7 and give 2.
    for (int x = 0; x < half.x; ++x, from += 4)
      for (int part = 0; part < 4; ++part, ++from)
        *to++ = uint8_t((from[0] + from[right] + from[up] + from[up + right] + 2) / 4);
  }
}

// Moves the exponent from a bias of 127 to one of 15, hence 112, and cuts the mantissa to 10 bits
// without rounding. For 1.0 the exponent 127 becomes 15 and the result is 0x3c00. Magnitudes below
// 2^-14 become a signed 0; from 65536 on they are held at 65504, which is 0x7bff.
uint16_t Half(float value) {  // for shades and coordinates: no infinities, the smallest values become 0
  uint32_t bits = std::bit_cast<uint32_t>(value), sign = bits >> 16 & 0x8000;
  int exponent = int(bits >> 23 & 0xff) - 112;
  if (exponent <= 0) return uint16_t(sign);
  if (exponent >= 31) return uint16_t(sign | 0x7bff);
  return uint16_t(sign | uint32_t(exponent) << 10 | (bits >> 13 & 0x3ff));
}

// A normal's parts, from -511 to 511.
uint32_t PackParts(Vec3 n) {
  // The added 1024 makes the number positive before the cast, the half rounds it, and the mask
  // leaves 10 bits in two's complement: -511 gives 513.5, so 513, which reads back as -511.
  auto part = [](float value) { return uint32_t(int(value + 1024.5f)) & 0x3ff; };
  return part(n.x) | part(n.y) << 10 | part(n.z) << 20;
}
// Undoes PackParts. The left shift pushes out the bits above a part and brings its sign to the
// top; the right shift then spreads that sign: 513 becomes -511. The results run to 511, not to 1.
Vec3 PackedParts(uint32_t packed) {
  auto part = [packed](int place) { return float(int32_t(packed << (22 - place)) >> 22); };
  return {part(0), part(10), part(20)};
}
// Clamping first matters: a part slightly beyond 1 could otherwise spill into the sign bit and
// turn the normal round.
uint32_t PackNormal(Vec3 n) {
  auto part = [](float value) { return Clamp(value, -1.f, 1.f) * 511; };
  return PackParts({part(n.x), part(n.y), part(n.z)});
}

// Red is the lowest byte, so 0xff000000 is an opaque black and 0 is clear. It binds without
// telling Told, which does no harm in Start, where the slots are still unknown.
GLuint OnePixel(uint32_t rgba) {
  GLuint name = 0;
  glGenTextures(1, &name);
  glBindTexture(GL_TEXTURE_2D, name);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, 1, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &rgba);
  return name;
}

// A sampler's settings override those of the texture on its unit. With compares set, a read yields
// the result of a depth test instead of the depth.
GLuint Sampler(GLenum wrap, bool mipmaps, bool compares) {
  GLuint name = 0;
  glGenSamplers(1, &name);
  glSamplerParameteri(name, GL_TEXTURE_WRAP_S, GLint(wrap));
  glSamplerParameteri(name, GL_TEXTURE_WRAP_T, GLint(wrap));
  glSamplerParameteri(name, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glSamplerParameteri(name, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  if (compares) {
    glSamplerParameteri(name, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glSamplerParameteri(name, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  }
  return name;
}

std::string Text(GLenum what) {
  const GLubyte* text = glGetString(what);
  return text ? reinterpret_cast<const char*>(text) : "";
}

// Binding an index buffer changes the vertex array that is bound, so callers must bind the right
// array before they fill one.
void Fill(GLenum target, GLuint buffer, const void* data, size_t size) {
  Tell(glBindBuffer, target, buffer);
  glBufferData(target, GLsizeiptr(size), nullptr, GL_STREAM_DRAW);  // a new store: the card may still read the old one
  glBufferSubData(target, 0, GLsizeiptr(size), data);
}

// --- programs --------------------------------------------------------------------------------------------------------
GLuint Compile(GLenum kind, const std::string& text, std::string& problem) {
  GLuint shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint done = 0, length = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (!done) {
    glGetShaderiv(shader, GL_INFO_LOG_LENGTH, &length);
    // At least one character, even without a message from the driver: Link takes an empty problem
    // for success. The text may end in a zero, which is why Build logs it through c_str.
    problem.resize(size_t(std::max(length, 1)));
    glGetShaderInfoLog(shader, length, nullptr, problem.data());
  }
  return shader;
}

// What went wrong, or nothing.
std::string Link(GLuint program, const std::string& vertexText, const std::string& fragmentText) {
  std::string problem;
  GLuint vertex = Compile(GL_VERTEX_SHADER, vertexText, problem);
  // After a failed vertex shader the fragment shader isn't compiled, so that the first message
  // survives.
  GLuint fragment = problem.empty() ? Compile(GL_FRAGMENT_SHADER, fragmentText, problem) : 0;
  if (problem.empty()) {
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    // Takes effect only at the next link, so it must stand before it; it lets the linked binary be
    // fetched for keeping.
    glProgramParameteri(program, GL_PROGRAM_BINARY_RETRIEVABLE_HINT, true);
    glLinkProgram(program);
    GLint done = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &done);
    if (!done) {
      char text[1024] = "";
      glGetProgramInfoLog(program, sizeof text, nullptr, text);
      problem = text;
    }
  }
  // The program keeps what is attached to it. These calls merely let the shaders go along with it.
  glDeleteShader(vertex);
  if (fragment) glDeleteShader(fragment);
  return problem;
}

}  // namespace

// --- start and end ---------------------------------------------------------------------------------------------------
bool Gpu::Ready() { return state.Ready; }
PropertyBlock& Gpu::Globals() { return state.Globals; }
Gpu::Counts& Gpu::Count() { return state.Counts; }

// Needs the new context to be current on this thread. It makes the objects that drawing relies on
// from the start; arrays for joined shapes and the bone texture wait until they are needed.
void Gpu::Start(uint32_t backBuffer, Int2 size) {
  state.Ready = true;
  // From here on, whatever carries an older number counts as not made. The first context is 1, so
  // a 0 never matches.
  ++state.Context;
  Device::SetGpu(Text(GL_RENDERER), Text(GL_VENDOR), Text(GL_VERSION));
  state.DrawsLight = epoxy_has_gl_extension("GL_EXT_color_buffer_float");
  // The extension for full floats covers the 16-bit formats as well, so DrawsLight implies
  // DrawsHalf.
  state.DrawsHalf = state.DrawsLight || epoxy_has_gl_extension("GL_EXT_color_buffer_half_float");
  state.Scopes = epoxy_has_gl_extension("GL_KHR_debug");
  state.MovesInstances = epoxy_gl_version() >= 31;
  SetBackBuffer(backBuffer, size);
  glGenBuffers(1, &state.FrameBlock);
  // Point 0 is where Build ties the uniform block named Frame in every program that has one.
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, state.FrameBlock);
  glGenBuffers(1, &state.Instances);
  glGenBuffers(1, &state.Stream);
  glGenBuffers(1, &state.StreamIndices);
  glGenVertexArrays(1, &state.EmptyArray);
  glGenVertexArrays(1, &state.StreamArray);
  // The pointers and the index buffer set below are recorded in the array that is bound, so this
  // must come first.
  BindArray(state.StreamArray);
  glBindBuffer(GL_ARRAY_BUFFER, state.Stream);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.StreamIndices);
  auto attribute = [](GLuint place, int count, GLenum type, GLboolean normalized, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, normalized, sizeof(StreamVertex), reinterpret_cast<const void*>(offset));
  };
  // Place 1, the normal in meshes, stays off, as the stream sends none.
  attribute(0, 3, GL_FLOAT, false, offsetof(StreamVertex, Position));
  attribute(2, 2, GL_FLOAT, false, offsetof(StreamVertex, Uv));
  attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(StreamVertex, Color));
  state.White = OnePixel(0xffffffff);
  state.Black = OnePixel(0xff000000);
  state.Clear = OnePixel(0);
  state.Smooth = Sampler(GL_CLAMP_TO_EDGE, true, false);
  state.Repeating = Sampler(GL_REPEAT, true, false);
  state.Compared = Sampler(GL_CLAMP_TO_EDGE, false, true);
  // The sampler belongs to the unit, so SetShadowMap has to change only the texture.
  glBindSampler(ShadowUnit, state.Compared);
  // Rows are packed without gaps. With the default of 4, a one-byte mask whose width isn't a
  // multiple of 4 would be read askew.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  // Fronts run clockwise; SetState turns the culled side round for mirrored shapes.
  glFrontFace(GL_CW);
  // Equal depths pass, so a shape can be drawn again exactly over itself.
  glDepthFunc(GL_LEQUAL);
}

// Everything on the card goes with the context; what is left here notices by its number.
void Gpu::Stop() {
  // Kept over the reset. If counting began anew, the next Start could give out a number that old
  // textures and meshes still carry, and their dead names would be used.
  uint32_t context = state.Context;
  state = {};
  state.Context = context;
}

// Only notes the values: they count from the next SetTarget or ReadPixels on.
void Gpu::SetBackBuffer(uint32_t framebuffer, Int2 size) {
  state.BackBuffer = framebuffer;
  state.BackSize = size;
}

// --- textures --------------------------------------------------------------------------------------------------------
size_t Gpu::BytesOf(TextureFormat format) { return FormOf(format).Bytes; }

// All levels of a picture from a file, one behind the other; else nothing.
std::vector<uint8_t> Gpu::ReadLevels(const Texture& texture) {
  // Leaves the card alone, since Upload runs it on workers. A picture of 4 x 2 gives 32 + 8 + 4 =
  // 44 bytes. If reading the file fails, the result is empty and Make creates the texture without
  // filling it.
  std::vector<uint8_t> pixels;
  if (!texture._file.empty()) try {
      pixels = texture.ReadFile();
      for (Int2 size = texture._size; size != Int2{1, 1}; size = HalfOf(size)) AddHalf(pixels, size);
    } catch (const std::exception& error) {
      Log::Error(format("The texture {} stays black: {}", Assets::Shown(texture._file), error.what()));
    }
  return pixels;
}

void Gpu::Make(const Texture& texture, std::span<const uint8_t> levels) {
  const Form form = FormOf(texture._format);
  Int2 size = texture._size;
  // Noted together with the name, for NameOf trusts a name only if both fit.
  texture._context = state.Context;
  glGenTextures(1, &texture._gl);
  BindTexture(UploadUnit, texture._gl);
  // A texture from a file gets levels down to 1 x 1, as many as ReadLevels makes: 256 x 64 has 9.
  // Others have a single one. The storage can't change its size later.
  glTexStorage2D(GL_TEXTURE_2D, texture._file.empty() ? 1 : std::bit_width(unsigned(std::max(size.x, size.y))),
                 form.Internal, size.x, size.y);
  // These settings count where Bind sets no sampler, which is so for textures without a file.
  // Depth can't be filtered linearly when read as plain values.
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, texture._format == TextureFormat::Depth ? GL_NEAREST : GL_LINEAR);
  for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
  // The one channel answers for the other three, so a shader may read any of them.
  if (texture._format == TextureFormat::Mask)
    for (GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
  // The order of the steps matters: the bytes of the level just sent are skipped by its own size,
  // and only then is the size halved.
  for (int level = 0; !levels.empty(); ++level, levels = levels.subspan(BytesIn(size)), size = HalfOf(size))
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, size.x, size.y, form.Format, form.Type, levels.data());
  // Pixels held by the texture aren't sent here. Marking its rows as changed makes NameOf do it.
  texture._dirty = {0, texture._pixels.empty() ? 0 : texture._size.y};
}

// Reads many files at once on workers and then makes the textures one by one on the calling
// thread, which has the context. Textures without a file, and those already made in this context,
// are passed over.
void Gpu::Upload(std::span<const Texture* const> textures) {
  std::vector<const Texture*> files;
  for (const Texture* texture : textures)
    if (state.Ready && !texture->_file.empty() && (!texture->_gl || texture->_context != state.Context))
      files.push_back(texture);
  // Largest first, so that a big picture isn't begun last while the other workers have run out of
  // work.
  std::ranges::sort(files, std::greater(), [](const Texture* texture) { return BytesIn(texture->_size); });
  std::vector<std::vector<uint8_t>> levels(files.size());
  Worker::ForEach(files.size(), [&](size_t i) { levels[i] = ReadLevels(*files[i]); });
  // The exchange empties the slot, so the memory of each picture is freed as soon as it is on the
  // card.
  for (size_t i = 0; i < files.size(); ++i) Make(*files[i], std::exchange(levels[i], {}));
}

// The way to a texture's name: makes it if this context has none and sends its changed rows. Gives
// 0 before Start.
uint32_t Gpu::NameOf(const Texture& texture) {
  if (!state.Ready) return 0;
  if (!texture._gl || texture._context != state.Context) Make(texture, ReadLevels(texture));
  // The rows run from the first up to, but not including, the second. With 2 and 5, a width of 4
  // and 4 bytes a pixel, three rows are sent from byte 32 on.
  if (auto [from, to] = texture._dirty; from < to) {
    const Form form = FormOf(texture._format);
    BindTexture(UploadUnit, texture._gl);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, texture._size.x, to - from, form.Format, form.Type,
                    &texture._pixels[size_t(from) * size_t(texture._size.x) * form.Bytes]);
    texture._dirty = {};
  }
  return texture._gl;
}

void Gpu::Forget(const Texture& texture) {
  if (state.Ready && texture._gl && texture._context == state.Context) {
    // Framebuffers are found by texture name. One left here would be taken for that of a later
    // texture with the same number.
    std::erase_if(state.Framebuffers, [&](const Framebuffer& buffer) {
      bool holds = buffer.Color == texture._gl || buffer.Depth == texture._gl;
      if (holds) glDeleteFramebuffers(1, &buffer.Name);
      return holds;
    });
    glDeleteTextures(1, &texture._gl);
    for (Told::Slot& slot : state.Last.Slots)
      if (slot.Texture == texture._gl) slot = {};  // the next texture may get its number
  }
  // A name from a context that is gone is just dropped; deleting it could hit a texture of the
  // present one.
  texture._gl = 0;
}

// --- targets ---------------------------------------------------------------------------------------------------------
namespace {

// Without textures this is the window's framebuffer. Making a new one leaves it bound, so callers
// must bind the result themselves and must ask for all they need before they bind any.
GLuint FramebufferOf(const RenderTexture* color, const RenderTexture* depth) {
  if (!color && !depth) return state.BackBuffer;
  GLuint colorName = color ? Gpu::NameOf(*color) : 0, depthName = depth ? Gpu::NameOf(*depth) : 0;
  for (const Framebuffer& known : state.Framebuffers)
    if (known.Color == colorName && known.Depth == depthName) return known.Name;
  Framebuffer made{colorName, depthName, 0};
  glGenFramebuffers(1, &made.Name);
  glBindFramebuffer(GL_FRAMEBUFFER, made.Name);
  auto attach = [&](GLenum place, GLuint name) {
    if (name) glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, name, 0);
  };
  attach(GL_COLOR_ATTACHMENT0, colorName);
  attach(GL_DEPTH_ATTACHMENT, depthName);
  // With depth alone, colours are neither written nor read.
  if (!color) {
    GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
  }
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    Log::Error("The graphics card can't draw into a texture of this kind: the picture will have parts missing");
  // Kept even when incomplete, so the error is logged once for each pair and not in every frame.
  state.Framebuffers.push_back(made);
  return made.Name;
}

}  // namespace

// Sets the viewport to the whole target as well, so a smaller one must be set afterwards. Any Load
// other than Discard and Clear leaves the contents as they are.
void Gpu::SetTarget(const RenderTexture* color, const RenderTexture* depth, Load load, Color clear) {
  const RenderTexture* any = color ? color : depth;
  Tell(glBindFramebuffer, GL_FRAMEBUFFER, FramebufferOf(color, depth));
  state.TargetSize = any ? any->Size() : state.BackSize;
  SetViewport(0, 0, state.TargetSize.x, state.TargetSize.y);
  if (load == Load::Discard) {
    // The parts of framebuffer 0 have names of their own; a texture target, or a back buffer with
    // a number, is a framebuffer object and uses the attachments.
    GLenum parts[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_ATTACHMENT}, ownParts[] = {GL_COLOR, GL_DEPTH};
    Tell(glInvalidateFramebuffer, GL_FRAMEBUFFER, 2, any || state.BackBuffer ? parts : ownParts);
  } else if (load == Load::Clear) {
    // Clearing obeys the write masks, and the last pass may have closed them. They are opened here
    // and forgotten in Told, so the next SetState sets them again.
    Tell(glDepthMask, true);
    Tell(glColorMask, true, true, true, true);
    state.Last.Depth.reset();
    state.Last.Color.reset();
    Tell(glClearColor, clear.r, clear.g, clear.b, clear.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  }
}

void Gpu::SetViewport(int x, int y, int width, int height) { Tell(glViewport, x, y, width, height); }

// Leaves the depth undefined from here on. The attachment's name fits framebuffer objects, so one
// must be bound and not framebuffer 0.
void Gpu::DropDepth() {
  const GLenum depth = GL_DEPTH_ATTACHMENT;
  Tell(glInvalidateFramebuffer, GL_FRAMEBUFFER, 1, &depth);
}

void Gpu::CopyDepth(const RenderTexture& from, const RenderTexture& to) {
  // Both are fetched before either is bound, because making one changes the binding.
  const GLuint source = FramebufferOf(nullptr, &from), target = FramebufferOf(nullptr, &to);
  Tell(glBindFramebuffer, GL_READ_FRAMEBUFFER, source);
  Tell(glBindFramebuffer, GL_DRAW_FRAMEBUFFER, target);
  // The size of the source counts for both, so the target should match it. Afterwards reading and
  // drawing are bound to different framebuffers, and the next SetTarget joins them again.
  const Int2 size = from.Size();
  glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

// The buffer needs room for width x height x 4 bytes. Rows come from the bottom up, and the back
// buffer stays bound.
void Gpu::ReadPixels(Int2 size, uint8_t* rgba) {
  glBindFramebuffer(GL_FRAMEBUFFER, state.BackBuffer);
  glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
}

// --- programs --------------------------------------------------------------------------------------------------------
namespace {

// False when it holds that already.
bool Set(GpuProgram& program, GpuProgram::Value& value, const PropertyBlock::Entry& wanted) {
  // Compared as given, on both sides: a linear colour held here would never equal the next wanted
  // one.
  if (value.Held == wanted.Value && value.Kind == wanted.Kind) return false;
  value.Held = wanted.Value;
  value.Kind = wanted.Kind;
  Mat4 m = wanted.Value;
  if (wanted.Kind == PropertyBlock::Kind::Color) {
    const Color linear = Color{m.m[0], m.m[1], m.m[2], m.m[3]}.ToLinear();
    m = {{linear.r, linear.g, linear.b, linear.a}};
  }
  // The property's own kind decides, not that of the value, so a wrong kind can't write over the
  // rows of its neighbours.
  const size_t rows = value.Property->Value.Kind == PropertyBlock::Kind::Matrix ? 4 : 1;
  // Changes only the copy in memory. The caller sends it with SendRows once its values are in.
  std::memcpy(&program.Rows[size_t(value.Property->Row)], m.m, rows * sizeof(Vec4));
  return true;
}

// Sends the whole block in one call. The program must be in use, and Rows must not be empty.
void SendRows(const GpuProgram& program) {
  Tell(glUniform4fv, program.RowsPlace, GLsizei(program.Rows.size()), &program.Rows[0].x);
}

GpuProgram* Build(const Shader& shader, const Shader::Pass& pass, int number, uint32_t variant,
                  const std::vector<std::string>& files) {
  // Returned even if it can't be linked, then with the name 0: the shader remembers the failure,
  // so it isn't compiled and logged again at every draw.
  auto* program = new GpuProgram{.Pass = number, .Variant = variant, .Context = state.Context};
  ++state.Counts.Compiled;
  // The version has to be the first line of the text, so whatever is added must come after it.
  std::string head = "#version 300 es\nprecision highp float;\nprecision highp sampler2DShadow;\n";
  for (size_t i = 0; i < shader.Keywords().size(); ++i)
    if (variant >> i & 1) head += format("#define {}\n", shader.Keywords()[i]);
  if (variant & Gpu::Skinned) head += "#define SKINNED\n";
  // Left out when there are no values, for an array of size 0 isn't allowed.
  if (shader.Rows()) head += format("uniform vec4 uValues[{}];\n", shader.Rows());
  const std::string vertexText = head + "#define VERTEX\n" + pass.Vertex,
                    fragmentText = head + "#define FRAGMENT\n" + pass.Fragment;
  const KeptProgram kept(format("{}-{}-{:x}", shader.Key, number, variant), vertexText + fragmentText);
  GLuint name = glCreateProgram();
  std::string problem;
  // A kept binary spares the compiling; only when none can be loaded is the text linked and the
  // result stored.
  if (!kept.Load(name)) {
    problem = Link(name, vertexText, fragmentText);
    if (problem.empty()) kept.Store(name);
  }
  if (!problem.empty()) {
    std::string others;  // a message names its file by number
    for (size_t i = 0; i < files.size(); ++i) others += format(", {} is {}", i + 1, files[i]);
    Log::Error(format("content/shaders/{}.glsl, pass {} ({}), can't be used (file 0{}):\n{}", shader.Key, number,
                      pass.Name, others, problem.c_str()));
    glDeleteProgram(name);
    return program;
  }
  program->Name = name;
  UseProgram(name);
  if (GLuint block = glGetUniformBlockIndex(name, "Frame"); block != GL_INVALID_INDEX)
    glUniformBlockBinding(name, block, 0);
  // A program that doesn't use the map has the location -1, which OpenGL ignores without an error.
  // The same holds for the bones.
  glUniform1i(glGetUniformLocation(name, "uShadowMap"), ShadowUnit);
  glUniform1i(glGetUniformLocation(name, "uBones"), BoneUnit);
  GLint count = 0;
  glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char text[128];
    GLint size;
    GLenum type;
    glGetActiveUniform(name, GLuint(i), sizeof text, nullptr, &size, &type, text);
    if (text[0] != '_') continue;  // the others are the engine's own
    // The number of pictures so far is the new one's unit, so this must come before the push_back.
    glUniform1i(glGetUniformLocation(name, text), GLint(program->Pictures.size()));
    program->Pictures.push_back({text, shader.FindProperty(text)});
  }
  program->RowsPlace = glGetUniformLocation(name, "uValues");
  if (program->RowsPlace < 0) return program;
  program->Rows.resize(size_t(shader.Rows()));
  // Every value's default goes into Rows, and Value keeps a pointer to the property, so the
  // shader's list must not move while the program lives.
  for (const Shader::Property& property : shader.Properties()) {
    if (property.Value.Kind == PropertyBlock::Kind::Texture) continue;
    GpuProgram::Value value{&property};
    Set(*program, value, property.Value);
    // While its keyword is off, it has its default.
    if (property.Keyword < 0 || variant >> property.Keyword & 1) program->Values.push_back(value);
  }
  SendRows(*program);
  return program;
}

// A texture counts as default when no picture is given; other values when they equal the shader's
// own.
bool IsDefault(const PropertyBlock::Entry& value, const Shader::Property& property) {
  return property.Value.Kind == PropertyBlock::Kind::Texture ? !value.Picture : value.Value == property.Value.Value;
}

void SetState(const Shader::Pass& pass, bool doubleSided, bool mirrored) {
  Told& last = state.Last;
  // Notes the wanted value and says whether it is new. An empty optional differs from any value,
  // so what is unknown is always set.
  auto change = [](auto& told, auto wanted) { return std::exchange(told, wanted) != wanted; };
  if (change(last.Blend, pass.Blend)) {
    Tell(pass.Blend == Shader::Blend::Off ? glDisable : glEnable, GL_BLEND);
    // Expects colours already multiplied by their alpha. Add and Multiply leave the target's alpha
    // as it was.
    if (pass.Blend == Shader::Blend::Alpha) Tell(glBlendFunc, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (pass.Blend == Shader::Blend::Add) Tell(glBlendFuncSeparate, GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    if (pass.Blend == Shader::Blend::Multiply) Tell(glBlendFuncSeparate, GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
  }
  if (change(last.Depth, pass.Depth)) {
    Tell(pass.Depth == Shader::Depth::Off ? glDisable : glEnable, GL_DEPTH_TEST);
    // Writing is closed both when the pass only tests and when depth is off.
    Tell(glDepthMask, pass.Depth == Shader::Depth::Write);
  }
  if (change(last.Color, pass.Color)) Tell(glColorMask, pass.Color, pass.Color, pass.Color, pass.Color);
  const bool all = pass.Cull == Shader::Cull::Off || doubleSided;
  // Mirroring reverses the order of corners, so the sides trade places: a pass that culls backs
  // must cull GL_FRONT for a mirrored shape. Zero notes that nothing is culled.
  const GLenum culled = all ? 0 : (pass.Cull == Shader::Cull::Front) != mirrored ? GL_FRONT : GL_BACK;
  if (change(last.Culled, culled)) {
    Tell(all ? glDisable : glEnable, GL_CULL_FACE);
    if (!all) Tell(glCullFace, culled);
  }
}

}  // namespace

// Sets the picture of one unit, or the property's fallback, white unless it says black or clear.
// The unit must be below 13, the size of Slots.
void Gpu::Bind(int unit, const Shader::Property* property, const Texture* texture) {
  const std::string_view fallback = property ? std::string_view(property->Picture) : "";
  GLuint name = fallback == "black" ? state.Black : fallback == "clear" ? state.Clear : state.White;
  // Asked even if the slot already holds this texture, because NameOf also sends rows that have
  // changed.
  if (texture) name = NameOf(*texture);
  const bool fromFile = !texture || !texture->_file.empty();  // others have no smaller copies of themselves
  // Sampler 0 lets the texture's own settings count.
  const GLuint sampler = !fromFile ? 0 : property && property->Repeat ? state.Repeating : state.Smooth;
  Told::Slot& slot = state.Last.Slots[unit];
  if (std::exchange(slot.Texture, name) != name) BindTexture(unit, name);
  if (std::exchange(slot.Sampler, sampler) != sampler) Tell(glBindSampler, GLuint(unit), sampler);
}

// Makes everything ready for one draw, except for its shape. When it returns false the program
// can't be used, state is left as it was and the draw should be skipped.
bool Gpu::Use(const Shader& shader, int pass, uint32_t variant, const Material* material, const PropertyBlock* block,
              const PropertyBlock* slotBlock, bool mirrored) {
  // The nearest wins: the block of the slot, then that of the renderer, then the material, then
  // the globals. A null means that the shader's default applies.
  auto find = [&](PropertyId id) -> const PropertyBlock::Entry* {
    if (slotBlock)
      if (const auto* entry = slotBlock->Find(id)) return entry;
    if (block)
      if (const auto* entry = block->Find(id)) return entry;
    if (material)
      if (const auto* entry = material->Values.Find(id)) return entry;
    return state.Globals.Find(id);
  };
  for (size_t i = 0; material && i < shader._keywords.size(); ++i)
    if (material->IsKeywordEnabled(shader._keywords[i])) variant |= 1u << i;
  // A value that differs from its default switches its keyword on by itself: one tied to keyword 2
  // adds 4 to the variant. With the default, the cheaper variant without it will do.
  for (const Shader::Property& property : shader._properties)
    if (property.Keyword >= 0)
      if (const auto* value = find(property.Value.Id); value && !IsDefault(*value, property))
        variant |= 1u << property.Keyword;

  GpuProgram* program = nullptr;
  for (GpuProgram* known : shader._programs)
    if (known->Pass == pass && known->Variant == variant && known->Context == state.Context) program = known;
  // A pass number that doesn't exist throws here.
  const Shader::Pass& source = shader._passes.at(size_t(pass));
  if (!program) shader._programs.push_back(program = Build(shader, source, pass, variant, shader._files));
  if (!program->Name) return false;

  // Uniforms go to the program in use, so this must come before SendRows.
  UseProgram(program->Name);
  for (size_t unit = 0; unit < program->Pictures.size(); ++unit) {
    const auto& [id, property] = program->Pictures[unit];
    const PropertyBlock::Entry* value = find(id);
    Bind(int(unit), property, value ? value->Picture.Get() : nullptr);
  }
  // Uniforms stay with their program, so Rows still matches the card after other programs have
  // run. A value that is no longer given returns to its default here, and one call sends whatever
  // has changed.
  bool changes = false;
  for (GpuProgram::Value& value : program->Values) {
    const PropertyBlock::Entry* given = find(value.Property->Value.Id);
    changes |= Set(*program, value, given ? *given : value.Property->Value);
  }
  if (changes) SendRows(*program);
  SetState(source, material && material->DoubleSided, mirrored);
  return true;
}

// True once any variant of any pass was tried in this context, even one that failed to link.
bool Gpu::Knows(const Shader& shader) {
  return std::ranges::count(shader._programs, state.Context, &GpuProgram::Context);
}

void Gpu::Forget(Shader& shader) {
  // The records are freed in any case, but names are deleted only in the context they came from.
  for (GpuProgram* program : shader._programs) {
    if (state.Ready && program->Name && program->Context == state.Context) glDeleteProgram(program->Name);
    delete program;
  }
  shader._programs.clear();
  state.Last.Program = 0;  // the next program may get its number
}

// Goes over byte for byte, so the layout of FrameData must match the Frame block of the shaders.
void Gpu::SetFrame(const FrameData& frame) {
  Tell(glBindBuffer, GL_UNIFORM_BUFFER, state.FrameBlock);
  glBufferData(GL_UNIFORM_BUFFER, sizeof frame, &frame, GL_STREAM_DRAW);
}

void Gpu::SetShadowMap(const RenderTexture* map) { BindTexture(ShadowUnit, map ? NameOf(*map) : 0); }

// Expects 12 floats a bone, laid out as three texels, 256 bones to a row.
void Gpu::SetBones(std::span<const float> rows) {
  // Rounds up to whole rows: 300 bones give (300 + 255) / 256 = 2.
  int wanted = int(rows.size() / 12 + BonesInRow - 1) / BonesInRow;
  if (wanted > state.BoneRows) {
    if (state.Bones) glDeleteTextures(1, &state.Bones);
    // Grows at least twofold, so a slowly rising number of bones doesn't make a new texture each
    // time. The old contents needn't be copied, as the whole set is sent below.
    state.BoneRows = std::max(wanted, state.BoneRows * 2);
    glGenTextures(1, &state.Bones);
    BindTexture(BoneUnit, state.Bones);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA32F, BonesInRow * 3, state.BoneRows);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  }
  BindTexture(BoneUnit, state.Bones);
  // Splits the upload into whole rows and a remainder: 300 bones are 3600 floats, so one full row
  // and 900 % 768 = 132 texels, the 44 bones left over.
  int full = int(rows.size()) / (12 * BonesInRow), rest = int(rows.size()) / 4 % (3 * BonesInRow);
  if (full) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, BonesInRow * 3, full, GL_RGBA, GL_FLOAT, rows.data());
  if (rest)
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, full, rest, 1, GL_RGBA, GL_FLOAT,
                    rows.data() + size_t(full) * 12 * BonesInRow);
}

// --- shapes ----------------------------------------------------------------------------------------------------------
namespace {

// Still must come first: shapes without bones store only the first StillSize bytes, and
// PointToVertices serves both kinds.
struct PackedVertex {
  StillVertex Still;
  uint8_t Bones[4], Weights[4];
};
constexpr size_t StillSize = sizeof(StillVertex);

// Places 0 to 3 belong to the corner, 4 and 5 to its bones, 6 to 10 to the instance. It is also
// the number of the buffer binding that the instance's values share.
constexpr GLuint FirstOfInstance = 6;

// Records the buffer bound to GL_ARRAY_BUFFER at this moment, in the array bound at this moment;
// both must be right beforehand.
void Attribute(GLuint place, int count, GLenum type, bool normalized, size_t size, size_t offset) {
  glEnableVertexAttribArray(place);
  glVertexAttribPointer(place, count, type, normalized, GLsizei(size), reinterpret_cast<const void*>(offset));
}

// Where the shader finds a corner's values, in vertices of that size.
void PointToVertices(size_t size) {
  Attribute(0, 3, GL_FLOAT, false, size, offsetof(StillVertex, Position));
  // This packed type demands a count of 4, though a normal has three parts.
  Attribute(1, 4, GL_INT_2_10_10_10_REV, true, size, offsetof(StillVertex, Normal));
  Attribute(2, 2, GL_HALF_FLOAT, false, size, offsetof(StillVertex, Uv));
  Attribute(3, 4, GL_HALF_FLOAT, false, size, offsetof(StillVertex, Shade));
}

// Where it finds an instance's values.
void EachOfInstance(auto&& set) {
  // Three rows of a matrix, 16 bytes apart, then the tint as bytes read from 0 to 1, then three
  // floats from Bones on.
  for (GLuint row = 0; row < 3; ++row)
    set(FirstOfInstance + row, 4, GL_FLOAT, false, offsetof(Instance, Rows) + row * 16);
  set(FirstOfInstance + 3, 4, GL_UNSIGNED_BYTE, true, offsetof(Instance, Tint));
  set(FirstOfInstance + 4, 3, GL_FLOAT, false, offsetof(Instance, Bones));
}

// The bound array reads from that one on.
void PointToInstance(int first) {
  const size_t start = size_t(first) * sizeof(Instance);
  // OpenGL ES 3.0 can't start a draw at a later instance, so the array itself is moved: by one
  // call here, or by five new pointers below.
  if (state.MovesInstances)
    return Tell(glBindVertexBuffer, FirstOfInstance, state.Instances, GLintptr(start), GLsizei(sizeof(Instance)));
  Tell(glBindBuffer, GL_ARRAY_BUFFER, state.Instances);
  EachOfInstance([start](GLuint place, int count, GLenum type, GLboolean normalized, size_t offset) {
    Tell(glVertexAttribPointer, place, count, type, normalized, GLsizei(sizeof(Instance)),
         reinterpret_cast<const void*>(start + offset));
  });
}

}  // namespace

// Gives the mesh's record in this context, and builds it at first use: all parts go into one
// vertex buffer and one index buffer, followed by the indices of the outline.
GpuMesh* Gpu::MeshOf(const Mesh& mesh) {
  if (mesh._gl && mesh._gl->Context == state.Context) return mesh._gl;
  // Only the record is left of another context; its buffers went with that.
  delete mesh._gl;
  auto* made = mesh._gl = new GpuMesh;
  made->Context = state.Context;
  made->Skinned = !mesh.Bones().empty();
  size_t size = made->Skinned ? sizeof(PackedVertex) : StillSize;
  std::vector<uint8_t> vertices;
  std::vector<uint32_t> indices;
  for (size_t p = 0; p < mesh.Parts().size(); ++p) {
    const ModelFile::Mesh& part = *mesh.Parts()[p];
    // Parts count their corners from 0, so their indices are moved up by the corners before them.
    uint32_t first = uint32_t(vertices.size() / size);
    GpuMesh::SmallPart& small = made->Small.emplace_back();
    const bool isSmall = !made->Skinned && part.Vertices.size() <= MostJoined;
    for (const ModelFile::Vertex& from : part.Vertices) {
      PackedVertex to{{from.Position,
                       PackNormal(from.Normal),
                       {Half(from.Uv.x), Half(from.Uv.y)},
                       {Half(from.Shade.r), Half(from.Shade.g), Half(from.Shade.b), Half(from.Shade.a)}},
                      {},
                      {}};
      int left = 255;
      // Runs from the last weight down to the first, which takes what is left, so the bytes always
      // add up to 255. Weights of 0.6 and 0.4 give 102 for the second and 153 for the first.
      for (size_t k = 4; k-- > 0 && made->Skinned;) {
        // A part numbers its bones for itself; the table turns that into the mesh's numbers. A
        // part without a table hangs on bone 0.
        to.Bones[k] = mesh._boneNumbers[p].empty() ? 0 : mesh._boneNumbers[p][from.Bones[k]];
        left -= to.Weights[k] = uint8_t(k ? std::lround(from.Weights[k] * 255) : left);
      }
      const auto* bytes = reinterpret_cast<const uint8_t*>(&to);
      vertices.insert(vertices.end(), bytes, bytes + size);
      if (isSmall) small.Vertices.push_back(to.Still);
    }
    if (isSmall) small.Indices = part.Indices;
    // Parts follow each other without gaps, which lets DrawMesh draw several neighbours as one
    // range.
    made->Parts.push_back({int(indices.size()), int(part.Indices.size())});
    for (uint32_t index : part.Indices) indices.push_back(first + index);
  }
  std::unordered_map<std::string_view, uint32_t> corners;
  std::vector<uint8_t> places;  // position and bones of each vertex
  // With bones, their numbers and weights belong to the place too: corners that coincide at rest
  // but move apart must not be joined.
  size_t placeSize = sizeof(Vec3) + size - StillSize, count = vertices.size() / size;
  for (size_t i = 0; i < count; ++i) {
    const uint8_t* vertex = &vertices[i * size];
    places.insert(places.end(), vertex, vertex + sizeof(Vec3));
    places.insert(places.end(), vertex + StillSize, vertex + size);
  }
  made->Outline = {int(indices.size()), int(indices.size())};
  // Stops at the count noted before, since the list grows inside the loop.
  for (int i = 0; i < made->Outline.Count; ++i) {
    uint32_t index = indices[size_t(i)];
    // The keys are views into places, which therefore must be complete and not move any more.
    std::string_view place(reinterpret_cast<char*>(&places[index * placeSize]), placeSize);
    // The first corner found at a place stands for the others there. A cube with 24 corners still
    // has 36 indices in its outline, but they name only 8 corners.
    indices.push_back(corners.emplace(place, index).first->second);
  }

  glGenVertexArrays(1, &made->Array);
  BindArray(made->Array);
  glGenBuffers(1, &made->Vertices);
  glBindBuffer(GL_ARRAY_BUFFER, made->Vertices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size()), vertices.data(), GL_STATIC_DRAW);
  glGenBuffers(1, &made->Indices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, made->Indices);
  // With 65536 corners the highest index is 65535, which still fits into 16 bits.
  made->Large = count > 65536;
  std::vector<uint16_t> halves;
  if (!made->Large)
    for (uint32_t index : indices) halves.push_back(uint16_t(index));
  const auto bytes = made->Large ? std::as_bytes(std::span(indices)) : std::as_bytes(std::span(halves));
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(bytes.size()), bytes.data(), GL_STATIC_DRAW);
  PointToVertices(size);
  if (made->Skinned) {
    // Bone numbers arrive as whole values, weights divided by 255.
    Attribute(4, 4, GL_UNSIGNED_BYTE, false, size, offsetof(PackedVertex, Bones));
    Attribute(5, 4, GL_UNSIGNED_BYTE, true, size, offsetof(PackedVertex, Weights));
  }
  EachOfInstance([](GLuint place, int count, GLenum type, GLboolean normalized, size_t offset) {
    glEnableVertexAttribArray(place);
    // Must come before glVertexAttribBinding, because setting a divisor ties the place back to a
    // binding of its own number. Without glBindVertexBuffer the pointers are left to
    // PointToInstance.
    glVertexAttribDivisor(place, 1);
    if (!state.MovesInstances) return;
    glVertexAttribFormat(place, count, type, normalized, GLuint(offset));
    glVertexAttribBinding(place, FirstOfInstance);
  });
  return made;
}

void Gpu::Forget(const Mesh& mesh) {
  if (mesh._gl && state.Ready && mesh._gl->Context == state.Context) {
    // Deleting the bound array unbinds it, and a new one may get its number; BindArray would then
    // wrongly skip it.
    if (state.Last.Array == mesh._gl->Array) state.Last.Array = 0;
    glDeleteVertexArrays(1, &mesh._gl->Array);
    glDeleteBuffers(1, &mesh._gl->Vertices);
    glDeleteBuffers(1, &mesh._gl->Indices);
  }
  delete mesh._gl;
  mesh._gl = nullptr;
}

// The buffer keeps its name, so arrays that already point into it stay valid.
void Gpu::SetInstances(std::span<const Instance> instances) {
  Fill(GL_ARRAY_BUFFER, state.Instances, instances.data(), instances.size_bytes());
}

// A part below 0 draws the outline, and parts must then be 1. SetInstances must already have sent
// the instances from firstInstance on.
void Gpu::DrawMesh(const Mesh& mesh, int part, int parts, int firstInstance, int count) {
  GpuMesh& shape = *MeshOf(mesh);
  BindArray(shape.Array);
  // Where an array reads from is remembered by the array itself, so this is noted for each mesh
  // and not in Told.
  if (std::exchange(shape.FirstInstance, firstInstance) != firstInstance) PointToInstance(firstInstance);
  GpuMesh::Range range = part < 0 ? shape.Outline : shape.Parts[size_t(part)];
  for (int more = 1; more < parts; ++more) range.Count += shape.Parts[size_t(part + more)].Count;
  glDrawElementsInstanced(GL_TRIANGLES, range.Count, shape.Large ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT,
                          reinterpret_cast<const void*>(size_t(range.First) * (shape.Large ? 4 : 2)), count);
  ++state.Counts.Draws;
  state.Counts.Triangles += range.Count / 3 * count;
}

// Whether copies are cheaper to join into one buffer. A cube of 24 corners passes with 20 copies,
// 480 corners, but not with 21. With at least one copy, whatever passes also has its parts at hand
// in Small.
bool Gpu::IsSmall(const Mesh& mesh, int part, int parts, int count) {
  if (!mesh.Bones().empty()) return false;
  const auto all = part < 0 ? mesh.Parts() : mesh.Parts().subspan(size_t(part), size_t(parts));
  size_t corners = 0;
  for (const ModelFile::Mesh* each : all) corners += each->Vertices.size();
  return corners * size_t(count) <= MostJoined;
}

// Puts copies of a small shape, already moved to their places, behind those gathered before. Ask
// IsSmall first: parts that are too large have nothing in Small and would vanish. The result is
// the number of indices added, so a running sum gives the first index for DrawJoined.
int Gpu::Join(const Mesh& mesh, int part, int parts, std::span<const Instance> places, bool shadows) {
  const std::span<const GpuMesh::SmallPart> all = MeshOf(mesh)->Small;
  auto& [vertices, indices] = state.ToJoin;
  const size_t before = indices.size();
  for (const Instance& place : places) {
    const float* m = place.Rows;
    const Vec3 x{m[0], m[1], m[2]}, y{m[4], m[5], m[6]}, z{m[8], m[9], m[10]};
    // Across each pair of axes, as in mesh.glslh, and no longer than what a corner can hold.
    Vec3 nx = Cross(y, z), ny = Cross(z, x), nz = Cross(x, y);
    // Dividing by the longest keeps each part within 511 and so within its 10 bits. Stretching x
    // by 2 gives lengths 1, 2 and 2, which become 0.5, 1 and 1, so normals lean away from the
    // stretched axis as they should. The tiny lower bound prevents a division by 0 for shapes
    // shrunk to nothing.
    const float longest = std::sqrt(std::max({nx.SqrLength(), ny.SqrLength(), nz.SqrLength(), 1e-20f}));
    nx = nx / longest, ny = ny / longest, nz = nz / longest;
    for (const GpuMesh::SmallPart& small : part < 0 ? all : all.subspan(size_t(part), size_t(parts))) {
      const size_t first = vertices.size(), start = indices.size();
      vertices.insert(vertices.end(), small.Vertices.begin(), small.Vertices.end());
      for (StillVertex& corner : std::span(vertices).subspan(first)) {
        const Vec3 at = corner.Position;
        corner.Position = {Dot(x, at) + m[3], Dot(y, at) + m[7], Dot(z, at) + m[11]};
        // Shadows use none of the looks, so the normal may stay as it was.
        if (shadows) continue;
        const Vec3 normal = PackedParts(corner.Normal);
        corner.Normal = PackParts({Dot(nx, normal), Dot(ny, normal), Dot(nz, normal)});
      }
      indices.insert(indices.end(), small.Indices.begin(), small.Indices.end());
      // The copy's indices count from its own first corner: a second cube of 24 corners has 24
      // added.
      for (uint32_t& index : std::span(indices).subspan(start)) index += uint32_t(first);
    }
  }
  return int(indices.size() - before);
}

// Call it after the last Join and before the first DrawJoined. With nothing gathered it sends
// nothing.
void Gpu::SetJoined() {
  auto& [vertices, indices] = state.ToJoin;
  if (indices.empty()) return;
  if (!state.JoinedArray) {
    // The corners are already in place, but the shaders still expect an instance, so they get one
    // whose matrix changes nothing.
    const Instance itself{.Rows = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0}};
    GLuint place = 0;
    glGenVertexArrays(1, &state.JoinedArray);
    glGenBuffers(1, &state.Joined);
    glGenBuffers(1, &state.JoinedIndices);
    glGenBuffers(1, &place);
    BindArray(state.JoinedArray);
    glBindBuffer(GL_ARRAY_BUFFER, state.Joined);
    PointToVertices(StillSize);
    // Pointers keep the buffer that was bound when they were set, so the corners' had to be set
    // before this switch.
    glBindBuffer(GL_ARRAY_BUFFER, place);
    glBufferData(GL_ARRAY_BUFFER, sizeof itself, &itself, GL_STATIC_DRAW);
    EachOfInstance([](GLuint value, int count, GLenum type, GLboolean normalized, size_t offset) {
      Attribute(value, count, type, normalized, sizeof(Instance), offset);
      glVertexAttribDivisor(value, 1);
    });
  }
  BindArray(state.JoinedArray);
  Fill(GL_ARRAY_BUFFER, state.Joined, vertices.data(), vertices.size() * sizeof(StillVertex));
  Fill(GL_ELEMENT_ARRAY_BUFFER, state.JoinedIndices, indices.data(), indices.size() * sizeof(uint32_t));
  // Emptied for the next round, while the vectors keep their memory.
  vertices.clear();
  indices.clear();
}

// Indices of joined shapes always have 32 bits, so the offset is four bytes each. The single
// instance is the one made in SetJoined.
void Gpu::DrawJoined(int firstIndex, int count) {
  BindArray(state.JoinedArray);
  glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(firstIndex) * 4),
                          1);
  ++state.Counts.Draws;
  state.Counts.Triangles += count / 3;
}

void Gpu::SetStream(std::span<const StreamVertex> vertices, std::span<const uint32_t> indices) {
  // Must come first, as filling the index buffer also binds it to the current array.
  BindArray(state.StreamArray);
  Fill(GL_ARRAY_BUFFER, state.Stream, vertices.data(), vertices.size_bytes());
  Fill(GL_ELEMENT_ARRAY_BUFFER, state.StreamIndices, indices.data(), indices.size_bytes());
}

void Gpu::DrawStream(int firstIndex, int count) {
  BindArray(state.StreamArray);
  glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(firstIndex) * 4));
  ++state.Counts.Draws;
  state.Counts.Triangles += count / 3;
}

// Three corners without any attributes: the vertex shader has to work out their positions from
// their number.
void Gpu::DrawFullScreen() {
  BindArray(state.EmptyArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  ++state.Counts.Draws;
}

// Limits drawing to a rectangle, or lifts the limit when given null.
void Gpu::SetClip(const Rect* pixels) {
  const bool clips = pixels;
  if (std::exchange(state.Last.Clips, clips) != clips) Tell(clips ? glEnable : glDisable, GL_SCISSOR_TEST);
  if (!clips) return;
  // Rounds outwards, so pixels that are partly covered are drawn: from 10.4 to 20.2 gives left 10
  // and a width of 21 - 10 = 11. A negative size would be an error, so it becomes 0.
  int left = int(std::floor(pixels->x)), bottom = int(std::floor(pixels->y));
  Tell(glScissor, left, bottom, std::max(0, int(std::ceil(pixels->Right())) - left),
       std::max(0, int(std::ceil(pixels->Top())) - bottom));
}

// The -1 says that the name ends with a zero. Each scope needs its EndScope, as the driver keeps
// them in a stack.
void Gpu::BeginScope(const char* name) {
  if (state.Scopes) glPushDebugGroupKHR(GL_DEBUG_SOURCE_APPLICATION_KHR, 0, -1, name);
}
void Gpu::EndScope() {
  if (state.Scopes) glPopDebugGroupKHR();
}

}  // namespace engine
