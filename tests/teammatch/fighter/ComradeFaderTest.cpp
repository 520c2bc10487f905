/*
 * Reads the fade weight that a fighter's body renderer carries while he is moved about between the
 * camera and the player. The player takes cover and the shooting stops first; then `stand` places
 * a fighter and reads his weight half a second later.
 */
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/rig/HumanoidBody.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "tests/teammatch/Match.h"

// Whoever stands between the camera and the player can be seen through, unless it is an enemy.
struct ComradeFading : MatchTest {
  static float Gone(Ref<PVPPlayerController> fighter) {
    return fighter->Controlled->Body->BaseRenderer->Block().GetFloat("_ClipingWeight");
  }
};

TEST_F(ComradeFading, ShowsThePlayerBehindHisFriend) {
  Open();
  Put(Me, "S1");
  HoldFire();
  RunFor(2);
  const Object& camera = *Camera::Main()->Self();
  const Vec3 eye = camera.Position(), me = He->Self()->Position();
  auto stand = [&](Ref<PVPPlayerController> fighter, float share, float aside) {
    // A share of 0 is the eye and 1 is the player, so 0.6 lies between them and 1.5 asks for a
    // place beyond him.
    const Vec3 place = engine::Lerp(eye, me, share) + camera.Rotation() * Vec3{aside, 0, 0};
    fighter->Controlled->Self()->SetPosition({place.x, 0, place.z});
    RunFor(0.5f);
    return Gone(fighter);
  };
  EXPECT_EQ(stand(Foe, 0.6f, 0), 0);
  EXPECT_EQ(stand(Friend, 0.6f, 0), 1);
  const engine::Renderer* gun =
      Friend->Controlled->WeaponController->Context.Weapon->Self()->GetInChildren<engine::Renderer>();
  EXPECT_EQ(gun->Block().GetFloat("_ClipingWeight"), 1);
  EXPECT_EQ(stand(Friend, 0.6f, 2), 0);
  // A helmet may be nearer than the rest.
  Object& body = *Friend->Controlled->Self();
  const Object *head = Friend->Controlled->Body->Head.Get(), *chest = Friend->Controlled->Body->SpineMid.Get();
  // The body shifts by what the head lacks to its place. That is sqrt(0.81 + 1.21 + 0.81), about
  // 1.68, from the eye, so the head is nearer than the chest.
  body.SetPosition(body.Position() + eye + camera.Rotation() * Vec3{0.9f, -1.1f, 0.9f} - head->Position());
  Frame::Run();
  EXPECT_GT(Distance(eye, chest->Position()), 1.8f);
  RunFor(0.3f);
  EXPECT_EQ(Gone(Friend), 1);
  EXPECT_EQ(stand(Friend, 0.1f, 0.8f), 1);  // fills the picture's side
  EXPECT_EQ(stand(Friend, 1.5f, 0), 0);     // before the player
  EXPECT_TRUE(gun->Block().Empty());
}
