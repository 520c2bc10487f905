/*
 * Loads a whole arena, puts the player's fighter at its covers or spawn points, and measures what
 * the camera shows and which lines of fire are open. Each check starts with EnterAlone, which
 * finds the manager and sets Me and He for the rest. A cover is reached by ApplyNavigation and
 * GoTeleport, then the game runs for a while, and Seen, Area or a ray gives the numbers to judge.
 * The limits are shares of the screen or metres, so moving covers, cameras or buttons can break
 * them.
 */
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/rig/HumanoidBody.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "engine/physics/Physics.h"
#include "engine/ui/RectTransform.h"
#include "menus/layout/Followers.h"
#include "player/cameras/GuardedCamera.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerWeaponSlotView.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "tests/teammatch/Match.h"
#include "world/post/GrayscaleFeature.h"

// The player sees the own fighter and its gun from every cover of an arena, as it came and turned to the goal, while it
// hides and while it fires.
struct ArenaView : MatchTest {
  static constexpr float AboveTheButtons = 0.13f;  // of the screen's height

  void EnterAlone(const char* arena) {
    Scenes::Load(arena);
    Wait([] { return Scenes::FindFirst<PVPmanager>() != nullptr; });
    Manager = Scenes::FindFirst<PVPmanager>();
    // Set as soon as the manager is found, before the wait for the running match, so that no bots
    // are filled in.
    Manager->SpawnMissingBots = false;
    // An arena may have no zone. Where there is one it stays off, and EndWithTheFlag raises its
    // events by hand.
    if (auto* flag = Scenes::FindFirst<PVPFlagCaptureZone>()) flag->SetEnabled(false);
    Me = Manager->ScenePlayer;
    He = Me->Controlled;
    Wait([&] { return Manager->State() == States::Run && Me->CanMove(); });
    Clock::SetStep(1.0 / 30);
  }

  void LookFromEveryCover(const char* arena) {
    EnterAlone(arena);
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints)
      for (bool turned : {false, true}) {
        PVPNavigationResult place = PVPNavigationResult::FromSettings(*point);
        if (!place.HasCover()) continue;  // the player never goes there
        // The target is set in both rounds, but this flag says whether it counts: first the
        // fighter stands as the point looks, then turned to the nearest target.
        place.HasFacingTarget = turned;
        place.FacingTargetPosition = Manager->FindNearestTarget(place.PointPose.Position)->Position();
        // ApplyNavigation has to come first, as the teleport goes to the CurrentWaypoint it leaves
        // behind. The jump spares the run there.
        Me->ApplyNavigation(place);
        He->GoTeleport(Me->CurrentWaypoint.Get());
        SCOPED_TRACE(format("{}{}", point->Self()->Path(), turned ? ", turned" : ""));
        RunFor(3);
        const Vec3 head = Seen(He->Body->Head.Get()), gun = Seen(He->WeaponController->Context.Weapon->Self());
        EXPECT_TRUE(head.x > 0 && head.x < 1 && head.y < 0.6f) << head.x << " " << head.y;
        EXPECT_TRUE(gun.x > 0 && gun.x < 1 && gun.y > AboveTheButtons) << gun.x << " " << gun.y;

        auto* controls = Scenes::FindFirst<PlayerControllsUI>();
        controls->SetShootingInput(true);
        RunFor(1);
        const Vec3 firing = Seen(He->Body->Head.Get());
        EXPECT_TRUE(firing.x > 0 && firing.x < 1 && firing.y > AboveTheButtons) << firing.x << " " << firing.y;
        controls->SetShootingInput(false);
        RunFor(0.5f);
        const Rect orders = Area(Scenes::FindFirst<PVPPlayerUI>()->Plates->Self());
        Object* low = Scenes::FindFirst<PlayerWeaponSlotView>()->ReloadNotification.Get();
        // Switched on by hand, so that the notice can be measured whatever the gun holds. Its top
        // has to stay below the lower edge of the plates, give or take 0.5.
        low->SetActive(true);
        EXPECT_LE(Area(low).Top(), orders.y + 0.5f);
      }
  }

  void LookFromEverySpawnPoint(const char* arena) {
    EnterAlone(arena);
    // With teams, only the spawn points of team 0 are tried; otherwise those in the manager's
    // common list.
    const bool teams = Manager->Mode == PVPmanager::MatchMode::TeamDeathmatch;
    for (const Ref<Object>& point : teams ? Manager->Teams[0].SpawnPoints : Manager->SpawnPoints) {
      SCOPED_TRACE(point->Path());
      // The spawn point is exchanged before PlaceParticipant puts the fighter there. Only 0.1 s
      // follows, about three frames, so the camera has to be right almost at once and not after a
      // long glide.
      SetSpawnPointOf(Me, point.Get());
      Manager->Spawns->PlaceParticipant({Me});
      RunFor(0.1f);
      const Vec3 head = Seen(He->Body->Head.Get());
      EXPECT_TRUE(head.x > 0 && head.x < 1 && head.y > AboveTheButtons && head.y < 0.6f) << head.x << " " << head.y;
      EXPECT_GT(head.z, 1.9f);  // metres: nearer, it hides what is before it
    }
  }

  // Where the player begins and comes back, nobody at the flag can hit who doesn't lean out.
  void HideFromTheFlag(const char* arena) {
    EnterAlone(arena);
    const Vec3 flag = Manager->Targets[0]->Position();
    int hidden = 0;
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) {
      PVPNavigationResult place = PVPNavigationResult::FromSettings(*point);
      const bool atBase = std::ranges::any_of(Manager->Teams[0].SpawnPoints, [&](const Ref<Object>& spawn) {
        return Distance(spawn->Position(), place.PointPose.Position) < 7;
      });
      if (!atBase || !place.HasCover()) continue;
      ++hidden;
      place.HasFacingTarget = true;
      place.FacingTargetPosition = flag;
      Me->ApplyNavigation(place);
      He->GoTeleport(Me->CurrentWaypoint.Get());
      RunFor(2);
      for (const Ref<PVPWaypointSettings>& other : Manager->NavigationPoints) {
        const Vec3 eyes = other->VisibilityOrigin->Position();
        if (Distance(other->Self()->Position(), flag) > 6) continue;
        // Each ray aims at the middle of one body part's collider. It fails only if what it meets
        // is a body part; a wall in between, or nothing at all, passes.
        for (const HumanoidBodyPart* part : He->Self()->GetAllInChildren<HumanoidBodyPart>()) {
          engine::RayHit hit;
          const Vec3 way = part->Get<engine::Collider>()->Bounds().Center - eyes;
          EXPECT_FALSE(engine::Physics::Raycast(eyes, way, hit) && hit.Self()->Get<HumanoidBodyPart>())
              << point->Self()->Path() << " from " << other->Self()->Path() << ": " << part->Self()->Name;
        }
      }
    }
    // Without this, an arena whose covers were all skipped would pass. 4 is for the base of team
    // 0; SeeTheFlag takes the bases of all teams and asks for 8.
    EXPECT_GE(hidden, 4);
  }

  void EndWithTheFlag(const char* arena, bool hasFallen) {
    EnterAlone(arena);
    auto* zone = Scenes::FindFirst<PVPFlagCaptureZone>(true);
    RunFor(1);
    // If the player has fallen, the enemies' event is raised, else that of the player's team. The
    // match has to be over as soon as Raise returns, with no frame in between.
    if (hasFallen) Manager->Player->HealthController->OnDamage(Blow(9999));
    (hasFallen ? zone->CapturedByEnemyTeam : zone->CapturedByPlayerTeam).Raise();
    EXPECT_EQ(Manager->State(), LevelManager::States::End);
    for (const double shown = Clock::Real() + 1; Clock::Real() < shown;) Frame::Run();  // then come the results
    EXPECT_FALSE(GrayscaleFeature::IsEnabled) << "its colour says who has won";
    // z above 0 means in front of the camera, which x and y alone can't tell. The flag also has to
    // be in the upper half, but not at the very top.
    const Vec3 cloth = Seen(zone->Flag.Get());
    EXPECT_TRUE(cloth.z > 0 && cloth.x > 0 && cloth.x < 1 && cloth.y > 0.5f && cloth.y < 0.9f)
        << cloth.x << " " << cloth.y;
  }

  // Where the player begins and comes back, what is to be conquered shows, hidden as well as leaning out, and can
  // hit whoever fires from beside it.
  void SeeTheFlag(const char* arena) {
    EnterAlone(arena);
    const Object* cloth = Scenes::FindFirst<PVPFlagCaptureZone>(true)->Flag.Get();
    int seen = 0;
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints) {
      const PVPNavigationResult place = PVPNavigationResult::FromSettings(*point);
      const bool atBase = std::ranges::any_of(Manager->Teams, [&](const PVPmanager::TeamDefinition& team) {
        return std::ranges::any_of(team.SpawnPoints, [&](const Ref<Object>& spawn) {
          return Distance(spawn->Position(), place.PointPose.Position) < 7;
        });
      });
      if (!atBase || !place.HasCover()) continue;
      ++seen;
      Me->ApplyNavigation(place);
      He->GoTeleport(Me->CurrentWaypoint.Get());
      for (bool leansOut : {false, true}) {
        SCOPED_TRACE(format("{}{}", point->Self()->Path(), leansOut ? ", leaning out" : ""));
        Scenes::FindFirst<PlayerControllsUI>()->SetShootingInput(leansOut);
        RunFor(2);
        const Vec3 there = Seen(cloth), eye = Camera::Main()->Self()->Position(), way = cloth->Position() - eye;
        EXPECT_TRUE(there.x > 0.05f && there.x < 0.95f) << there.x;
        // The ray ends half a metre before the flag, so that the cloth isn't taken for something
        // that hides it. The message reads hit, which is fine because gtest evaluates it only on
        // failure, when something was hit.
        engine::RayHit hit;
        EXPECT_FALSE(engine::Physics::Raycast(eye, way, hit, way.Length() - 0.5f)) << hit.Self()->Path();
      }
      Scenes::FindFirst<PlayerControllsUI>()->SetShootingInput(false);
      RunFor(0.5f);
      // The counterpart of HideFromTheFlag: there the hidden body mustn't be hit from around the
      // flag, here the point's VisibilityOrigin needs an open line to those same places.
      const Vec3 eyes = point->VisibilityOrigin->Position();
      for (const Ref<PVPWaypointSettings>& other : Manager->NavigationPoints) {
        if (Distance(other->Self()->Position(), Manager->Targets[0]->Position()) > 6) continue;
        engine::RayHit hit;
        const Vec3 way = other->VisibilityOrigin->Position() - eyes;
        EXPECT_FALSE(engine::Physics::Raycast(eyes, way, hit, way.Length()))
            << point->Self()->Path() << " to " << other->Self()->Path() << ": " << hit.Self()->Path();
      }
    }
    EXPECT_GE(seen, 8);
  }

  // Whichever cover MOVE leads to, nothing on the way there fills the picture.
  void SeeTheWay(const char* arena) {
    EnterAlone(arena);
    int runs = 0;
    for (const Ref<PVPWaypointSettings>& start : Manager->NavigationPoints)
      for (const Ref<PVPWaypointSettings>& end : Manager->NavigationPoints) {
        const PVPNavigationResult from = PVPNavigationResult::FromSettings(*start);
        PVPNavigationResult to = PVPNavigationResult::FromSettings(*end);
        const Vec3 flag = Manager->Targets[0]->Position();
        const float way = Distance(from.PointPose.Position, to.PointPose.Position);
        const float gain = Distance(from.PointPose.Position, flag) - Distance(to.PointPose.Position, flag);
        // A run counts if it is 2 to 12 m long and at least 60 percent of it is gained towards the
        // flag: 10 m have to bring him 6 m nearer. The lower limit also drops a cover paired with
        // itself.
        if (!from.HasCover() || !to.HasCover() || way < 2 || way > 12 || gain < 0.6f * way) continue;
        // Only the start is reached by teleport. The way to the end is really run, and the worst
        // picture counts, taken every 0.1 s for at most 6 s.
        Me->ApplyNavigation(from);
        He->GoTeleport(Me->CurrentWaypoint.Get());
        RunFor(1);
        to.HasFacingTarget = true;
        to.FacingTargetPosition = flag;
        Me->ApplyNavigation(to);
        float hidden = 0;
        for (int i = 0; i < 60 && !Me->IsStationaryInCover(); ++i) {
          RunFor(0.1f);
          hidden = std::max(hidden, HiddenByWhatIsNear());
        }
        EXPECT_LT(hidden, 0.35f) << start->Self()->Path() << " to " << end->Self()->Path();
        ++runs;
      }
    EXPECT_GE(runs, 50);
  }

  // The share of the picture, without its foot, that something nearer than the own fighter hides.
  float HiddenByWhatIsNear() const {
    constexpr int Columns = 12, Rows = 14;
    const Camera& camera = *Camera::Main();
    // The rays end at the distance of the fighter's head, so what stands farther off doesn't
    // count.
    const float near = Distance(He->Body->Head->Position(), camera.Self()->Position());
    int hidden = 0;
    // 168 rays through the middles of a 12 by 14 grid, whose lowest row is at 0.25 + 0.75 * 0.5 /
    // 14, about 0.28 of the height. The limit of 0.35 in SeeTheWay lets at most 58 of them be
    // hidden.
    for (int i = 0; i < Columns * Rows; ++i) {
      const float x = (float(i % Columns) + 0.5f) / Columns, y = 0.25f + 0.75f * (float(i / Columns) + 0.5f) / Rows;
      const auto [eye, way] = camera.ScreenToRay({x * float(Screen::Width()), y * float(Screen::Height())});
      engine::RayHit hit;
      hidden += engine::Physics::Raycast(eye, way, hit, near) && !hit.Self()->IsBelow(He->Self());
    }
    return float(hidden) / (Columns * Rows);
  }

  static Rect Area(const Object* element) { return element->Get<RectTransform>()->ScreenRect(); }

  // Where in the picture, from 0 to 1, from its lower left.
  static Vec3 Seen(const Object* thing) {
    const Vec3 pixel = Camera::Main()->WorldToScreen(thing->Position());
    // z isn't divided: it stays the depth before the camera, which the callers compare with 0 or
    // with metres.
    return {pixel.x / float(Screen::Width()), pixel.y / float(Screen::Height()), pixel.z};
  }
};

TEST_F(ArenaView, ShowsHimInTheYard) { LookFromEveryCover("PVP_Scene"); }
TEST_F(ArenaView, ShowsHimInTheHarbour) { LookFromEveryCover("PVP_Harbour"); }
TEST_F(ArenaView, ShowsHimOnTheMarket) { LookFromEveryCover("PVP_Deathmatch"); }

TEST_F(ArenaView, ShowsWhoBeginsInTheYard) { LookFromEverySpawnPoint("PVP_Scene"); }
TEST_F(ArenaView, ShowsWhoBeginsInTheHarbour) { LookFromEverySpawnPoint("PVP_Harbour"); }
TEST_F(ArenaView, ShowsWhoBeginsOnTheMarket) { LookFromEverySpawnPoint("PVP_Deathmatch"); }

TEST_F(ArenaView, HidesHimAtHisBaseInTheYard) { HideFromTheFlag("PVP_Scene"); }
TEST_F(ArenaView, HidesHimAtHisBaseInTheHarbour) { HideFromTheFlag("PVP_Harbour"); }

TEST_F(ArenaView, ShowsTheFlagFromTheYardsBases) { SeeTheFlag("PVP_Scene"); }
TEST_F(ArenaView, ShowsTheFlagFromTheHarboursBases) { SeeTheFlag("PVP_Harbour"); }

TEST_F(ArenaView, ShowsTheWayThroughTheYard) { SeeTheWay("PVP_Scene"); }
TEST_F(ArenaView, ShowsTheWayThroughTheHarbour) { SeeTheWay("PVP_Harbour"); }

TEST_F(ArenaView, EndsInTheYardWithALookAtTheFlag) { EndWithTheFlag("PVP_Scene", false); }
TEST_F(ArenaView, EndsInTheHarbourWithALookAtTheFlagThoughHeHasFallen) { EndWithTheFlag("PVP_Harbour", true); }
