/*
 * Settles which quality level the game draws at, and hands shader globals, extra draws and counts
 * between game code and the layer that drives the card. The settings load on first use and the
 * first level comes from them, so Quality() and SetLevel() work without a set-up call.
 */
#include "engine/render/Graphics.h"

#include "engine/render/pipeline/Gpu.h"
#include "engine/render/pipeline/Pipeline.h"

namespace engine {

namespace {
// Below zero until Level() first settles it, then an index into Settings().Levels. SetLevel()
// changes only this, not the settings' own Level.
int level = -1;
}

Event<int> Graphics::LevelChanged;

GraphicsSettings& Graphics::Settings() {
  static GraphicsSettings* settings = nullptr;
  if (!settings) {
    if (Assets::Exists(IdOf<GraphicsSettings>(), "graphics")) settings = Assets::Load<GraphicsSettings>("graphics");
    if (!settings) settings = new GraphicsSettings;
    // Quality() indexes this list, and the clamps need an upper bound of at least 0, so it must
    // not stay empty.
    if (settings->Levels.empty()) settings->Levels.emplace_back().Name = "Standard";
  }
  return *settings;
}

int Graphics::Level() {
  if (level < 0) level = Clamp(Settings().Level, 0, int(Settings().Levels.size()) - 1);
  return level;
}

const QualityLevel& Graphics::Quality() { return Settings().Levels[size_t(Level())]; }

void Graphics::SetLevel(int wanted) {
  wanted = Clamp(wanted, 0, int(Settings().Levels.size()) - 1);
  // Level() also settles a level that is still -1, so listeners hear only of a real change.
  if (wanted == Level()) return;
  level = wanted;
  LevelChanged.Raise(level);
}

PropertyBlock& Graphics::Globals() { return Gpu::Globals(); }

void Graphics::Draw(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places, int layer) {
  if (places.size() > 1023)
    throw std::runtime_error(format("{} copies are too many for one call; 1023 are the most", places.size()));
  if (Gpu::Ready()) Pipeline::Hand(mesh, part, material, places, layer);
}

Graphics::Counts Graphics::LastFrame() {
  const Gpu::Counts& last = Gpu::Count();
  return {last.Draws, last.Triangles, last.Compiled, last.Calls};
}

void QualityLevel::Describe(Type<QualityLevel>& type) {
  type.Field("Name", &QualityLevel::Name);
  type.Field("Scale", &QualityLevel::Scale);
  type.Field("Smooth", &QualityLevel::Smooth);
  type.Field("ShadowSize", &QualityLevel::ShadowSize);
  type.Field("SoftSmoke", &QualityLevel::SoftSmoke);
}

void GraphicsSettings::Describe(Type<GraphicsSettings>& type) {
  type.Base<DataAsset>();
  type.Field("Levels", &GraphicsSettings::Levels);
  type.Field("Level", &GraphicsSettings::Level);
  type.Field("Features", &GraphicsSettings::Features);
}

}  // namespace engine
