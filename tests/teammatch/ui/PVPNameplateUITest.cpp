#include "characters/feedback/HumanoidOverheadViews.h"
#include "characters/rig/HumanoidBody.h"
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, NamesFloatOverTheOthers) {
  Open();
  Foe->Self()->Name = "<b>Foe</b>";
  RunFor(0.1f);
  auto plate = [](Ref<PVPPlayerController> fighter) {
    Object* name = fighter->Self()->FindDeep("Name");
    if (!name) throw std::runtime_error("no plate over " + fighter->Self()->Name);
    return name->Get<Text>();
  };
  EXPECT_EQ(plate(Foe)->Value, "<b>Foe</b>");
  EXPECT_FALSE(plate(Foe)->Rich);
  EXPECT_TRUE(plate(Foe)->Self()->Active());
  EXPECT_GT(plate(Foe)->Self()->Position().y, 1.8f);

  const float x = Camera::Main()->Self()->Position().x;
  Friend->Controlled->Self()->SetPosition({x + 1.35f, 0, -8});
  Foe->Controlled->Self()->SetPosition({x, 0, 4});
  Rival->Controlled->Self()->SetPosition({x, 0, 7});  // right behind him
  RunFor(0.2f);
  EXPECT_EQ(plate(Foe)->Color.a, 1);
  EXPECT_EQ(plate(Rival)->Color.a, 0);
  Kill(Foe);
  RunFor(0.2f);
  EXPECT_FALSE(plate(Foe)->Self()->Active());
  EXPECT_EQ(plate(Rival)->Color.a, 1);
  EXPECT_TRUE(plate(Friend)->Self()->Active());

  // All signs over a friend give way to an enemy behind the lowest of them.
  const Object* eye = Camera::Main()->Self();
  const Object* signs = Friend->Controlled->Self()->GetInChildren<HumanoidBodyCanvas>(true)->Self();
  const Vec3 toBar = signs->Position() - eye->Position();
  const Vec3 height = Rival->Controlled->Body->Head->Position() - Rival->Controlled->Self()->Position();
  EXPECT_EQ(signs->LocalScale(), Vec3::One);
  for (int i = 0; i < 15; ++i) {
    Rival->Controlled->Self()->SetPosition(eye->Position() + toBar * 2 - height);
    Frame::Run();
  }
  EXPECT_EQ(signs->LocalScale(), Vec3::Zero);
  Rival->Controlled->Self()->SetPosition({x, 0, 7});
  RunFor(0.5f);
  EXPECT_EQ(signs->LocalScale(), Vec3::One);

  Friend->Controlled->Self()->SetPosition((eye->Position() + eye->Forward() * 2).Flat());
  RunFor(0.5f);
  EXPECT_EQ(plate(Friend)->Self()->WorldScale(), Vec3::Zero);  // else it would cover the picture
  EXPECT_NE(plate(Rival)->Self()->WorldScale(), Vec3::Zero);

  Manager->WinLevel();
  RunFor(0.1f);
  EXPECT_FALSE(plate(Rival)->Self()->Active());  // else they would shine through the result
}

TEST_F(MatchHud, NamesStayInThePictureWithTheirOwners) {
  Open();
  const Camera& camera = *Camera::Main();
  const float width = float(Screen::Width());
  Text* name = Foe->Self()->FindDeep("Name")->Get<Text>();
  auto stand = [&](float x) {  // in widths of the picture, from its left side
    const ViewRay ray = camera.ScreenToRay({x * width, float(Screen::Height()) / 2});
    Foe->Controlled->Self()->SetPosition((ray.Origin + ray.Direction * 12).Flat());
    RunFor(0.5f);
  };
  for (float x : {0.03f, 0.5f, 0.97f}) {
    stand(x);
    const float half = name->PreferredWidth() / 2;
    EXPECT_EQ(name->Color.a, 1) << x;
    for (float end : {-half, half}) {
      const float there = camera.WorldToScreen(name->Self()->ToWorld({end, 0, 0})).x;
      EXPECT_TRUE(there > 0 && there < width) << x << ": " << there;
    }
  }
  stand(1.1f);
  EXPECT_EQ(name->Color.a, 0);
}
