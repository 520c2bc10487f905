/*
 * Checks when the queue of searches answers, in which order, and that no request is left without
 * an answer. Ask puts a request for the way on into Manager->Places, and Note turns each answer
 * into a sign in Answers, so the string shows both their number and their order. Short runs of
 * frames then show how the work is spread over time. The last tests end the match, or ask anew,
 * from inside an answer.
 */
#include "core/events/GameEvents.h"
#include "tests/teammatch/Match.h"

// The queue of searches.
struct MatchRequests : MatchTest {
  // Asks for the way on; "+" or "-" is added to Answers when it comes.
  void Ask(Ref<PVPPlayerController> fighter) {
    Manager->Places->RequestAdvance(fighter->TacticalPosition(), nullptr, Note(), fighter.Get(), Side::Forward);
  }
  NavigationAnswer Note() {
    return [this](bool found, const PVPNavigationResult& result) {
      // The flag and the result must agree: a point id other than 0 comes with success and only
      // with it.
      EXPECT_EQ(found, result.SourcePointId != 0);
      Answers += found ? '+' : '-';
    };
  }
  std::string Answers;
};

TEST_F(MatchRequests, FourAreAnsweredInATenthOfASecond) {
  Open();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  // One more than a portion holds, so the fifth has to wait until the 0.1 s are over.
  for (int i = 0; i < 5; ++i) Ask(Me);
  Frame::Run();
  EXPECT_EQ(Answers, "++++");
  RunFor(0.08f);
  EXPECT_EQ(Answers, "++++");
  RunFor(0.03f);
  EXPECT_EQ(Answers, "+++++");

  Answers.clear();
  Manager->RequestsPerTick = 0;  // counts as 1
  Manager->CalculationInterval = 0;
  // Lets the pause that began under the old interval run out before counting.
  RunFor(0.2f);
  for (int i = 0; i < 3; ++i) Ask(Me);
  Frame::Run();
  EXPECT_EQ(Answers, "+");
  RunFor(0.1f);
  EXPECT_EQ(Answers, "+++");
}

TEST_F(MatchRequests, BotsWaitForThePlayerAndForEachOther) {
  Open();
  Put(Foe, "N1");
  HoldFire();
  Manager->Targets = {Scenes::FindObject("/Middle")};
  for (int i = 0; i < 5; ++i) Ask(Foe);
  std::string each;
  for (int frame = 0; frame < 4; ++frame) {
    Frame::Run();
    each += std::to_string(Answers.size());
  }
  // A bot's searches are spread out, one in a frame, but they share the same limit of four in a
  // portion. So the fifth comes only after the pause.
  EXPECT_EQ(each, "1234");
  RunFor(0.03f);
  EXPECT_EQ(Answers.size(), 4u);
  RunFor(0.05f);
  EXPECT_EQ(Answers.size(), 5u);

  RunFor(0.2f);
  Answers.clear();
  Ask(Foe);
  // Foe asked first, but the player's requests overtake his and use up the whole portion.
  for (int i = 0; i < 4; ++i) Ask(Me);
  Frame::Run();
  EXPECT_EQ(Answers, "++++");  // the player's four; the bot's turn comes with the next portion
  RunFor(0.11f);
  EXPECT_EQ(Answers.size(), 5u);
}

TEST_F(MatchRequests, WhoHasLeftGetsNothing) {
  Open();
  Put(Foe, "N1");
  Put(Rival, "N2");
  HoldFire();
  Manager->Targets = {Scenes::FindObject("/Alpha/1")};
  Point("S1")->Self()->SetAngles({0, 180, 0});  // on their way
  Ask(Foe);
  Ask(Rival);
  Ask(Friend);  // who isn't in cover
  RunFor(0.2f);
  EXPECT_EQ(Answers, "++-");
  Ask(Foe);
  // Foe changes his place while his request waits, so it is answered with a failure instead of a
  // way from the old place.
  Put(Foe, "N0");
  Ask(Rival);
  Object::DestroyNow(Rival->Self());
  RunFor(0.2f);
  // Even the destroyed Rival's request gets its answer, so whoever waits for one isn't left
  // hanging.
  EXPECT_EQ(Answers, "++---");
}

TEST_F(MatchRequests, TheEndAnswersEverybodyFirst) {
  Open(R"("Targets": ["/Middle"])");
  RunFor(0.2f);
  GameEvents::WinLevel.Add(nullptr, [&] { Answers += "won"; });
  Manager->Places->RequestAdvance(
      {}, nullptr, [&](bool, const PVPNavigationResult&) { Manager->WinLevel(); }, Me.Get(), Side::Forward);
  for (int i = 0; i < 6; ++i) Ask(i % 2 ? Me : Foe);
  // One who fails, and one who asks again at once.
  Manager->Places->RequestCover(Foe.Get(),
                                [](bool, const PVPNavigationResult&) { throw std::runtime_error("clumsy"); });
  Manager->Places->RequestCover(Me.Get(), [&](bool, const PVPNavigationResult&) { Ask(Me); });
  Frame::Run();
  // Six signs come from the loop and the seventh from the request made inside an answer. "won"
  // stands last, so the queue is emptied before the event is raised. The exception didn't keep the
  // others from their answers.
  EXPECT_EQ(Answers, "-------won");
  EXPECT_EQ(
      std::erase_if(Logged.Messages, [](const LogMessage& each) { return each.Text.find("clumsy") != each.Text.npos; }),
      1u);
  Ask(Me);
  // After the end a request fails at once, without waiting for a frame.
  EXPECT_EQ(Answers, "-------won-");
}

TEST_F(MatchRequests, WhatIsAskedInAnAnswerComesLater) {
  Open(R"("Targets": ["/Middle"])");
  int asked = 0;
  std::function<void()> again = [&] {
    Manager->Places->RequestAdvance(
        {}, nullptr, [&](bool, const PVPNavigationResult&) { ++asked, again(); }, nullptr, Side::Forward);
  };
  again();
  RunFor(1);
  // Each answer asks again, and that request waits for the next portion: one in 0.1 s makes about
  // 10 in a second. Answered on the spot, they would call each other without end.
  EXPECT_NEAR(asked, 10, 1);
}
