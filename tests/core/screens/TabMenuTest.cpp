/*
 * Builds a menu of three tabs from scene text, then checks the button looks and the visible pages
 * after clicks, locks and direct calls. OpenTabs has to run first, because the lookups need its
 * scene and it connects the listener that fills Told. Look condenses the scene into one string, so
 * a test can compare the whole state at once.
 */
#include "core/screens/TabMenu.h"

#include "tests/engine/ui/UiTest.h"

using namespace Vask::TabMenu;

namespace {

struct TabMenuTest : UiTest {
  void OpenTabs(const std::string& menu) {
    std::string tabs, list;
    for (const char* name : {"Map", "Shop", "Gear"}) {
      // Doubled braces come out of format as single ones.
      tabs += format(R"({{"name": "{0}", "components": [
                         {{"type": "TabButtonView", "Normal": "Normal", "Active": "Active", "Locked": "Locked"}}],
                       "objects": [{{"name": "Normal"}}, {{"name": "Active"}}, {{"name": "Locked"}}]}},
                     {{"name": "{0}Page", "components": [{{"type": "TabContent"}}]}},)",
                     name);
      list += format(R"({{"Button": "../{0}", "Content": "../{0}Page"}},)", name);
    }
    // JSON allows no comma after the last entry, so a blank replaces it.
    list.back() = ' ';
    Open(tabs + R"({"name": "Menu", "components": [{"type": "TabMenu", "PreInitTabs": [)" + list + "]" + menu + "}]}");
    Menu().SelectEvent.Add(nullptr, [this](int index) { Told.push_back(index); });
  }
  static TabMenu& Menu() { return Part<TabMenu>("Menu"); }
  // Which pages are on, and the look of each button.
  static std::string Look() {
    // A letter for each state object that is on, and a star if the page is on: "NA*N" means that
    // Shop alone is selected.
    std::string look;
    for (const char* name : {"Map", "Shop", "Gear"}) {
      for (const char* state : {"Normal", "Active", "Locked"})
        if (At(name)->Find(state)->Active()) look += state[0];
      if (At(std::string(name) + "Page")->Active()) look += '*';
    }
    return look;
  }
  std::vector<int> Told;
};

TEST_F(TabMenuTest, OneTabIsSelectedAtATime) {
  OpenTabs(R"(, "InitTabIndex": 1, "DefaultTabIndex": 0)");
  EXPECT_EQ(Look(), "NA*N");
  Part<TabButton>("Gear").Click();
  Part<TabButton>("Gear").Click();
  EXPECT_EQ(Look(), "NNA*");
  Part<TabButton>("Shop").SetLocked(true);
  Part<TabButton>("Shop").Click();
  EXPECT_EQ(Look(), "NLA*");
  Part<TabButton>("Shop").SetLocked(false);
  EXPECT_EQ(Look(), "NNA*");
  Menu().SelectDefaultTab();
  EXPECT_EQ(Look(), "A*NN");
  Menu().SelectTab(5);  // no such tab: none
  EXPECT_EQ(Look(), "NNN");
  // Only Gear's first click and the default tab were told, not the initial tab, the repeated
  // click, the locked button or the missing index.
  EXPECT_EQ(Told, (std::vector{2, 0}));
}

TEST_F(TabMenuTest, ClearedTabsAreHiddenAndForgotten) {
  OpenTabs("");
  EXPECT_EQ(Look(), "NNN");
  Part<TabContent>("ShopPage").ShowTab();
  EXPECT_EQ(Look(), "NA*N");
  Menu().ClearTabs();
  EXPECT_EQ(Look(), "NNN");
  EXPECT_EQ(Menu().SelectedIndex(), -1);
  Part<TabButton>("Map").Click();
  EXPECT_EQ(Look(), "NNN");
  Menu().AddTab(std::make_shared<TabEntry>(&Part<TabButton>("Map"), &Part<TabContent>("MapPage")));
  Part<TabButton>("Map").Click();
  EXPECT_EQ(Look(), "A*NN");
  // ShowTab on the Shop page told 1. Map is told as 0 because it is the first tab added after the
  // clearing.
  EXPECT_EQ(Told, (std::vector{1, 0}));
}

}  // namespace
