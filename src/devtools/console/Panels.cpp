/*
 * Passes the engine's input to Dear ImGui, lets the registered panels build their windows, and
 * gives the resulting triangles to the canvas painter. Update has to come before Draw in a frame:
 * it finds out whether a panel is there, and only then fits letters and style, takes finger and
 * keys, and runs the panels between NewFrame and Render. Draw turns the finished lists into canvas
 * vertices. Both share one State, whose Fresh tells Draw whether this frame has anything to show.
 * ImGui counts y from the top and the engine from the bottom, so positions are flipped on the way
 * in and on the way out.
 */
#include "devtools/console/Panels.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <optional>

#include "Common.h"
#include "engine/device/Platform.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/pipeline/CanvasPainter.h"
#include "engine/render/resources/Texture.h"

using engine::Finger;
using engine::Input;
using engine::Screen;

namespace {

struct Panel {
  bool (*IsThere)();
  void (*Draw)();
};

struct Key {
  ImGuiKey Id;
  const char* Name;
};
// A key's place in this array is also its index in KeysDown: Start writes it into KeyMap, and
// TakeKeys fills KeysDown in the same order, so Tab is 0 and Left is 1.
constexpr Key Keys[] = {
    {ImGuiKey_Tab, "Tab"},
    {ImGuiKey_LeftArrow, "Left"},
    {ImGuiKey_RightArrow, "Right"},
    {ImGuiKey_UpArrow, "Up"},
    {ImGuiKey_DownArrow, "Down"},
    {ImGuiKey_PageUp, "PageUp"},
    {ImGuiKey_PageDown, "PageDown"},
    {ImGuiKey_Home, "Home"},
    {ImGuiKey_End, "End"},
    {ImGuiKey_Delete, "Delete"},
    {ImGuiKey_Backspace, "Backspace"},
    {ImGuiKey_Enter, "Return"},
    {ImGuiKey_KeyPadEnter, "Keypad Enter"},
    {ImGuiKey_Escape, "Escape"},
    {ImGuiKey_A, "A"},
    {ImGuiKey_C, "C"},
    {ImGuiKey_V, "V"},
    {ImGuiKey_X, "X"},
    {ImGuiKey_Y, "Y"},
    {ImGuiKey_Z, "Z"},
};

struct State {
  std::vector<Panel> Panels;
  std::unique_ptr<Texture> Letters;
  float LetterSize = 0;
  int Finger = -1;  // the one that works the panels
  // Typing is what the platform was last told about its keyboard. Fresh is whether the last Update
  // found a panel.
  bool Typing = false, Fresh = false;
  std::vector<engine::CanvasVertex> Vertices;
  std::vector<uint16_t> Indices;
};
// Made at the first call and never deleted, so panels can be added while other statics are still
// being set up.
State& TheState() {
  static auto* state = new State;
  return *state;
}

constexpr const char* FontFile = "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Regular.ttf";

void Start() {
  ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
  for (size_t i = 0; i < std::size(Keys); ++i) io.KeyMap[Keys[i].Id] = int(i);
  io.GetClipboardTextFn = [](void*) {
    // ImGui gets only a pointer and reads it after the function has returned, so the text has to
    // outlive the call. It holds until the next one.
    static std::string text;
    text = engine::Platform::Current().Clipboard();
    return text.c_str();
  };
  io.SetClipboardTextFn = [](void*, const char* text) { engine::Platform::Current().SetClipboard(text); };
}

// Letters and distances grow with the screen, so that a thumb finds its way on any of them.
void FitToScreen(State& state) {
  // Rounding keeps small changes of the screen from rebuilding the letters. LetterSize starts at 0
  // and a unit is at least 12, so the first call does build them.
  float size = std::round(Panels::Unit());
  if (size == state.LetterSize) return;
  state.LetterSize = size;
  ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
  // The atlas may not change between NewFrame and Render, which is why Update calls this before
  // NewFrame.
  fonts.Clear();
  ImFontConfig config;
  config.SizePixels = size;
  if (std::filesystem::exists(FontFile))
    fonts.AddFontFromFileTTF(FontFile, size, &config, fonts.GetGlyphRangesCyrillic());
  else fonts.AddFontDefault(&config);
  unsigned char* pixels = nullptr;
  int width = 0, height = 0;
  fonts.GetTexDataAsAlpha8(&pixels, &width, &height);
  state.Letters = Texture::Create({width, height}, engine::TextureFormat::Mask);
  state.Letters->SetPixels(0, 0, {width, height}, pixels);

  // ScaleAllSizes multiplies what is there, so each change of size starts again from a new style.
  // The numbers below are meant for letters of 16 pixels: at 24 they grow by 1.5, and a window
  // padding of 8 becomes 12.
  ImGuiStyle& style = ImGui::GetStyle() = ImGuiStyle();
  style.WindowRounding = style.ChildRounding = style.FrameRounding = style.GrabRounding = 4;
  style.WindowBorderSize = 0;
  style.WindowPadding = {8, 8};
  style.ItemSpacing = {6, 6};
  style.FramePadding = {8, 6};
  style.ScrollbarSize = 10;
  style.ScaleAllSizes(size / 16);
  const ImVec4 amber(1, 0.69f, 0.18f, 1), pressed(1, 0.69f, 0.18f, 0.35f), dark(0.07f, 0.08f, 0.10f, 0.92f);
  auto paint = [&](ImVec4 color, std::initializer_list<ImGuiCol> parts) {
    for (ImGuiCol part : parts) style.Colors[part] = color;
  };
  paint(dark, {ImGuiCol_WindowBg, ImGuiCol_PopupBg});
  paint({0, 0, 0, 0.25f}, {ImGuiCol_ChildBg});
  paint({1, 1, 1, 0.08f}, {ImGuiCol_FrameBg, ImGuiCol_FrameBgHovered, ImGuiCol_FrameBgActive, ImGuiCol_Button,
                           ImGuiCol_ButtonHovered, ImGuiCol_Header, ImGuiCol_HeaderHovered});
  paint(pressed, {ImGuiCol_ButtonActive, ImGuiCol_HeaderActive, ImGuiCol_TextSelectedBg});
  paint(amber, {ImGuiCol_CheckMark, ImGuiCol_SliderGrab, ImGuiCol_SliderGrabActive, ImGuiCol_NavHighlight});
  paint({0, 0, 0, 0}, {ImGuiCol_ScrollbarBg});
}

// Runs before NewFrame, so it sees the windows as the last frame left them.
bool OnPanel(ImVec2 point) {
  for (const ImGuiWindow* window : ImGui::GetCurrentContext()->Windows)
    if (window->Active && window->Rect().Contains(point)) return true;
  return false;
}

// One finger works the panels: the one that they have already, else one that comes down on them, else the hovering
// mouse. One that comes down beside them is shown to them for that frame, so that a text field is left.
void TakeFinger(State& state, ImGuiIO& io) {
  auto flipped = [](Vec2 point) { return ImVec2(point.x, float(Screen::Height()) - point.y); };
  auto find = [](std::span<const Finger> fingers, auto fits) {
    auto found = std::find_if(fingers.begin(), fingers.end(), fits);
    return found == fingers.end() ? std::optional<Finger>() : *found;
  };
  // A finger claimed earlier is kept wherever it moves. One that came down beside the panels was
  // never claimed, so the next frame doesn't find it here and lets it go.
  std::optional<Finger> finger = find(Input::Claimed(), [&](const Finger& each) { return each.Id == state.Finger; });
  auto onPanel = [&](const Finger& each) { return each.WentDown && OnPanel(flipped(each.Position)); };
  if (!finger) finger = find(Input::Fingers(), onPanel);
  if (!finger) finger = find(Input::Fingers(), [](const Finger& each) { return each.WentDown; });
  io.MousePos = flipped(finger ? finger->Position : Input::Pointer());
  io.MouseDown[0] = finger && (!finger->WentUp || finger->WentDown);  // a short tap is down for one frame
  state.Finger = finger ? finger->Id : -1;
  // The finger may come from the last search, beside the panels. Claiming that one would take it
  // from the game, so the place is tested again.
  if (finger && finger->WentDown && OnPanel(io.MousePos)) Input::Claim(finger->Id);
}

void TakeKeys(ImGuiIO& io) {
  for (size_t i = 0; i < std::size(Keys); ++i)
    io.KeysDown[i] = Input::KeyHeld(Keys[i].Name) || Input::KeyDown(Keys[i].Name);
  io.KeyCtrl = Input::KeyHeld("Left Ctrl") || Input::KeyHeld("Right Ctrl");
  io.KeyShift = Input::KeyHeld("Left Shift") || Input::KeyHeld("Right Shift");
  // Typed letters come as text. The keys above serve only for moving, editing and shortcuts.
  io.AddInputCharactersUTF8(Input::Text().c_str());
  io.MouseWheel = Input::Wheel();
}

}  // namespace

void Panels::Add(bool (*isThere)(), void (*draw)()) { TheState().Panels.push_back({isThere, draw}); }

float Panels::Unit() {
  // The tighter direction decides: 1080 by 1920 gives 32, but 1920 by 1080 gives 18, from the
  // height.
  return std::max(12.f, 16 * std::min(float(Screen::Width()) / 540, float(Screen::Height()) / 960));
}

void Panels::Update() {
  State& state = TheState();
  state.Fresh =
      std::any_of(state.Panels.begin(), state.Panels.end(), [](const Panel& panel) { return panel.IsThere(); });
  if (!state.Fresh) return;
  if (!ImGui::GetCurrentContext()) Start();
  FitToScreen(state);
  ImGuiIO& io = ImGui::GetIO();
  io.DisplaySize = {float(Screen::Width()), float(Screen::Height())};
  // ImGui demands a step above zero, even when the clock hasn't moved.
  io.DeltaTime = std::max(Clock::RealStep(), 0.0001f);
  TakeFinger(state, io);
  TakeKeys(io);
  ImGui::NewFrame();
  // NewFrame sets these wishes, so they can't be read sooner. The wheel alone claims only while
  // the mouse is over a panel or held by one.
  if (io.WantCaptureKeyboard || (io.WantCaptureMouse && io.MouseWheel != 0)) Input::ClaimKeys();
  if (state.Typing != io.WantTextInput) engine::Platform::Current().ShowKeyboard(state.Typing = io.WantTextInput);
  // Asked again for each panel, because one drawn just before may have closed it.
  for (const Panel& panel : state.Panels)
    if (panel.IsThere()) panel.Draw();
  ImGui::Render();
}

void Panels::Draw() {
  State& state = TheState();
  // Without this test the lists of an earlier frame would be drawn again after the panels have
  // gone, and before the first panel there is no context to ask.
  if (!state.Fresh) return;
  const float height = float(Screen::Height());
  engine::CanvasPainter::Begin(Screen::Size());
  const ImDrawData& data = *ImGui::GetDrawData();
  for (int i = 0; i < data.CmdListsCount; ++i) {
    const ImDrawList& list = *data.CmdLists[i];
    for (const ImDrawCmd& command : list.CmdBuffer) {
      std::span indices(list.IdxBuffer.Data + command.IdxOffset, command.ElemCount);
      if (indices.empty()) continue;
      // Each command takes only its own vertices along.
      auto [least, most] = std::minmax_element(indices.begin(), indices.end());
      state.Vertices.clear();
      // Indices 100, 101, 102, 100, 102, 103 copy vertices 100 to 103 and become 0, 1, 2, 0, 2, 3.
      // The counter is an int, so it can pass the largest 16-bit index and end the loop.
      for (int at = *least; at <= *most; ++at) {
        const ImDrawVert& vertex = list.VtxBuffer[int(command.VtxOffset) + at];
        state.Vertices.push_back({{vertex.pos.x, height - vertex.pos.y}, {vertex.uv.x, vertex.uv.y}, vertex.col});
      }
      state.Indices.clear();
      for (ImDrawIdx index : indices) state.Indices.push_back(uint16_t(index - *least));
      const ImVec4& clip = command.ClipRect;
      // ImGui gives left, top, right and bottom; the painter gets the lower left corner and a
      // size. On a height of 960, a clip of 10, 100, 210, 300 becomes x 10, y 660, 200 wide and
      // 200 high.
      Rect inside{clip.x, height - clip.w, clip.z - clip.x, clip.w - clip.y};
      // The atlas also holds a white spot that ImGui uses for plain shapes, so one texture does
      // for letters and boxes alike.
      engine::CanvasPainter::Draw(state.Letters.get(), state.Vertices, state.Indices, &inside);
    }
  }
  engine::CanvasPainter::End();
}
