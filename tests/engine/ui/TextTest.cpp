/*
 * Checks how a text is broken into lines, styled, aligned, shortened and measured, using one label
 * of 300 x 200 in the middle of the screen. SetUp opens that label, and each test changes its text
 * or settings and then reads line counts, preferred sizes or the drawn vertices. Changes are read
 * back without running a frame, except after a new screen size.
 */
#include "engine/ui/Text.h"

#include "tests/engine/ui/UiTest.h"

namespace {

class TextTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    Open(
        R"({"name": "Label", "components": [{"type": "RectTransform", "Width": 300, "Height": 200}, {"type": "Text", "FontSize": 40}]})");
  }
  Text& Label() { return Part<Text>("Label"); }
  // Each visible letter has four vertices, so letter n starts at index 4 * n. A text that draws
  // nothing gives an empty list.
  std::vector<CanvasVertex> Letters() {
    std::vector<Canvas::Drawn> drawn = Drawing();
    return drawn.empty() ? std::vector<CanvasVertex>() : drawn[0].Vertices;
  }
};

TEST_F(TextTest, LinesBreakAtSpacesAndLongWordsWhereTheyMust) {
  struct Case {
    const char* Text;
    bool Wrap;
    int Lines;
  };
  // Explicit breaks count even without Wrap, and a break at the end opens one more line, hence 3
  // for the third case. A word without spaces is cut where the width ends. An empty text still has
  // one line, and spaces alone don't wrap.
  for (const Case& each : {Case{"one", true, 1}, Case{"two\nlines", false, 2}, Case{"a<br>b<br>", true, 3},
                           Case{"several words that don't fit in one line", true, 2},
                           Case{"several words that don't fit in one line", false, 1},
                           Case{"Donaudampfschifffahrtsgesellschaftskapitän", true, 3}, Case{"", true, 1},
                           Case{"              ", true, 1}}) {
    Label().SetText(each.Text);
    Label().Wrap = each.Wrap;
    EXPECT_EQ(Label().LineCount(), each.Lines) << each.Text;
  }
}

TEST_F(TextTest, TagsChangeWhatTheyEncloseAndEverythingElseIsShown) {
  struct Case {
    const char* Text;
    size_t Letters;
  };
  // Spaces draw no letter, so "1 < 2" has 3. A tag that is unknown, unfinished or has a bad value
  // is shown as written: "<size=big>A" gives 10 + 1. Each broken UTF-8 byte gives one sign.
  for (const Case& each : {Case{"<size=60px>AB</size>C", 3}, Case{"<b>A</b>", 1}, Case{"<color=#FF0000>A</color>", 1},
                           Case{"<color=red>A", 1}, Case{"<alpha=#3C>A<alpha=#FF>B", 2}, Case{"1 < 2", 3},
                           Case{"<nothing>", 9}, Case{"<size=big>A", 11}, Case{"<b", 2}, Case{"\xff\xc3", 2}}) {
    Label().SetText(each.Text);
    EXPECT_EQ(Letters().size() / 4, each.Letters) << each.Text;
  }
  Label().SetText("A<color=#FF0000><alpha=#80>B</color>");
  EXPECT_EQ(Letters()[0].Color, 0xffffffffu);
  // Alpha is in the highest byte and red in the lowest; the alpha tag changes only the first.
  EXPECT_EQ(Letters()[4].Color, 0x800000ffu);
  Label().Rich = false;
  // With Rich off the tags are text: 1 + 15 + 11 + 1 + 8 = 36.
  EXPECT_EQ(Letters().size() / 4, 36u);

  Label().Rich = true;
  Label().SetText("M<size=200%>M</size>M");
  std::vector<CanvasVertex> letters = Letters();
  auto height = [&](int letter) {
    return letters[size_t(letter) * 4 + 1].Position.y - letters[size_t(letter) * 4].Position.y;
  };
  EXPECT_NEAR(height(1) / height(0), 2, 0.15f);
  EXPECT_NEAR(height(2), height(0), 0.01f);
  EXPECT_NEAR(letters[0].Position.y, letters[4].Position.y, 1.01f);  // on one baseline
}

TEST_F(TextTest, ItStandsWhereItIsAligned) {
  Label().SetText("Hill");
  struct Case {
    Alignment Align;
    float Vec2::*Axis;
    float At;  // where the letters begin or end
    bool High;
  };
  // The label covers x 390 to 690 and y 860 to 1060. High picks the right or top edge of the
  // letters instead of the left or bottom one; the 13 pixels leave room for the gap between the
  // letters and their line box.
  for (const Case& each :
       {Case{Alignment::Left, &Vec2::x, 390, false}, Case{Alignment::Right, &Vec2::x, 690, true},
        Case{Alignment::TopLeft, &Vec2::y, 1060, true}, Case{Alignment::Bottom, &Vec2::y, 860, false}}) {
    Label().Align = each.Align;
    Rect bounds = Drawing()[0].Bounds();
    Vec2 edge = each.High ? Vec2{bounds.Right(), bounds.Top()} : Vec2{bounds.x, bounds.y};
    EXPECT_NEAR(edge.*each.Axis, each.At, 13) << int(each.Align);
  }
  Label().Align = Alignment::Center;
  EXPECT_NEAR(Drawing()[0].Bounds().Center().x, 540, 2);
  EXPECT_NEAR(Drawing()[0].Bounds().Center().y, 960, 3);
}

TEST_F(TextTest, TooLongTextsEndWithDotsOrShrink) {
  Label().SetText(
      "This text is much too long for the rectangle that it stands in, however small you make it; so it ends early.");
  Label().Ellipsis = true;
  EXPECT_EQ(Label().LineCount(), 4);
  Rect bounds = Drawing()[0].Bounds();
  EXPECT_LE(bounds.width, 304);
  EXPECT_LE(bounds.height, 204);
  Label().Wrap = false;
  EXPECT_EQ(Label().LineCount(), 1);
  EXPECT_LE(Drawing()[0].Bounds().width, 304);

  Label().Wrap = true;
  // The dots are switched off first, so shrinking alone has to make the text fit.
  Label().Ellipsis = false;
  Label().AutoSize = true;
  EXPECT_LT(Label().ShownSize(), 40);
  EXPECT_GT(Label().ShownSize(), 25);
  bounds = Drawing()[0].Bounds();
  EXPECT_LE(bounds.width, 304);
  EXPECT_LE(bounds.height, 204);
}

TEST_F(TextTest, PreferredSizesFollowTheText) {
  Label().SetText("AAAA");
  float one = Label().PreferredWidth(), line = Label().PreferredHeight();
  Label().SetText("AAAAAAAA");
  EXPECT_NEAR(Label().PreferredWidth(), 2 * one, 0.01f);
  EXPECT_FLOAT_EQ(Label().PreferredHeight(), line);
  Label().SetText("AAAA AAAA");
  // Without a width the text doesn't wrap; with room for just one word the second goes to a new
  // line. At twice the font size there are again two lines, each twice as high, so 4 * line.
  EXPECT_FLOAT_EQ(Label().PreferredHeight(one + 1), 2 * line);
  Label().FontSize *= 2;
  EXPECT_FLOAT_EQ(Label().PreferredHeight(2 * one + 2), 4 * line);
}

TEST_F(TextTest, SignsThatTheFontLacksComeFromAnother) {
  Label().SetText("\xef\xbf\xbe");  // a sign of no font
  std::vector<CanvasVertex> missing = Letters();
  for (const char* sign : {"∞", "Привет", "Olá", "★", "✓"}) {
    Label().SetText(sign);
    std::vector<CanvasVertex> letters = Letters();
    ASSERT_FALSE(letters.empty()) << sign;
    // The missing sign may draw nothing; if it draws something, a found letter must come from
    // another place in the texture.
    EXPECT_TRUE(missing.empty() || letters[0].Uv != missing[0].Uv) << sign;
  }
}

TEST_F(TextTest, LettersStandOnWholePixelsAtEveryScreenSize) {
  Label().SetText("HHHHHHHH");
  // The last size gives an uneven scale of about 0.679, where unrounded letters would fall between
  // pixels.
  for (Int2 size : {Int2{1080, 1920}, {540, 960}, {733, 1303}}) {
    Screen::SetSize(size.x, size.y);
    Frame::Run(3);
    for (const CanvasVertex& vertex : Letters()) {
      EXPECT_NEAR(vertex.Position.x, std::round(vertex.Position.x), 0.01f);
      EXPECT_NEAR(vertex.Position.y, std::round(vertex.Position.y), 0.01f);
    }
  }
}

}  // namespace
