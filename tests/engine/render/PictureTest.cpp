/*
 * Draws small scenes into a window off the screen and judges them by their pixels and by the
 * number of draws. A test opens its window before it makes materials, runs a frame, and then reads
 * the picture or the counts of the last frame while the window is still open. Draws are mostly
 * compared with an earlier count from the same scene, so that the sky and other fixed costs drop
 * out. Helpers near the top read and compare pictures, and some renderer features add passes of
 * their own or watch the frames go by.
 */
#include "engine/base/Pictures.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/Window.h"
#include "engine/render/pipeline/CanvasPainter.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "engine/ui/RectTransform.h"
#include "tests/World.h"

#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <chrono>
#include <map>
#include <thread>

namespace {

struct Pixels {
  // Data is sized from Size, so Size has to stay declared before it.
  Int2 Size = Screen::Size();
  std::vector<uint8_t> Data = std::vector<uint8_t>(size_t(Size.x * Size.y * 4));
  // Reads the picture as it is at this moment, so it must be made after the frame and before the
  // window is closed. It doesn't follow later frames.
  Pixels() { Gpu::ReadPixels(Size, Data.data()); }
  Color At(Vec2 at) const {
    // Four bytes a pixel, row after row from the bottom: in a picture 240 wide, (10, 10) begins at
    // byte (10 * 240 + 10) * 4 = 9640. The point must lie inside the picture. Alpha is left out
    // and given as 1.
    const uint8_t* p = &Data[size_t((int(at.y) * Size.x + int(at.x)) * 4)];
    return {float(p[0]) / 255, float(p[1]) / 255, float(p[2]) / 255, 1};
  }
  // Takes what WorldToScreen returns as it is; the depth in z isn't used.
  float Bright(Vec3 at) const {
    Color c = At({at.x, at.y});
    return (c.r + c.g + c.b) / 3;
  }
};

// A white floor, a wall that the sun stands behind on the left, and a red canvas in the lower left corner.
void CheckLightShadowAndCanvas() {
  ASSERT_TRUE(Window::Open({.Size = {240, 200}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Sun", "turn": [45, 90, 0], "components": [ { "type": "Light", "Intensity": 0.8 } ] },
    { "name": "Eye", "at": [0.5, 8, -8], "turn": [45, 0, 0], "components": [ { "type": "Camera" } ] },
    { "name": "Floor", "components": [ { "type": "MeshRenderer" } ] },
    { "name": "Wall", "components": [ { "type": "MeshRenderer" } ] } ] })");
  auto floor = Mesh::Create({{-20, 0, -20}, {-20, 0, 20}, {20, 0, 20}, {20, 0, -20}}, {0, 1, 2, 0, 2, 3});
  // The wall stands at x = 0 and is 2 high. The sun shines down at 45 degrees towards +x, so the
  // shadow covers the floor from x = 0 to 2: a place at -3 is lit, one at 1 shaded and one at 3.5
  // lit again.
  auto wall = Mesh::Create({{0, 0, -2}, {0, 2, -2}, {0, 2, 2}, {0, 0, 2}}, {0, 1, 2, 0, 2, 3});
  auto white = Material::Create(Shader::Find("lit"));
  // The wall is a single sheet whose front looks towards +x, away from the sun, so its back has to
  // count as well.
  white->DoubleSided = true;
  for (auto [name, mesh] : {std::pair("/Floor", floor.get()), std::pair("/Wall", wall.get())}) {
    auto* renderer = Scenes::FindObject(name)->Get<MeshRenderer>();
    renderer->Mesh = mesh;
    renderer->Materials = {white.get()};
  }
  // Static, because the lambda below captures nothing and runs when the frame draws, which can be
  // after this function's own variables are gone.
  static const CanvasVertex Corners[] = {
      {{0, 0}, {}, 0xff0000ff}, {{0, 20}, {}, 0xff0000ff}, {{30, 20}, {}, 0xff0000ff}, {{30, 0}, {}, 0xff0000ff}};
  static const uint16_t Indices[] = {0, 1, 2, 0, 2, 3};
  Frame::At(
      Step::Draw,
      [] {
        CanvasPainter::Begin(Screen::Size());
        CanvasPainter::Draw(nullptr, Corners, Indices);
        CanvasPainter::End();
      },
      2000);
  Frame::Run();

  Pixels pixels;
  Camera* camera = Camera::Main();
  auto bright = [&](Vec3 at) { return pixels.Bright(camera->WorldToScreen(at)); };
  float lit = bright({-3, 0, 0}), shaded = bright({1, 0, 0}), beyond = bright({3.5f, 0, 0});
  EXPECT_GT(lit, 0.4f);
  EXPECT_LT(shaded, lit * 0.85f);
  EXPECT_GT(shaded, 0.08f);         // never black
  EXPECT_NEAR(beyond, lit, 0.06f);  // as long as the wall is high
  EXPECT_EQ(pixels.At({10, 10}), (Color{1, 0, 0, 1}));
  EXPECT_NE(pixels.At({40, 10}), (Color{1, 0, 0, 1}));

  // A block changes this renderer alone, without a new material.
  PropertyBlock green;
  green.Set("_BaseColor", Color{0, 1, 0, 1});
  Scenes::FindObject("/Floor")->Get<MeshRenderer>()->SetBlock(green);
  Frame::Run();
  Vec3 at = camera->WorldToScreen({-3, 0, 0});
  // Needs new Pixels, as the ones above still hold the first frame.
  Color seen = Pixels().At({at.x, at.y});
  EXPECT_GT(seen.g, seen.r * 1.3f);
  Window::Close();
}

TEST(Picture, LightShadowAndCanvasAreWhereTheyBelong) { CheckLightShadowAndCanvas(); }

TEST(Picture, CardsOfOpenGles30ShowTheSame) {
  // Mesa reads this when a context is made, so it has to be set before the window opens. Other
  // drivers ignore it and show the same test again.
  setenv("MESA_GLES_VERSION_OVERRIDE", "3.0", 1);
  CheckLightShadowAndCanvas();
}

// A start compiles, and writes anew, only what isn't there as this card made it.
TEST(Picture, ProgramsAreKeptBetweenStarts) {
  const std::filesystem::path folder = Preferences::Folder() / "programs";
  // One start of the game: a window of its own, the whole check and a little time after it. It
  // returns when each kept program was last written, so two equal maps mean that no file was
  // added, removed or written anew.
  auto start = [&] {
    CheckLightShadowAndCanvas();
    RunFor(0.1f);
    std::map<std::filesystem::path, std::filesystem::file_time_type> written;
    for (const auto& file : std::filesystem::directory_iterator(folder)) written[file] = file.last_write_time();
    return written;
  };
  // The driver can be asked for its formats only while there is a context, and this window is
  // opened for that alone.
  ASSERT_TRUE(Window::Open({.Size = {16, 16}, .Offscreen = true}));
  GLint formats = 0;
  glGetIntegerv(GL_NUM_PROGRAM_BINARY_FORMATS, &formats);
  if (!formats) GTEST_SKIP() << "this driver hands out no programs";
  const auto first = start();
  EXPECT_EQ(start(), first);

  // Three ways for a file to be wrong: one bit changed in its middle, its end missing, and whole
  // but belonging to another program. The files are taken from both ends of the map, so at least
  // three are needed for them to be different ones.
  const std::filesystem::path damaged = first.begin()->first, cut = std::next(first.begin())->first,
                              foreign = first.rbegin()->first;
  // Read before anything is damaged, as it is both what the first file must become again and the
  // wrong content for the third.
  const std::string whole = ReadFile(damaged);
  std::string text = whole;
  text[text.size() / 2] ^= 1;
  ReplaceFile(damaged, text);
  ReplaceFile(cut, ReadFile(cut).substr(0, 40));
  ReplaceFile(foreign, whole);
  start();
  // The start must have seen through all three and made them anew; compiled again, the first
  // program gives the very same bytes.
  EXPECT_EQ(ReadFile(damaged), whole);
  EXPECT_GT(ReadFile(cut).size(), 40);
  EXPECT_NE(ReadFile(foreign), whole);
}

// A lamp's model holds the light that lies round its foot.
TEST(Picture, LightThrowsNoShadow) {
  ASSERT_TRUE(Window::Open({.Size = {240, 200}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Sun", "turn": [60, 90, 0], "components": [ { "type": "Light" } ] },
    { "name": "Eye", "at": [0, 4, 0], "turn": [90, 0, 0], "components": [ { "type": "Camera" } ] },
    { "name": "Field", "template": "models/refinery/field" },
    { "name": "Lamp", "template": "models/refinery/lamp" } ] })");
  // Looks at one fixed pixel with the lamp's shadow off and on. Nothing else changes between the
  // two frames, so any difference would be that shadow.
  auto bright = [](ShadowMode mode) {
    Scenes::FindObject("/Lamp")->Get<MeshRenderer>()->CastShadows = mode;
    Frame::Run();
    return Pixels().Bright({60, 100, 0});
  };
  float lit = bright(ShadowMode::Off);
  EXPECT_NEAR(bright(ShadowMode::On), lit, 0.01f);
  Window::Close();
}

// Nine small textures, each in a shade of its own and half covered by the next, and the first one once more over the
// last: eight are one draw.
TEST(Picture, CanvasesSaveDrawsButKeepWhatIsOnTop) {
  ASSERT_TRUE(Window::Open({.Size = {1000, 10}, .Offscreen = true}));
  std::vector<std::unique_ptr<Texture>> shades;
  for (uint32_t i = 0; i < 9; ++i) {
    // Three pixels are enough for both sizes of texture. The shade is in the red byte, from 0 to 8
    // * 25 = 200.
    const uint32_t color = 0xff000000 | i * 25, row[] = {color, color, color};
    shades.push_back(Texture::Create({i % 2 ? 3 : 1, 1}));  // both kinds, one more than a draw has room for
    shades.back()->SetPixels(0, 0, shades.back()->Size(), row);
  }
  auto put = [&](size_t shade, float x) {
    const CanvasVertex corners[] = {{{x, 0}, {}}, {{x, 10}, {}}, {{x + 20, 10}, {}}, {{x + 20, 0}, {}}};
    const uint16_t indices[] = {0, 1, 2, 0, 2, 3};
    CanvasPainter::Draw(shades[shade].get(), corners, indices);
  };
  // No frame is run here that would begin a new count, so the counts are emptied by hand.
  Gpu::Count() = {};
  CanvasPainter::Begin(Screen::Size());
  for (size_t i = 0; i < 9; ++i) put(i, float(i) * 10);
  // Its texture is already in the first draw, but it may not be moved there: shade 8 would then
  // lie over it.
  put(0, 90);
  CanvasPainter::End();
  EXPECT_EQ(Graphics::LastFrame().Draws, 2);
  const Pixels pixels;
  // Quads are 20 wide and begin 10 apart, so at each of these points the later one must show. At
  // 85 that is shade 8 with 200, and at 95 it is shade 0 again. Adding a half rounds to the
  // nearest byte.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(int(pixels.At({float(i) * 10 + 5, 5}).r * 255 + 0.5f), i % 9 * 25) << i;
  Window::Close();
}

// Each row is a panel with a picture and letters on it.
TEST(Picture, ATablesRowsCostNoDrawsOfTheirOwn) {
  ASSERT_TRUE(Window::Open({.Size = {300, 90}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [ { "name": "Table", "components": [ { "type": "Canvas" } ], "objects": [
    { "name": "Row", "components": [ { "type": "RectTransform", "Anchors": [0, 0, 1, 0.3], "Size": [0, 0] }, { "type": "Image" } ],
      "objects": [
        { "name": "Picture", "components": [
          { "type": "RectTransform", "Anchors": [0.02, 0.2, 0.08, 0.8], "Size": [0, 0] }, { "type": "Image", "Sprite": "fx/dust" } ] },
        { "name": "Name", "components": [
          { "type": "RectTransform", "Anchors": [0.2, 0, 1, 1], "Size": [0, 0] }, { "type": "Text", "Text": "A" } ] } ] } ] } ] })");
  auto draws = [] {
    Frame::Run();
    return Graphics::LastFrame().Draws;
  };
  // What a single row costs with its panel, picture and letters, whatever that number is.
  const int one = draws();
  Object* row = Scenes::FindObject("/Table/Row");
  // Rows are 0.3 high and begin at 0, 0.33 and 0.66, so none covers another and their panels,
  // pictures and letters can be gathered across rows.
  for (float bottom : {0.33f, 0.66f}) {
    auto* area = RectTransform::Of(Object::Instantiate(row, row->Parent()));
    area->SetAnchors({0, bottom}, {1, bottom + 0.3f});
  }
  EXPECT_EQ(draws(), one);
  Window::Close();
}

TEST(Picture, PartsThatLookAlikeAreOneDraw) {
  ASSERT_TRUE(Window::Open({.Size = {100, 100}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Eye", "components": [ { "type": "Camera" } ] },
    { "name": "Crate", "at": [0, 0, 5], "components": [ { "type": "MeshRenderer" } ] } ] })");
  auto* crate = Scenes::FindFirst<MeshRenderer>();
  crate->Mesh = Assets::Load<Mesh>("crate:Crate");
  const auto one = Material::Create(Shader::Find("lit")), other = Material::Create(Shader::Find("lit"));
  // The two materials share a shader, and one differing value must be enough to keep them apart.
  other->Set("_Metallic", 0.5f);
  auto drawsWith = [&](std::vector<Ref<Material>> materials) {
    crate->Materials = std::move(materials);
    Frame::Run();
    return Graphics::LastFrame().Draws;
  };
  // One material for all three parts is the least it can cost. Each change of material from one
  // part to the next then adds a draw: one for A B B, and two for A B A, where the outer parts
  // aren't joined across the middle one.
  const int together = drawsWith({one.get(), one.get(), one.get()});
  EXPECT_EQ(drawsWith({one.get(), other.get(), other.get()}), together + 1);
  EXPECT_EQ(drawsWith({one.get(), other.get(), one.get()}), together + 2);
  Window::Close();
}

// Compares two pictures of the same size pixel by pixel. Seen counts what differs at all from the
// first picture's lower left pixel, which must therefore show the background; it guards against
// two empty pictures passing as alike. Differing allows each channel to be off by 3 of 255, for
// rounding.
struct Likeness {
  int Seen = 0, Differing = 0;  // pixels
  Likeness(const Pixels& a, const Pixels& b) {
    for (size_t i = 0; i < a.Data.size(); i += 4) {
      auto differ = [&](const uint8_t* p, const uint8_t* q, int most) {
        return std::abs(p[0] - q[0]) > most || std::abs(p[1] - q[1]) > most || std::abs(p[2] - q[2]) > most;
      };
      Seen += differ(&a.Data[i], &a.Data[0], 0);
      Differing += differ(&a.Data[i], &b.Data[i], 3);
    }
  }
};

// What differs in colour and roughness alone needs no draws of its own, and keeps both.
TEST(Picture, APartsColourCostsNoDraw) {
  ASSERT_TRUE(Window::Open({.Size = {100, 100}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Sun", "turn": [45, 20, 0], "components": [ { "type": "Light", "Shadows": false } ] },
    { "name": "Eye", "at": [0, 0.6, -2], "components": [ { "type": "Camera" } ] },
    { "name": "Crate", "turn": [0, 30, 0], "components": [ { "type": "MeshRenderer", "Mesh": "crate:Crate" } ] } ] })");
  auto* crate = Scenes::FindFirst<MeshRenderer>();
  std::vector<std::unique_ptr<Material>> paints;
  for (auto [color, roughness] :
       {std::pair(Color{0.8f, 0.2f, 0.1f, 1}, 0.9f), {{0.1f, 0.5f, 0.9f, 1}, 0.1f}, {{0, 1, 0, 1}, 0.5f}}) {
    // The materials are held by pointers, so they stay in place for the crate while the list
    // grows.
    paints.push_back(Material::Create(Shader::Find("lit")));
    paints.back()->Set("_BaseColor", color);
    paints.back()->Set("_Roughness", roughness);
    crate->Materials.emplace_back(paints.back().get());
  }
  Frame::Run();
  const int together = Graphics::LastFrame().Draws;
  const Pixels before;
  // The value is set on all three, so each now has more than colour and roughness of its own. That
  // takes the one shared draw apart into three, hence the 2 more below.
  for (const auto& paint : paints) paint->Set("_Metallic", 0);  // no longer a colour alone, and looks the same
  Frame::Run();
  EXPECT_EQ(Graphics::LastFrame().Draws, together + 2);
  // The empty braces make new Pixels, which read the frame just drawn.
  const Likeness likeness(before, {});
  EXPECT_GT(likeness.Seen, 1000);
  EXPECT_LE(likeness.Differing, 2);
  Window::Close();
}

// A gun's magazine and a box, turned and stretched, look the same whether they share a draw or not.
TEST(Picture, SmallShapesOfOneMaterialShareADraw) {
  ASSERT_TRUE(Window::Open({.Size = {200, 100}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Sun", "turn": [45, 60, 0], "components": [ { "type": "Light", "Shadows": false } ] },
    { "name": "Eye", "components": [ { "type": "Camera" } ] },
    { "name": "Magazine", "at": [-0.3, 0, 1], "turn": [20, 130, 45], "components": [ { "type": "MeshRenderer" } ] },
    { "name": "Tripod", "at": [0.8, -0.5, 3], "turn": [0, 50, 10], "scale": [0.7, 1.4, 1],
      "components": [ { "type": "MeshRenderer" } ] } ] })");
  auto material = Material::Create(Shader::Find("lit"));
  for (auto [name, mesh] : {std::pair("/Magazine", "rifle:Magazine"), std::pair("/Tripod", "mounted/tripod:Tripod")}) {
    auto* renderer = Scenes::FindObject(name)->Get<MeshRenderer>();
    renderer->Mesh = Assets::Load<Mesh>(mesh);
    renderer->Materials = {material.get()};
  }
  // Switched off first to get a picture and a count with each shape drawn by itself, which sharing
  // must then match with one draw less.
  material->Instancing = false;
  Frame::Run();
  const int apart = Graphics::LastFrame().Draws;
  const Pixels before;
  material->Instancing = true;
  Frame::Run();
  EXPECT_EQ(Graphics::LastFrame().Draws, apart - 1);
  const Likeness likeness(before, {});
  EXPECT_GT(likeness.Seen, 300);
  EXPECT_LE(likeness.Differing, 2);

  // A fade by height depends on where each shape stands, so it goes wrong easily once the shapes
  // share a draw. The same comparison is made again, this time from shared to apart.
  material->Set("_FadeHeight", -0.1f);  // above the foot of each
  Frame::Run();
  // Read before Instancing changes, since the next frame draws over it.
  const Pixels faded;
  material->Instancing = false;
  Frame::Run();
  EXPECT_LE(Likeness(faded, {}).Differing, 2);
  Window::Close();
}

// Three walls of one kind are one draw: whichever throws no shadow into the picture isn't in it.
TEST(Picture, OnlyWhatShadesThePictureIsDrawnForShadows) {
  ASSERT_TRUE(Window::Open({.Size = {100, 100}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Sun", "turn": [45, 90, 0], "components": [ { "type": "Light" } ] },
    { "name": "Eye", "at": [0, 1, 0], "components": [ { "type": "Camera" } ] },
    { "name": "Wall", "components": [ { "type": "MeshRenderer" } ] } ] })");
  auto* wall = Scenes::FindFirst<MeshRenderer>();
  // 2 high, with the sun shining down at 45 degrees towards +x, so its shadow leans to that side.
  auto mesh = Mesh::Create({{0, 0, -1}, {0, 2, -1}, {0, 2, 1}, {0, 0, 1}}, {0, 1, 2, 0, 2, 3});
  auto white = Material::Create(Shader::Find("lit"));
  wall->Mesh = mesh.get();
  wall->Materials = {white.get()};
  auto drawsWith = [&](Vec3 place) {
    wall->Self()->SetPosition(place);
    Frame::Run();
    return Graphics::LastFrame().Draws;
  };
  // Behind the eye the wall is neither seen nor shades anything seen, which gives the count for an
  // empty picture. The next two places mirror each other, so the wall itself is out of the picture
  // in both, and a draw more can only be for its shadow.
  const int none = drawsWith({0, 0, -20});
  EXPECT_EQ(drawsWith({6, 0, 5}), none);         // its shadow falls away from the picture,
  EXPECT_EQ(drawsWith({-6, 0, 5}), none + 1);    // into it, near
  EXPECT_EQ(drawsWith({-40, 0, 40}), none + 1);  // and far away
  Window::Close();
}

// Smoke, something else and smoke again, one close before the other.
TEST(Picture, OnlyWhatCoversSmokePartsItsDraws) {
  ASSERT_TRUE(Window::Open({.Size = {100, 100}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera" } ] },
    { "name": "1", "at": [0, 0, 10], "components": [ { "type": "ParticleEffect", "PlayOnEnable": false } ] },
    { "name": "2", "at": [0, 0, 9.9], "components": [ { "type": "ParticleEffect", "PlayOnEnable": false } ] },
    { "name": "3", "at": [0, 0, 9.8], "components": [ { "type": "ParticleEffect", "PlayOnEnable": false } ] } ] })");
  // Nothing has been emitted yet, so this is the count without any smoke.
  Frame::Run();
  const int none = Graphics::LastFrame().Draws;
  auto smoke = Material::Create(Shader::Find("particle")), other = smoke->Clone();
  for (ParticleEffect* effect : Scenes::FindAll<ParticleEffect>()) {
    effect->Materials = {effect->Self()->Name == "2" ? other.get() : smoke.get()};
    ParticleEffect::Particle puff;
    // Put in by hand at the effect's own place, one puff for each, with a life far longer than the
    // frames drawn here.
    puff.Position = effect->Self()->Position(), puff.Life = 9;
    effect->Emit(puff);
  }
  // Sorted from far to near the middle puff has the other material. At 0 it covers what is behind
  // it, so the order must hold and there are three draws. At 1 it adds light, which gives the same
  // sum in any order, and the first and last puffs can share a draw.
  for (auto [glow, draws] : {std::pair(0.f, 3), std::pair(1.f, 2)}) {
    other->Set("_Additive", glow);
    Frame::Run();
    EXPECT_EQ(Graphics::LastFrame().Draws, none + draws);
  }
  Window::Close();
}

// Stands for a game's own component that names a template in a described field, while nothing in
// the scene is made from that template yet.
struct Stove : Component {
  Ref<Object> Fire;
  static void Describe(Type<Stove>& type) { type.Field("Fire", &Stove::Fire); }
};

// What is switched off, and what only a template holds, shows later without a file or a compiler.
TEST(Picture, APreloaderLeavesNothingForLater) {
  // A content folder of its own, named by the process so that runs side by side don't meet. It can
  // be deleted halfway, which shows whether anything is still read from disk.
  const std::filesystem::path content = std::filesystem::temp_directory_path() / format("preloader-{}", getpid());
  std::filesystem::create_directories(content / "textures");
  std::filesystem::create_directories(content / "templates");
  std::filesystem::create_directories(content / "data");
  std::filesystem::copy(Assets::Root() / "shaders", content / "shaders");
  // One picture under two names, for two ways of being hidden: late hangs on an object that is
  // switched off, and later can be reached only from the component by its template and that
  // template's material.
  for (const char* name : {"late.png", "later.png"})
    std::filesystem::copy(Assets::Root() / "textures/fx/dust.png", content / "textures" / name);
  ReplaceFile(content / "data/flame.json",
              R"({ "type": "Material", "Shader": "lit-transparent", "Values": { "_BaseMap": "later" } })");
  ReplaceFile(content / "templates/fire.json",
              R"({ "components": [ { "type": "ParticleEffect", "Materials": ["flame"], "Bursts": [ {} ] } ] })");
  Assets::SetRoot(content);
  // Must come before the scene is opened, which looks the type up by its name.
  Types::Add<Stove>();
  ASSERT_TRUE(Window::Open({.Size = {16, 16}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [
    { "name": "Eye", "at": [0, 0, -5], "components": [ { "type": "Preloader" }, { "type": "Camera" } ] },
    { "name": "Stove", "components": [ { "type": "Stove", "Fire": "fire" } ] },
    { "name": "Sign", "active": false, "components": [ { "type": "Canvas" }, { "type": "Image", "Sprite": "late" } ] } ] })");
  // The preloader has this one frame for its work; what it misses would be read or compiled below.
  Frame::Run();
  const int draws = Graphics::LastFrame().Draws;
  EXPECT_FALSE(Gpu::Knows(*Shader::Find("sea"))) << "other places' scenery costs time";
  // Fetched while the files still exist, so that making the fire later needs just the object.
  const Object* fire = Assets::Load<Object>("fire");
  std::filesystem::remove_all(content);  // reading a file is an error from here on

  Scenes::FindObject("/Sign")->SetActive(true);
  Object::Instantiate(fire);
  Frame::Run();
  // One draw for the sign's picture and one for the fire's particle, both without compiling
  // anything.
  EXPECT_EQ(Graphics::LastFrame().Draws, draws + 2);
  EXPECT_EQ(Graphics::LastFrame().Compiled, 0);
  Window::Close();
}

TEST(Picture, EveryShaderOfTheContentCanBeUsed) {
  ASSERT_TRUE(Window::Open({.Size = {16, 16}, .Offscreen = true}));
  for (const std::string& key : Assets::Keys(IdOf<Shader>())) {
    const Shader& shader = *Assets::Load<Shader>(key);
    // A bit for each keyword: three keywords give 0b111 = 7.
    const uint32_t allKeywords = (1u << shader.Keywords().size()) - 1;
    for (int pass = 0; pass < int(shader.Passes().size()); ++pass)
      for (uint32_t variant : {0u, allKeywords | Gpu::Skinned})
        EXPECT_TRUE(Gpu::Use(shader, pass, variant, nullptr)) << key;
  }
  Window::Close();
}

// Passes work in their places: one reads depth before the transparent things, one swaps the finished picture for a grey
// one.
struct GreyFeature : RendererFeature {
  struct Pass : RenderPass {
    std::unique_ptr<Shader> Code = std::make_unique<Shader>();
    // Made from Code and declared after it, so that it is destroyed first.
    std::unique_ptr<Material> Look;
    Pass(int place, const std::string& code) {
      Place = place;
      // Asks for a picture that can be read as a texture; Execute checks that it isn't drawing
      // straight to the screen.
      NeedsColor = true;
      // The code given is just the body of main. The include is looked up in the shaders' folder,
      // which is passed along for it.
      Code->Parse(
          "#include \"full\"\n#property texture _CameraDepthTexture\n#pass a depth=off "
          "cull=off\n#vertex\n#fragment\nvoid main() { " +
              code + " }",
          Assets::Root() / "shaders");
      Look = Material::Create(Code.get());
    }
    const char* Name() const override { return "Grey"; }
    void Execute(PassContext& context) override {
      ASSERT_FALSE(context.ToScreen());
      // Draws over the picture as it stands and needs no source, since the shader reads depth
      // alone.
      if (Place == PassPlace::BeforeTransparent) return context.Fill(nullptr, *Look, 0);
      // A picture can't be read and written at once, so the grey one goes into a texture lent for
      // this frame. SetColor then makes it the picture that the following passes go on with.
      RenderTexture* grey = context.Transient(context.View().Size, TextureFormat::Color, "Grey");
      context.Blit(context.Color(), grey, *Look, 0);
      context.SetColor(grey);
    }
  };
  std::unique_ptr<Pass> Near, Grey;
  void Create() override {
    // What is far away turns red.
    Near =
        std::make_unique<Pass>(PassPlace::BeforeTransparent,
                               "if (texture(_CameraDepthTexture, vUv).r < 0.995) discard; oColor = vec4(1, 0, 0, 1);");
    // Takes red for all three channels, so the red put in by the earlier pass comes out light and
    // the black wall stays dark.
    Grey = std::make_unique<Pass>(PassPlace::AfterDevelopment, "oColor = vec4(texture(_BlitTexture, vUv).rrr, 1);");
  }
  void AddPasses(PassQueue& queue, const CameraView& view) override {
    // Added in the wrong order on purpose: the queue has to sort them by place.
    queue.Add(Grey.get());
    if (view.Kind == CameraKind::Game) queue.Add(Near.get());
  }
};

TEST(Picture, PassesSeeDepthAndCanSwapThePicture) {
  ASSERT_TRUE(Window::Open({.Size = {200, 200}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera", "Near": 1, "Far": 1000 } ] },
                                 { "name": "Near", "components": [ { "type": "MeshRenderer" } ] } ] })");
  auto black = Material::Create(Shader::Find("lit"));
  black->Set("_BaseColor", Color::Black);
  // Covers the left half of the picture at a depth of 10. With Near at 1 its depth value is about
  // 0.9, below the 0.995 of the shader, while the sky keeps 1 and turns red.
  auto mesh = Mesh::Create({{-50, -50, 10}, {-50, 50, 10}, {0, 50, 10}, {0, -50, 10}}, {0, 1, 2, 0, 2, 3});
  Scenes::FindFirst<MeshRenderer>()->Mesh = mesh.get();
  Scenes::FindFirst<MeshRenderer>()->Materials = {black.get()};
  GreyFeature feature;
  Graphics::Settings().Features = {&feature};
  Frame::Run();
  Pixels pixels;
  Color near = pixels.At({50, 100}), far = pixels.At({150, 100});
  EXPECT_GT(far.r, 0.5f);  // the sky became red, and then light grey
  // Equal channels show that the grey pass ran, and the brightness above that it ran after the red
  // one.
  EXPECT_FLOAT_EQ(far.r, far.g);
  EXPECT_LT(near.r, 0.2f);
  EXPECT_FLOAT_EQ(near.r, near.b);
  Window::Close();
}

// Who builds on the last picture must not take the frames in between, which aren't drawn, for a gap.
struct CountingFeature : RendererFeature {
  std::vector<int64_t> Seen;
  void Create() override {}
  void AddPasses(PassQueue&, const CameraView& view) override { Seen.push_back(view.Frame); }
};

TEST(Picture, TheirNumbersHaveNoGapsOnASlowDevice) {
  ASSERT_TRUE(Window::Open({.Size = {16, 16}, .Offscreen = true}));
  Scenes::Open(R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera" } ] } ] })");
  CountingFeature feature;
  Graphics::Settings().Features = {&feature};
  Clock::SetStep(0);
  int frames = 0;
  for (int i = 0; i < 5; ++i) {
    // Real time passes here, so BeginNext asks for several frames at once, as on a device that
    // draws slowly. Frame::Run runs them all and draws one picture.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    frames = Pictures::BeginNext();
    Frame::Run(frames);
  }
  EXPECT_GT(frames, 1);
  ASSERT_EQ(feature.Seen.size(), 5u);
  // Five pictures must have five numbers in a row, so the last is 4 above the first however many
  // frames were run.
  EXPECT_EQ(feature.Seen.back() - feature.Seen.front(), 4);
  Window::Close();
}

}  // namespace

TEST(Picture, SmokeThinsOutWhereItMeetsAWallButNotBesideOne) {
  ASSERT_TRUE(Window::Open({.Size = {200, 200}, .Offscreen = true}));
  // The background and the wall are both black, so whatever is bright in this picture is smoke.
  Scenes::Open(R"({ "objects": [ { "name": "Eye", "components": [ { "type": "Camera", "Background": "#000000" } ] },
    { "name": "Wall", "components": [ { "type": "MeshRenderer" } ] },
    { "name": "Smoke", "components": [ { "type": "ParticleEffect", "PlayOnEnable": false } ] } ] })");
  auto black = Material::Create(Shader::Find("lit")), white = Material::Create(Shader::Find("particle"));
  black->Set("_BaseColor", Color::Black);
  white->Set("_WallFade", 0.5f);
  auto wall = Mesh::Create({{-50, -50, 10}, {-50, 50, 10}, {0, 50, 10}, {0, -50, 10}}, {0, 1, 2, 0, 2, 3});
  Scenes::FindFirst<MeshRenderer>()->Mesh = wall.get();
  Scenes::FindFirst<MeshRenderer>()->Materials = {black.get()};
  auto* smoke = Scenes::FindFirst<ParticleEffect>();
  smoke->Materials = {white.get()};
  ParticleEffect::Particle puff;
  // Wide enough to cover both halves, and only 0.1 before the wall, well within the fade of 0.5.
  // On the right there is nothing behind it.
  puff.Position = {0, 0, 9.9f}, puff.Scale = {30, 30, 30}, puff.Life = 9;
  smoke->Emit(puff);
  // At level 0 the smoke isn't thinned and both halves must look alike; at level 2 the half before
  // the wall must be clearly darker. The one puff outlives both frames.
  for (int level : {0, 2}) {
    Graphics::SetLevel(level);
    Frame::Run();
    const Pixels pixels;
    const float before = pixels.At({50, 100}).r, beside = pixels.At({150, 100}).r;
    EXPECT_GT(beside, 0.5f);
    if (level) EXPECT_LT(before, beside * 0.7f);
    else EXPECT_NEAR(before, beside, 0.02f);
  }
  Window::Close();
}
