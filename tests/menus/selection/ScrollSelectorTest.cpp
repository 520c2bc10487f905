/*
 * Checks a row of items that is moved by dragging and of which one is selected and drawn large in
 * the middle. What the row and its items report is gathered in Told: "+" and a name for a
 * selection, "-" for a deselection, "!" for a click, and a number for the index that the row
 * announces. Take() returns this text and empties it, so each step is compared on its own. The
 * row's Value runs from 0 at the first item to 1 at the last.
 */
#include "menus/selection/ScrollSelector.h"

#include "engine/ui/Text.h"
#include "tests/engine/ui/UiTest.h"

namespace {

// Four items, 300 apart; the third can't be selected. Sides lie 100 below the middle.
class ScrollSelectorTest : public UiTest {
 protected:
  // The fields go into the JSON in front of others, so they must end with a comma.
  void OpenRow(std::string_view fields = "") {
    std::string items;
    for (char name : std::string("ABCD"))
      items += format(R"({}{{ "name": "{}", "components": [ {{ "type": "RectTransform", "Size": [100, 100] }},
        {{ "type": "ScrollSelectorItem", "Name": "{}", "Active": {} }} ] }})",
                      items.empty() ? "" : ",", name, name, name != 'C');
    Open(format(R"({{ "name": "Strip", "components": [ {{ "type": "Image" }}, {{ "type": "ScrollSelector", {}
        "ContentRoot": "Row", "LeftItemTarget": "Left", "RightItemTarget": "Right", "SelectedItemNameView": "Name" }} ], "objects": [
      {{ "name": "Name", "components": [ {{ "type": "Text" }}, {{ "type": "CanvasGroup" }} ] }},
      {{ "name": "Left", "components": [ {{ "type": "RectTransform", "Position": [-300, -100] }} ] }},
      {{ "name": "Right", "components": [ {{ "type": "RectTransform", "Position": [300, -100] }} ] }},
      {{ "name": "Row", "components": [ {{ "type": "RectTransform", "Width": 0, "Top": 0, "Bottom": 0 }},
        {{ "type": "ScrollSelectorContentLayout", "UseCustomSpacing": true, "CustomSpacing": 300 }} ], "objects": [ {} ] }} ] }})",
                fields, items));
    Row = &Part<ScrollSelector>("Strip");
    for (const Ref<ScrollSelectorItem>& item : Row->Items) {
      item->SelectEvent.Add(nullptr, [this](ScrollSelectorItem* it) { Told += "+" + it->Name; });
      item->DeselectEvent.Add(nullptr, [this](ScrollSelectorItem* it) { Told += "-" + it->Name; });
      item->ClickEvent.Add(nullptr, [this] { Told += "!"; });
    }
    Row->SelectItemIndexEvent.Add(nullptr, [this](int index) { Told += std::to_string(index); });
    // The first item is selected during these frames, so the listeners have to be there before
    // them.
    Frame::Run(3);
  }
  void Swipe(float by) {
    Press({900, 960}), Move({900 + by / 2, 960}), Move({900 + by, 960}), Release();
    RunFor(2);
  }
  std::string Take() { return std::exchange(Told, ""); }

  Ref<ScrollSelector> Row;
  std::string Told;
};

TEST_F(ScrollSelectorTest, ADragSelectsTheNearestItemWhichGlidesToTheMiddleAndGrows) {
  OpenRow();
  EXPECT_EQ(Take(), "+A0");
  int reports = 0;
  Row->ChangeValueInverseEvent.Add(nullptr, [&](float inverse) {
    ++reports;
    EXPECT_EQ(inverse, 1 - Row->Value);
  });
  // 220 of the 300 to the next item is more than half, so B is the nearest.
  Swipe(-220);
  EXPECT_EQ(Take(), "-A+B1");
  // B has grown from 100 to 200 around the middle at 540, 960. A lies 300 to the left and 100
  // lower, with its centre at 240, 860.
  ExpectNear(Pixels("B"), {440, 860, 200, 200}, 0.1f);
  ExpectNear(Pixels("A"), {190, 810, 100, 100}, 0.1f);
  EXPECT_EQ(Part<Text>("Name").Value, "B");
  // The second of four items is at 1/3, rounded to three digits.
  EXPECT_FLOAT_EQ(Row->Value, 0.333f);
  EXPECT_GT(std::exchange(reports, 0), 2);
  // At rest the row must stop reporting its value.
  RunFor(1);
  EXPECT_EQ(reports, 0);

  Swipe(-300);  // onto the one that can't be selected: back again
  EXPECT_EQ(Take(), "");
  EXPECT_FLOAT_EQ(Row->Value, 0.333f);
}

TEST_F(ScrollSelectorTest, WithoutAutoSelectADragOnlyCentres) {
  OpenRow(R"("AutoSelectOverItem": false,)");
  Swipe(-600);
  EXPECT_EQ(Take(), "+A0");
  // An item that can't be selected may still rest in the middle, as selecting is off here.
  EXPECT_EQ(Row->OverItem->Name, "C");
  EXPECT_FLOAT_EQ(Row->Value, 0.667f);
  EXPECT_EQ(Part<Text>("Name").Value, "");  // the selected one is out at the side
}

TEST_F(ScrollSelectorTest, CodeSelectsWithAndWithoutNotice) {
  OpenRow();
  Take();
  // Without notice means without the index: the items still tell of the change. The row ignores an
  // index outside it, the item already selected, and a neighbour that can't be selected. An item's
  // own Select() counts as a click if it is the selected one.
  const std::pair<std::function<void()>, std::string> steps[] = {
      {[&] { Row->SelectPrevious(); }, ""},  // it doesn't go round
      {[&] { Row->SelectItemWithoutNotify(1); }, "-A+B"},
      {[&] { Row->SelectItem(1); }, ""},
      {[&] { Row->SelectNext(); }, ""},
      {[&] { Row->SelectItem(9); }, ""},
      {[&] { Row->Items[1]->Select(); }, "!"},
      {[&] { Row->Items[0]->Select(); }, "-B+A0"},
      {[&] { Row->SelectItemForce(3); }, "-A+D3"}};
  for (const auto& [step, told] : steps) {
    step();
    EXPECT_EQ(Take(), told);
  }
  // One frame is enough, because the forced selection jumps there instead of gliding.
  Frame::Run();
  EXPECT_EQ(Row->Value, 1);
  EXPECT_EQ(Row->Items[3]->ShowedValue, 1);
}

TEST_F(ScrollSelectorTest, AListenerThatSelectsAnotherHasTheLastWord) {
  OpenRow();
  Take();
  Row->Items[1]->SelectEvent.Add(nullptr, [&](ScrollSelectorItem*) { Row->SelectItem(3); });
  Row->SelectItem(1);
  // The inner selection runs to its end first, and then the outer one must not announce its index
  // 1.
  EXPECT_EQ(Take(), "-A+B-B+D3");
}

}  // namespace
