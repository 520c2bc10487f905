/*
 * Checks the life of a toast, from opening through marking and staying to closing, and the waiting
 * screen that ends with one. OpenToast builds a screen from templates with short times and records
 * the start and end events in Told. The tests call Show and Hide, let parts of the 0.5 s run pass,
 * and compare width, mark, visibility and that record.
 */
#include "menus/widgets/NotificationView.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/World.h"

namespace {

struct ToastTest : testing::Test {
  // Opening, marking and closing take 0.1 s each, and it stays 0.2 s.
  NotificationView& OpenToast(const std::string& fields = "") {
    // The fields follow HideTime and so must begin with a comma.
    Scenes::Open(format(R"({{"objects": [{{"name": "Screen", "components": [{{"type": "Canvas"}}], "objects": [
        {{"name": "Toast", "template": "ui/toast", "set": {{"Frame:RectTransform": {{"Width": 600}}, ":NotificationView":
          {{"ShowTime": 0.1, "MarkTime": 0.1, "StayDelay": 0.2, "HideTime": 0.1 {}}}}}}},
        {{"name": "Lock", "template": "ui/waiting"}}]}}]}})",
                        fields));
    auto& toast = *Scenes::FindObject("/Screen/Toast")->Get<NotificationView>();
    Told.clear();
    toast.StartEvent.Add(nullptr, [this] { Told += "start "; });
    toast.EndEvent.Add(nullptr, [this] { Told += "end "; });
    return toast;
  }
  std::string Told;
};

TEST_F(ToastTest, OpensMarksStaysAndGoesOnce) {
  // The outcome must be the same when enabling also shows it, which may not give a second start,
  // and when the component begins disabled.
  for (const char* fields : {"", R"(, "ShowOnEnable": true)", R"(, "enabled": false)"}) {
    SCOPED_TRACE(fields);
    auto& toast = OpenToast(fields);
    toast.Show();
    Frame::Run(2);
    EXPECT_NEAR(toast.Frame->Width(), 300, 130);
    EXPECT_EQ(toast.MarkView->FillAmount, 0);
    EXPECT_EQ(toast.Frame->Self()->Find("Mark")->Get<Image>()->FillAmount, 1) << "an empty panel covers what he bought";
    // About 0.3 s in: opening and marking took 0.2 s, and the stay lasts until 0.4 s.
    RunFor(0.26f);
    EXPECT_TRUE(toast.IsVisible());
    EXPECT_EQ(toast.Frame->Width(), 600);
    EXPECT_EQ(toast.MarkView->FillAmount, 1);
    RunFor(0.5f);
    EXPECT_FALSE(toast.IsVisible() || toast.Self()->ActiveSelf());
    // It is already over, so this must not tell a second end.
    toast.Hide();
    EXPECT_EQ(Told, "start end ");
  }
}

TEST_F(ToastTest, WithoutAutoHideItStaysAndHidesFromWhereItIs) {
  auto& toast = OpenToast(R"(, "AutoHide": false, "MarkTime": 0)");
  toast.Show();
  RunFor(2);
  EXPECT_TRUE(toast.IsVisible());
  // Showing it again starts the opening over and tells a new start, with no end for the broken
  // run.
  toast.Show();
  Frame::Run(1);
  const float width = toast.Frame->Width();
  toast.Hide();
  // Closing takes its first step within the call and shrinks from the present width, not from 600.
  EXPECT_TRUE(toast.Frame->Width() > 0 && toast.Frame->Width() < width && width < 600);
  RunFor(0.2f);
  EXPECT_EQ(Told, "start start end ");
}

TEST_F(ToastTest, ItDoesNotComeBackWithItsParent) {
  auto& toast = OpenToast(R"(, "ShowOnEnable": true)");
  toast.Show();
  // This ends the toast silently and switches its own object off, so the parent's return cannot
  // trigger ShowOnEnable.
  toast.Self()->Parent()->SetActive(false);
  toast.Self()->Parent()->SetActive(true);
  EXPECT_FALSE(toast.Self()->ActiveSelf() || toast.IsVisible());
  EXPECT_EQ(Told, "start ");
}

TEST_F(ToastTest, AListenerOfItsEndMayShowItAgain) {
  auto& toast = OpenToast(R"(, "EndEvent": [{"target": ".", "call": "Show"}])");
  toast.Show();
  // One run takes 0.5 s, so this falls into the stay of the second. The closing must not switch
  // off what its listener has just shown.
  RunFor(0.85f);
  EXPECT_TRUE(toast.IsVisible() && toast.Self()->Active());
}

TEST_F(ToastTest, TheLockStaysUntilItsToastIsOverAndIsThenGone) {
  OpenToast();
  // A Ref turns false once its object is destroyed, which the last check relies on.
  const Ref<WaitingLockScreen> lock = Scenes::FindFirst<WaitingLockScreen>(true);
  lock->Show();
  RunFor(3);
  lock->HideFail();
  RunFor(1);
  EXPECT_TRUE(lock->FailView->IsVisible() && !lock->SuccessView->IsVisible());
  EXPECT_EQ(lock->Get<CanvasGroup>()->Alpha, 1);
  RunFor(2);
  EXPECT_FALSE(lock);
}

}  // namespace
