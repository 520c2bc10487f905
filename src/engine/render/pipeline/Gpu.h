#pragma once

#include <span>

#include "engine/render/pipeline/RenderPass.h"
#include "engine/render/resources/Material.h"

namespace engine {

class Mesh;

// What every shader may read while a camera's picture is drawn; the block `Frame` in content/shaders/frame.glslh.
struct FrameData {
  static constexpr int Lights = 4;
  Mat4 ViewProjection, View;
  Mat4 Shadow[2];     // from the world into each half of the shadow map
  Vec4 Camera;        // position; seconds of game time
  Vec4 Screen;        // width, height, 1 / width, 1 / height
  Vec4 SunDirection;  // towards the sun; 1 when it casts shadows
  Vec4 SunColor;
  Vec4 SkyLight, GroundLight, Rim;
  Vec4 FogColor;               // density at the base height
  Vec4 FogSun;                 // colour towards the sun; how narrow it is
  Vec4 Fog;                    // start, fall-off with height, base height, most
  Vec4 ShadowRange;            // where each half of the map ends in metres, blur in texels, size of a texel in the map
  Vec4 ShadowSlope;            // from a surface's tilt to the change of depth across each half
  Vec4 LightPosition[Lights];  // range
  Vec4 LightColor[Lights];
  Vec4 LightCount;
};

// One copy of a mesh in the world.
struct Instance {
  float Rows[12];       // the upper three rows of its matrix
  uint32_t Tint = ~0u;  // sRGB, multiplied with its material
  float Bones = 0;      // where its bones begin
  float Turned = 1;     // -1 when it is mirrored
  float Shaded = 1;     // 0 when no shadows fall on it
};

// A corner of what is made anew for every frame: particles, lines, canvases.
struct StreamVertex {
  Vec3 Position;
  Vec2 Uv;
  uint32_t Color = ~0u;  // sRGB, red in the lowest byte
};

// The only door to OpenGL. Everything here is harmless without a window: then nothing is drawn.
class Gpu {
 public:
  static bool Ready();
  static void Start(uint32_t backBuffer, Int2 size);  // the window has made a context
  static void Stop();
  static void SetBackBuffer(uint32_t framebuffer, Int2 size);

  static size_t BytesOf(TextureFormat format);
  static uint32_t NameOf(const Texture& texture);                // with its latest pixels
  static void Upload(std::span<const Texture* const> textures);  // now, their files read side by side
  static bool Knows(const Shader& shader);                       // something has been drawn with it
  static void Forget(const Texture& texture);
  static void Forget(Shader& shader);
  static void Forget(const Mesh& mesh);
  static struct GpuMesh* MeshOf(const Mesh& mesh);

  // --- where to draw; no colour and no depth is the back buffer ---
  static void SetTarget(const RenderTexture* color, const RenderTexture* depth = nullptr, Load load = Load::Keep,
                        Color clear = Color::Clear);
  static void SetViewport(int x, int y, int width, int height);
  static void CopyDepth(const RenderTexture& from, const RenderTexture& to);  // of the same size
  static void DropDepth();  // nobody reads the target's any more: a phone's chip then need not write it to memory
  static void ReadPixels(Int2 size, uint8_t* rgba);  // of the back buffer, from the bottom up

  // --- how to draw ---
  enum Variant : uint32_t { Plain = 0, Skinned = 1u << 30 };
  static void SetFrame(const FrameData& frame);
  static PropertyBlock& Globals();  // read by every shader that has such a property
  static void SetShadowMap(const RenderTexture* map);
  static void SetBones(std::span<const float> rows);  // 12 floats a bone
  // The pass's state and values: the slot's block wins over the renderer's, that over the material's. False when the
  // shader can't be used; that was said once.
  static bool Use(const Shader& shader, int pass, uint32_t variant, const Material* material,
                  const PropertyBlock* block = nullptr, const PropertyBlock* slotBlock = nullptr,
                  bool mirrored = false);

  // --- what to draw ---
  static void SetInstances(std::span<const Instance> instances);
  // So many parts from that one on; -1 is the whole shape, for shadows.
  static void DrawMesh(const Mesh& mesh, int part, int parts, int firstInstance, int count);
  // Small shapes as one: the processor moves their corners, which costs less than a draw for each.
  static bool IsSmall(const Mesh& mesh, int part, int parts, int count);
  // Says how many indices it adds.
  static int Join(const Mesh& mesh, int part, int parts, std::span<const Instance> places, bool shadows);
  static void SetJoined();  // hands over all of them; the next ones begin anew
  static void DrawJoined(int firstIndex, int count);
  static void SetStream(std::span<const StreamVertex> vertices, std::span<const uint32_t> indices);
  static void DrawStream(int firstIndex, int count);
  static void DrawFullScreen();             // one triangle
  static void SetClip(const Rect* pixels);  // null: no clip

  static void BeginScope(const char* name);  // for frame debuggers
  static void EndScope();

  struct Counts {
    int Draws = 0, Triangles = 0, Compiled = 0;
    int Calls = 0;  // that set the card's state
  };
  static Counts& Count();

 private:
  static std::vector<uint8_t> ReadLevels(const Texture& texture);  // on any thread
  static void Make(const Texture& texture, std::span<const uint8_t> levels);
  static void Bind(int unit, const Shader::Property* property, const Texture* texture);
};

}  // namespace engine
