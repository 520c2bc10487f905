/*
 * Shows one picture of a folder at a time on a canvas of its own. Init builds the canvas and a
 * hidden view, and has to run before anything else here, since SetImage writes to that view.
 * OnSelectFolder replaces the pictures, and Step moves through them in a circle. Images owns the
 * textures, while the view only points to one.
 */
#include "devtools/pickers/GostObject.h"

#include <filesystem>

#include "devtools/console/DebugConsole.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {
constexpr size_t MostBytes = 32 << 20;
constexpr int LongestSide = 8192;  // pixels
}  // namespace

void GostObject::Init() {
  // Marks it as done and tests the old value in one step, so that a second call adds no second
  // canvas.
  if (std::exchange(_inited, true)) return;
  auto* canvas = Self()->Add<engine::Canvas>();
  canvas->SortOrder = 2000;
  Object* view = Object::Create("Viewport", Self());
  Viewport = view->Add<engine::RawImage>();
  Viewport->TakesTouches = false;
  auto* area = engine::RectTransform::Of(view);
  area->SetAnchors({1, 1}, {1, 1});
  area->SetPivot({1, 1});
  area->SetSizeDelta(canvas->Area()->Rect().Size());
  area->SetAnchoredPosition({0, 0});
  SetImage(-1);
}

void GostObject::OnSelectFolder(const std::string& path) {
  if (!DebugConsole::CanCall) return;
  // The view must let go of its texture before clear() destroys it.
  SetImage(-1);
  Images.clear();
  // With an error code, a folder that can't be opened gives an empty loop instead of an exception.
  // SetImage(0) then finds no picture and leaves the view hidden.
  std::error_code missing;
  for (const auto& entry : std::filesystem::directory_iterator(path, missing)) {
    if (entry.path().extension() != ".png" || !entry.is_regular_file() || entry.file_size() > MostBytes) continue;
    try {
      std::unique_ptr<Texture> image = Texture::FromFile(entry.path());
      // The sides are known only after loading; a picture that is too long is freed at the end of
      // this block.
      if (std::max(image->Width(), image->Height()) <= LongestSide) Images.push_back(std::move(image));
    } catch (const std::exception& error) {
      Log::Warning(format("{}: {}", entry.path().string(), error.what()), this);
    }
  }
  SetImage(0);
}

void GostObject::SetImage(int index) {
  if (index >= int(Images.size())) return;
  _imageIndex = index;
  Viewport->Texture = index < 0 ? nullptr : Images[size_t(index)].get();
  Viewport->Self()->SetActive(index >= 0);
}

void GostObject::Step(int by) {
  const int count = int(Images.size());
  // Adding count keeps the sum from going negative: with 3 pictures, back from 0 gives (0 - 1 + 3)
  // % 3 = 2. From the hidden state, -1, a step forward gives 0.
  if (count > 0) SetImage((_imageIndex + by + count) % count);
}

void GostObject::OnColorChange(Color color) { Viewport->Color = color; }

void GostObject::OnFrame() {
  if (engine::Input::KeyDown("Left")) PreviousGost();
  if (engine::Input::KeyDown("Right")) NextGost();
}

void GostObject::Describe(Type<GostObject>& type) {
  type.Operation("OnSelectFolder", &GostObject::OnSelectFolder);
  type.Operation("NextGost", &GostObject::NextGost);
  type.Operation("PreviousGost", &GostObject::PreviousGost);
  type.Operation("OnColorChange", &GostObject::OnColorChange);
  type.Operation("SetImage", &GostObject::SetImage);
}
