/*
 * Sets a 90 second timer by hand and compares the clock's text after one frame.
 */
#include "missions/scripting/SimpleTimer.h"
#include "teammatch/ui/PVPMatchClockUI.h"
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, AClockTellsHowLongAMatchLasts) {
  Open("", R"({ "name": "End", "components": [ { "type": "SimpleTimer", "TriggerValue": 90 } ] },
              { "name": "Clock", "components": [ { "type": "PVPMatchClockUI", "End": "/End", "Label": "Left" } ],
                "objects": [ { "name": "Left", "components": [ { "type": "Text" } ] } ] })");
  // 90 - 24.5 leaves 65.5 s, shown as 1:06, so parts of a second round up; past the end it stays
  // at 0:00.
  for (const auto& [after, shown] : {std::pair(5.f, "1:25"), {24.5f, "1:06"}, {95.f, "0:00"}}) {
    At<SimpleTimer>("/End")->Timer = after;
    Frame::Run();
    EXPECT_EQ(At<Text>("/Clock/Left")->Value, shown);
  }
}
