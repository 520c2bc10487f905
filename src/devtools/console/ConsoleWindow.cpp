/*
 * Draws the console with ImGui: the badge while the window is closed, and the window with filters,
 * log, suggestions and command line while it is open. AddPanels hands over both drawing functions,
 * each with its condition, and all of them work on one shared State. Open sets Appearing for the
 * first drawing, which scrolls the log to its end and gives the line the keyboard. A line that is
 * entered goes into the history and the log, then to DebugConsole::Run. The components decide
 * whether there is a badge, and the window closes with the last of them.
 */
#include "devtools/console/ConsoleWindow.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <algorithm>

#include "devtools/console/ConsoleLog.h"
#include "devtools/console/DebugConsole.h"
#include "devtools/console/Panels.h"
#include "engine/device/Platform.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"

using engine::LogLevel;
using engine::Screen;

namespace {

const ImVec4 Grey(0.82f, 0.84f, 0.87f, 1), Amber(1, 0.69f, 0.18f, 1), Red(1, 0.40f, 0.34f, 1), Dim(1, 1, 1, 0.45f);

struct State {
  std::vector<ConsoleWindow*> Consoles;  // the last one counts
  bool Open = false, Appearing = false;
  bool Shows[3] = {true, true, true};  // messages, warnings, errors
  std::string Filter, Line;
  std::vector<std::string> History;  // lines that were run
  // Runs from 0 to History.size(), both included.
  size_t Recalled = 0;               // one of them, or their number for the new line
  float Width = 0;                   // of the log when its entries were measured
  bool Dragging = false;
};
// The state is never deleted, so components that are disabled while the program exits can still
// reach it.
State& TheState() {
  static auto* state = new State;
  return *state;
}

// Levels above 2 fall into the last group with the errors, which also keeps the index inside
// Shows.
int Group(LogLevel level) { return std::min(int(level), 2); }
ImVec4 ColorOf(LogLevel level) { return Group(level) == 0 ? Grey : Group(level) == 1 ? Amber : Red; }

bool Matches(const ConsoleLog::Entry& entry) {
  const State& state = TheState();
  return state.Shows[Group(entry.Level)] &&
         (state.Filter.empty() || engine::ToLower(entry.Text).find(engine::ToLower(state.Filter)) != std::string::npos);
}

// --- the badge -------------------------------------------------------------------------------------------------------
void Number(int count, ImVec4 color) {
  ImGui::SameLine();
  ImGui::TextColored(count ? color : Dim, "%d", count);
}

void DrawBadge() {
  State& state = TheState();
  const float unit = Panels::Unit();
  Rect safe = Screen::SafeArea();
  // The safe area counts y upwards and ImGui downwards, hence the subtraction from the height. The
  // pivot {1, 0} puts the badge's top right corner at this point. The position is given on first
  // use only, or it would undo each drag.
  ImGui::SetNextWindowPos({safe.Right() - unit / 2, float(Screen::Height()) - safe.Top() + unit * 7},
                          ImGuiCond_FirstUseEver, {1, 0});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {unit * 0.9f, unit * 0.8f});
  ImGui::Begin("badge", nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_AlwaysAutoResize | ImGuiWindowFlags_NoMove |
                   ImGuiWindowFlags_NoNav | ImGuiWindowFlags_NoFocusOnAppearing);
  ImGui::TextColored(Grey, ">_");
  Number(ConsoleLog::Warnings(), Amber);
  Number(ConsoleLog::Errors(), Red);

  // It can be pulled out of the way; a tap that doesn't move it opens the window.
  if (ImGui::IsWindowHovered() && ImGui::IsMouseClicked(0)) state.Dragging = false, ImGui::SetWindowFocus();
  // A press that moves less than half a unit is still a tap.
  if (ImGui::IsWindowFocused() && ImGui::IsMouseDragging(0, unit / 2)) {
    // The first step makes up for the whole way since the press, which the threshold held back.
    // After that the movement of the frame is enough; adding the whole way each time would count
    // it repeatedly.
    ImVec2 at = ImGui::GetWindowPos(), size = ImGui::GetWindowSize(),
           move = state.Dragging ? ImGui::GetIO().MouseDelta : ImGui::GetMouseDragDelta(0);
    ImGui::SetWindowPos({engine::Clamp(at.x + move.x, 0.f, float(Screen::Width()) - size.x),
                         engine::Clamp(at.y + move.y, 0.f, float(Screen::Height()) - size.y)});
    // Stays set until the next press, so letting go after a drag doesn't open the window.
    state.Dragging = true;
  }
  if (ImGui::IsWindowHovered() && ImGui::IsMouseReleased(0) && !state.Dragging) ConsoleWindow::Open();
  ImGui::End();
  ImGui::PopStyleVar();
}

// --- the window ------------------------------------------------------------------------------------------------------
// Up to where the text fits into the room, whole words if it can be.
const char* Fit(const char* begin, const char* end, float room, bool atStart) {
  // CalcTextSizeA stops at the room's width and leaves cut at the first character that didn't fit.
  const char* cut = end;
  if (ImGui::GetFont()->CalcTextSizeA(ImGui::GetFontSize(), room, 0, begin, end, &cut).x < room && cut == end)
    return end;
  // Goes back to a space: if "open the gate" is cut inside "gate", the line ends after "the". When
  // the cut itself falls on a space, the word before it stays whole.
  for (const char* at = cut; at > begin; --at)
    if (*at == ' ') return at;
  // Without a space, a line that has text already takes nothing more, and the word moves to the
  // next line. At the start of a line it is cut instead, after at least one byte; otherwise
  // DrawText would never get further.
  return atStart ? std::max(cut, begin + 1) : begin;
}

// Words in their colours, broken at the window's edge.
void DrawText(const ConsoleLog::Entry& entry) {
  const float right = ImGui::GetWindowContentRegionMax().x;
  bool atStart = true;
  for (const ConsoleLog::Part& part : entry.Parts) {
    ImGui::PushStyleColor(ImGuiCol_Text,
                          part.Color ? ImVec4(part.Color->r, part.Color->g, part.Color->b, 1) : ColorOf(entry.Level));
    for (const char *at = part.Text.data(), *end = at + part.Text.size(); at < end;) {
      // Joins this piece to the one before without a gap, so a line can run on through several
      // parts.
      if (!atStart) ImGui::SameLine(0, 0);
      const char* lineEnd = std::find(at, end, '\n');
      const char* stop = Fit(at, lineEnd, right - ImGui::GetCursorPosX(), atStart);
      ImGui::TextUnformatted(at, stop);
      // If some of the part is left, the line was broken here and the next piece starts a new one.
      // A part shown to its end leaves the line open for the next part.
      atStart = stop < end;
      // The space or line break at which the line ended is not drawn.
      at = stop < end && (*stop == ' ' || *stop == '\n') ? stop + 1 : stop;
    }
    ImGui::PopStyleColor();
  }
  if (entry.Count > 1) {
    ImGui::SameLine();
    ImGui::TextColored(Dim, "x%d", entry.Count);
  }
}

void DrawEntries() {
  State& state = TheState();
  // Heights hold for one width, since text breaks elsewhere in another. Zero has each entry laid
  // out and measured again.
  if (state.Width != ImGui::GetWindowWidth()) {
    state.Width = ImGui::GetWindowWidth();
    for (ConsoleLog::Entry& entry : ConsoleLog::Entries()) entry.Height = 0;
  }
  // New messages pull the view along only if it was at the end; whoever has scrolled up to read
  // stays there. The 1 allows for rounding.
  const bool atEnd = ImGui::GetScrollY() >= ImGui::GetScrollMaxY() - 1;
  int number = 0;
  for (ConsoleLog::Entry& entry : ConsoleLog::Entries()) {
    ++number;
    if (!Matches(entry)) continue;
    // An entry out of sight is replaced by an empty item of its last height, which keeps the
    // scroll range right without laying out its text. One that was never measured has to be drawn
    // once.
    if (entry.Height > 0 && !ImGui::IsRectVisible({1, entry.Height})) {
      ImGui::Dummy({1, entry.Height});
      continue;
    }
    ImGui::PushID(number);
    ImGui::BeginGroup();
    DrawText(entry);
    ImGui::EndGroup();
    ImGui::PopID();
    // After EndGroup the last item is the whole group, so this is the height of all its lines.
    entry.Height = ImGui::GetItemRectSize().y;
    // A double tap copies a message: exported saves are fetched that way.
    if (ImGui::IsItemHovered() && ImGui::IsMouseDoubleClicked(0)) engine::Platform::Current().SetClipboard(entry.Text);
  }
  // A finger drags the text itself.
  if (ImGui::IsWindowHovered(ImGuiHoveredFlags_AllowWhenBlockedByActiveItem) && ImGui::IsMouseDragging(0))
    ImGui::SetScrollY(ImGui::GetScrollY() - ImGui::GetIO().MouseDelta.y);
  else if (atEnd || state.Appearing) ImGui::SetScrollHereY(1);
}

void DrawFilters() {
  State& state = TheState();
  const int counts[] = {0, ConsoleLog::Warnings(), ConsoleLog::Errors()};
  const char* names[] = {"Log", "Warnings", "Errors"};
  for (int i = 0; i < 3; ++i) {
    ImGui::PushStyleColor(ImGuiCol_Text, state.Shows[i] ? ColorOf(LogLevel(i)) : Dim);
    // ImGui takes the button's identity from what follows ###, so a press isn't lost when the
    // number changes.
    std::string label = counts[i] ? format("{} {}###{}", names[i], counts[i], names[i]) : names[i];
    if (ImGui::Button(label.c_str())) state.Shows[i] = !state.Shows[i];
    ImGui::PopStyleColor();
    ImGui::SameLine();
  }
  const ImGuiStyle& style = ImGui::GetStyle();
  // Two labels, two paddings for each button and a gap before each. With a padding of 4 and a
  // spacing of 8 that is the text plus 32.
  float buttons = ImGui::CalcTextSize("ClearClose").x + 4 * style.FramePadding.x + 2 * style.ItemSpacing.x;
  ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x - buttons);
  ImGui::InputTextWithHint("##filter", "Filter", &state.Filter);
  ImGui::SameLine();
  if (ImGui::Button("Clear")) ConsoleLog::Clear();
  ImGui::SameLine();
  if (ImGui::Button("Close")) ConsoleWindow::Close();
}

// Commands that begin like the line, then those that have it somewhere.
std::vector<const DebugConsole::Command*> Suggestions() {
  const std::string& line = TheState().Line;
  if (line.empty()) return {};
  std::string name = line.substr(0, line.find(' '));
  std::vector<const DebugConsole::Command*> found = DebugConsole::Find(name);
  // After a space the name is complete, so only the command of just that name stays, as a reminder
  // of its parameters.
  if (name != line) std::erase_if(found, [&](const DebugConsole::Command* command) { return command->Name != name; });
  // Being stable, it keeps the order by name within both groups.
  std::stable_partition(found.begin(), found.end(),
                        [&](const DebugConsole::Command* command) { return command->Name.starts_with(name); });
  if (found.size() > 6) found.resize(6);
  return found;
}

void Complete(const DebugConsole::Command& command, std::string& line) {
  line = command.Name;
  if (!command.Operation.Parameters.empty()) line += ' ';
}

int OnKey(ImGuiInputTextCallbackData* data) {
  State& state = TheState();
  std::string line(data->Buf, size_t(data->BufTextLen));
  if (data->EventFlag == ImGuiInputTextFlags_CallbackCompletion) {
    std::vector<const DebugConsole::Command*> found = Suggestions();
    // Once there is a space, arguments may follow, and completing would wipe them out.
    if (!found.empty() && line.find(' ') == line.npos) Complete(*found[0], line);
  } else {
    if (data->EventKey == ImGuiKey_UpArrow && state.Recalled > 0) --state.Recalled;
    if (data->EventKey == ImGuiKey_DownArrow && state.Recalled < state.History.size()) ++state.Recalled;
    // After three lines Recalled is 3; Up makes it 2 and shows the latest, Down goes back to 3 and
    // an empty line. What was typed before the first Up is not kept.
    line = state.Recalled < state.History.size() ? state.History[state.Recalled] : "";
  }
  // While the field is being edited ImGui holds the text, so it has to be changed through these
  // calls. They also leave the cursor at the end.
  data->DeleteChars(0, data->BufTextLen);
  data->InsertChars(0, line.c_str());
  return 0;
}

void DrawLine() {
  State& state = TheState();
  const float run =
      ImGui::CalcTextSize("Run").x + 2 * ImGui::GetStyle().FramePadding.x + ImGui::GetStyle().ItemSpacing.x;
  if (state.Appearing) ImGui::SetKeyboardFocusHere();
  ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x - run);
  bool entered =
      ImGui::InputTextWithHint("##line", "Command, or help", &state.Line,
                               ImGuiInputTextFlags_EnterReturnsTrue | ImGuiInputTextFlags_CallbackCompletion |
                                   ImGuiInputTextFlags_CallbackHistory,
                               &OnKey);
  // Enter takes the focus from the field. The -1 means the item before, so this must come before
  // the button is drawn.
  if (entered) ImGui::SetKeyboardFocusHere(-1);
  ImGui::SameLine();
  entered |= ImGui::Button("Run");
  if (!entered || state.Line.empty()) return;
  // The field is emptied before the command runs, and the command works on its own copy.
  std::string line = std::exchange(state.Line, "");
  state.History.push_back(line);
  state.Recalled = state.History.size();
  // Logged before the run, so that the command's output stands below it.
  Log::Info("<color=cyan>> " + line + "</color>");
  DebugConsole::Run(line);
}

void DrawWindow() {
  State& state = TheState();
  Rect safe = Screen::SafeArea();
  const float unit = Panels::Unit();
  ImGui::SetNextWindowPos({safe.x + unit / 2, float(Screen::Height()) - safe.Top() + unit / 2});
  ImGui::SetNextWindowSize({safe.width - unit, safe.height * 0.6f});
  ImGui::Begin("console", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoNav);
  DrawFilters();
  // Found before the log is drawn, because the log has to leave a row free for each of them as
  // well as the command line. The pointers are used up before DrawLine runs a command, which could
  // replace entries of the table.
  std::vector<const DebugConsole::Command*> suggestions = Suggestions();
  const float row = ImGui::GetTextLineHeightWithSpacing();
  ImGui::BeginChild("log", {0, -ImGui::GetFrameHeightWithSpacing() - row * float(suggestions.size())}, false,
                    ImGuiWindowFlags_AlwaysUseWindowPadding);
  DrawEntries();
  ImGui::EndChild();
  for (const DebugConsole::Command* command : suggestions) {
    if (ImGui::Selectable(command->Usage().c_str())) Complete(*command, state.Line);
    ImGui::SameLine();
    ImGui::TextColored(Dim, "%s", command->Help.c_str());
  }
  DrawLine();
  ImGui::End();
  // Cleared last, since both the log and the line have to see it in the same frame.
  state.Appearing = false;
}

bool HasBadge() {
  const State& state = TheState();
  return !state.Open && !state.Consoles.empty() && state.Consoles.back()->BadgeShown;
}

}  // namespace

bool ConsoleWindow::IsOpen() { return TheState().Open; }

void ConsoleWindow::Open() {
  State& state = TheState();
  // Opening a window that is open already doesn't count as appearing.
  state.Appearing = !state.Open;
  state.Open = true;
}

void ConsoleWindow::Close() { TheState().Open = false; }

void ConsoleWindow::OnEnable() { TheState().Consoles.push_back(this); }

void ConsoleWindow::OnDisable() {
  std::erase(TheState().Consoles, this);
  if (TheState().Consoles.empty()) Close();
}

void ConsoleWindow::AddPanels() {
  Panels::Add(&ConsoleWindow::IsOpen, &DrawWindow);
  Panels::Add(&HasBadge, &DrawBadge);
}

void ConsoleWindow::TakeKey() {
#ifndef NDEBUG
  if (engine::Input::KeyDown("F1")) IsOpen() ? Close() : Open();
#endif
}

void ConsoleWindow::Describe(Type<ConsoleWindow>& type) {
  type.Field("BadgeShown", &ConsoleWindow::BadgeShown);
  type.Operation("Open", &ConsoleWindow::OpenWindow);
  type.Operation("Close", &ConsoleWindow::CloseWindow);
}
