/*
 * Plays the SDK's debug panel the way a game and a finger would: rows are created through
 * TSSDKDebug, then taps and frames are run, and the resulting scene objects are read back by path.
 * Each test begins with OpenEmptyPanel, which gives it a bare scene with the panel already
 * showing. At fetches one component for a check, while WhatIsOpen boils tabs and pages down to a
 * single string. The paths are built from shared constants, so renaming an object in the panel's
 * hierarchy breaks these tests.
 */
#include "engine/data/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Dropdown.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"
#include "sdk/debug/TSSDKDebug.h"
#include "tests/sdk/Finger.h"
#include "tests/sdk/Sdk.h"

using namespace TessaroSDK::Module::Debug;

namespace {

const std::string Tabs = "/SdkPanel/Safe/Tabs/", Pages = "/SdkPanel/Safe/Pages/", Widget = "/SdkWidget/Safe/Widget";
const std::string Section = Pages + "Modules/Sections/Test", Rows = Section + "/Rows/";

// A missing object throws with its path, so a failing test names what it looked for instead of
// crashing on a null pointer.
template <class T>
T& At(const std::string& path) {
  Object* object = Scenes::FindObject(path);
  if (!object) throw std::runtime_error("there is no " + path);
  return *object->Get<T>();
}

TSSDKDebug& OpenEmptyPanel() {
  Scenes::Open("{}");
  TSSDKDebug::Instance().SetDebugActive(true);
  return TSSDKDebug::Instance();
}

// "Configuration Modules: Modules": the highlighted tabs and the pages that show.
std::string WhatIsOpen() {
  // A tab counts as highlighted when its red channel is above 0.9, so the result depends on the
  // panel's colours. Rows are walked from the top, which puts the group's name before its page's
  // name.
  std::string open;
  for (Object* row : Scenes::FindObject("/SdkPanel/Safe/Tabs")->Children())
    for (Object* tab : row->Children())
      if (tab->Active() && tab->Get<Image>()->Color.r > 0.9f) open += (open.empty() ? "" : " ") + tab->Name;
  for (Object* page : Scenes::FindObject("/SdkPanel/Safe/Pages")->Children())
    if (page->Active()) open += ": " + page->Name;
  return open;
}

TEST(DebugPanel, TheWidgetOpensItWithATapButNotWithADragAndKeepsItsPlace) {
  OpenEmptyPanel().SetDebugActive(false);
  Frame::Run();
  // The finger ends 200 pixels right of and 100 below the start. Each step gets a frame of its
  // own, so that press, move and release are seen one after the other.
  const Vec2 start = Ui::CenterOf(Scenes::FindObject(Widget)).Pixel, goal = start + Vec2{200, -100};
  Input::Press(1, start);
  Frame::Run();
  Input::MoveTo(1, goal);
  Frame::Run();
  Input::Release(1);
  Frame::Run();
  EXPECT_FALSE(Shows("/SdkPanel"));
  // Switching the widget off and on makes it take up its stored place again, which shows that the
  // drag was saved.
  for (bool shown : {false, true}) Scenes::FindObject("/SdkWidget")->SetActive(shown);
  EXPECT_NEAR((Ui::CenterOf(Scenes::FindObject(Widget)).Pixel - goal).Length(), 0, 1);

  // The stored height lies far outside the 1920 or so pixels of a screen; the tap below can only
  // land if the widget is brought back into view.
  Preferences::SetFloat("Tessaro.DebugWidgetPositionY", 9000);  // from a larger screen
  for (bool shown : {false, true}) Scenes::FindObject("/SdkWidget")->SetActive(shown);
  TapOn(Widget);
  EXPECT_TRUE(Shows("/SdkPanel"));
  EXPECT_EQ(At<Text>(Widget + "/Fps").Value, "50");
  TapOn("/SdkPanel/Safe/Close");
  EXPECT_FALSE(Shows("/SdkPanel"));
}

TEST(DebugPanel, AGroupOpensItsFirstPage) {
  TSSDKDebug& panel = OpenEmptyPanel();
  EXPECT_EQ(WhatIsOpen(), "Configuration Modules: Modules");
  // The cases build on each other, because the panel stays as the last one left it. A group's
  // label opens a page inside it, a page's label also highlights its group, a repeated label
  // changes nothing, and the unknown "Nowhere" leaves Advertising open.
  for (const auto& [label, open] : {std::pair{"Settings", "Settings Debug: Debug"},
                                    {"Advertising", "Commands Advertising: Advertising"},
                                    {"Advertising", "Commands Advertising: Advertising"},
                                    {"Nowhere", "Commands Advertising: Advertising"},
                                    {"Base", "Commands Application: Application"}}) {
    panel.OpenTab(label);
    EXPECT_EQ(WhatIsOpen(), open) << label;
  }
  TapOn(Tabs + "BasePanel/Configuration");
  TapOn(Tabs + "ConfigurationPanel/IDs");
  EXPECT_EQ(WhatIsOpen(), "Configuration IDs: IDs");
}

TEST(DebugPanel, RowsCallTheirActions) {
  TSSDKDebug& panel = OpenEmptyPanel();
  std::string told;
  auto tell = [&](auto value) { told += format("{} ", value); };
  bool canBePressed = false;
  // CreateButton returns a function that asks the condition again. Without that call the button
  // would stay as it was, since no frame runs between the change of canBePressed and the check.
  auto update = panel.CreateButton(
      {"Modules", "Test", "Button"}, [&] { return canBePressed; }, [&] { tell("click"); });
  panel.CreateToggle({"Modules", "Test", "Toggle"}, true, nullptr, tell);
  // The start value 150 is limited to the upper bound, so the row shows 100.0. Nothing is told at
  // creation, unlike the next slider, whose last flag makes it report 0.5 at once.
  panel.CreateSlider({"Modules", "Test", "Silent"}, {0, 100, 150, true}, nullptr, tell);
  panel.CreateSlider({"Modules", "Test", "Applied"}, {0, 1, 0.5f, false, true}, nullptr, tell);
  panel.CreateDropdown({"Modules", "Test", "Dropdown"}, {"a", "b", "c"}, 1, tell);
  panel.CreateInputField({"Modules", "Test", "Input"}, "x", tell);
  EXPECT_EQ(Scenes::FindObject(Pages + "Modules/Sections")->Children().size(), 1u);
  EXPECT_EQ(At<Text>(Rows + "Silent/Body/Value").Value, "100.0");

  EXPECT_FALSE(At<Button>(Rows + "Button").Interactable);
  canBePressed = true;
  update();
  TapOn(Rows + "Button");
  // The second tap must add no further "click", so told holds that word just once.
  At<DebugButton>(Rows + "Button").Remove();
  TapOn(Rows + "Button");
  TapOn(Rows + "Toggle");
  EXPECT_EQ(At<Text>(Rows + "Toggle/Value").Value, "Inactive");
  TapOn(Rows + "Silent/Body/Slider");
  At<Dropdown>(Rows + "Dropdown/Choice").SetValue(2);
  At<InputField>(Rows + "Input/Field").SetValue("xy");
  // In order: the slider applied at creation, the one click, the toggle going from true to false,
  // the middle of 0 to 100, the dropdown's index 2 and the new text.
  EXPECT_EQ(told, "0.5 click false 50 2 xy ");

  LogCatcher log;
  // "Commands" is a group without rows of its own, so creating a row there yields nothing. That
  // call and UpdateTab each log the message, hence the count of 2.
  EXPECT_FALSE(panel.CreateStatus({"Commands", "Test", "Lamp"}, true, nullptr));
  panel.UpdateTab("Commands");
  EXPECT_EQ(log.Count("No menu data for tab Commands! Please check DebugConfig configuration"), 2);
}

TEST(DebugPanel, OnlyRowsThatShowAreRefreshedEachAtItsPace) {
  TSSDKDebug& panel = OpenEmptyPanel();
  int fast = 0, slow = 0, unwanted = 0, hidden = 0;
  bool sliderShows = false;
  auto yes = [] { return true; };
  // The getter returns how often it has been called, so a row's text and its counter can be
  // compared directly.
  auto counting = [](int& count) { return [&count] { return std::to_string(++count); }; };
  Log::SetLeast(LogLevel::Exception);
  // Throws on the refresh that finds fast at 5. The rows after it must still be refreshed, or Fast
  // couldn't reach 60.
  panel.CreateStatus(
      {"Modules", "Test", "Faulty"}, true, [&] { return fast != 5 || (throw 1, true); }, yes, true);
  panel.CreateInfo({"Modules", "Test", "Fast"}, counting(fast), yes, true);
  panel.CreateInfo({"Modules", "Test", "Slow"}, counting(slow), yes, false);
  panel.CreateInfo(
      {"Modules", "Test", "Unwanted"}, counting(unwanted), [] { return false; }, true);
  panel.CreateInfo({"IDs", "Test", "Hidden"}, counting(hidden), yes, true);
  panel.CreateSlider(
      {"Modules", "Test", "Slider"}, {0, 1, 0}, yes, [&] { return sliderShows; }, nullptr, true);
  panel.CreateInfo({"Modules", "Test", "Long"}, "one\ntwo");
  // Starts the counts afresh, so that calls made while the rows were created don't matter.
  fast = slow = unwanted = hidden = 0;
  Frame::Run(60);
  // In 60 frames the quick row is asked 60 times and the slow one twice. A row whose condition is
  // false, or whose page is closed, isn't asked for its text at all.
  EXPECT_EQ((std::array{fast, slow, unwanted, hidden}), (std::array{60, 2, 0, 0}));
  EXPECT_EQ(At<Text>(Rows + "Fast/Info").Value, "60");
  EXPECT_FALSE(At<Text>(Rows + "Fast/Info").AutoSize);
  EXPECT_TRUE(At<Text>(Rows + "Long/Info").AutoSize);
  // An explicit update reaches a page that isn't open, where the frames did not.
  panel.UpdateTab("IDs");
  EXPECT_EQ(hidden, 1);

  EXPECT_FALSE(Shows(Rows + "Slider/Body"));
  sliderShows = true;
  // The panel must get over a row destroyed from outside and go on to refresh the slider after it.
  Object::Destroy(Scenes::FindObject(Rows + "Fast"));
  Frame::Run(3);
  EXPECT_TRUE(Shows(Rows + "Slider/Body"));
}

TEST(DebugPanel, ASectionFoldsItsRowsAwayAndTheNextOneMovesUp) {
  TSSDKDebug& panel = OpenEmptyPanel();
  for (const char* section : {"Test", "Next"}) panel.CreateButton({"Modules", section, "Button"}, nullptr, nullptr);
  Frame::Run(3);
  auto& area = At<RectTransform>(Section);
  auto& next = At<RectTransform>(Pages + "Modules/Sections/Next");
  const float height = area.Height(), top = next.ScreenRect().Top();
  EXPECT_GT(height, 228);

  panel.SetDebugActive(false);
  // The default is set while the panel is hidden and takes effect when it shows again. The rects
  // fetched above stay valid, as the section's objects are kept.
  panel.SetSectionFoldedByDefault("Modules", "Test");
  panel.SetDebugActive(true);
  Frame::Run(3);
  // Only the heading's 100 units are left. Screen coordinates grow upwards, so the next section's
  // larger top means that it moved up.
  EXPECT_EQ(area.Height(), 100);
  EXPECT_EQ(At<Text>(Section + "/Heading/Sign").Value, "+");
  EXPECT_FALSE(Ui::CenterOf(Scenes::FindObject(Rows + "Button")).Tappable);
  EXPECT_GT(next.ScreenRect().Top(), top);

  TapOn(Section + "/Heading");
  EXPECT_EQ(area.Height(), height);
  EXPECT_NEAR(next.ScreenRect().Top(), top, 0.01);
}

}  // namespace
