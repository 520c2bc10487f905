/*
 * Disturbs running matches with actions drawn by lot, both between steps and from within the
 * events of deaths and moves, and checks that the roster fills up again. An action may raise an
 * event whose listener calls MakeTrouble once more, so `_depth` limits the nesting to three. The
 * seeds are fixed, so each round draws from a known start.
 */
#include "core/events/GameEvents.h"
#include "tests/teammatch/Match.h"

// A level and its listeners may do anything to a match at any moment. No error may come of it, and whoever may come
// back does.
struct MatchTrouble : MatchTest {
  static constexpr size_t Men = 8;

  Ref<PVPPlayerController> Anybody() const {
    std::vector<Ref<PVPPlayerController>> all;
    // A destroyed bot leaves an empty Ref until his successor comes.
    for (const auto& each : *Manager->Fighters())
      if (each) all.push_back(each);
    return all.empty() ? nullptr : all[size_t(Random::Range(0, int(all.size())))];
  }

  void MakeTrouble(bool inListener = true) {
    // The upper bound is never drawn, so one call in three goes on.
    if (_depth > 2 || Random::Range(0, 3)) return;
    Ref<PVPPlayerController> who = Anybody(), other = Anybody();
    if (!who) return;
    ++_depth;
    const std::function<void()> troubles[] = {
        [=] { Kill(who); }, [=] { Kill(who); }, [=] { who->MoveForwardToTarget(); }, [=] { who->FindCover(); },
        [=] { who->MoveToRandomCombatPosition(); }, [=] { who->FindBotAttackPosition(other.Get(), nullptr); },
        [=] { who->SelectAttackTarget(other.Get()); }, [=] { who->AssignCombatTarget(other.Get()); },
        [=] {
          Kill(who);
          if (who->IsBot()) Object::Destroy(who->Self());
        },
        [=, this] { Manager->CollectScenePoints(); },
        [=, this] {
          // For a listener this comes to 1 in 3 x 11 x 30 = 990 calls, so that a match is seldom
          // over early.
          if (Random::Range(0, 30) == 0) Manager->WinLevel();
        },
        // These no listener does.
        [=] {
          Kill(who);
          if (who->IsBot()) Object::DestroyNow(who->Self());
        },
        [=] { who->SetEnabled(false), who->SetEnabled(true); },
        [=] {
          if (who->IsBot()) who->Self()->SetActive(false), who->Self()->SetActive(true);
        },
        [=, this] { Manager->SetEnabled(false), Manager->SetEnabled(true); },
        [=, this] { Manager->Self()->SetActive(false), Manager->Self()->SetActive(true); }};
    // Listeners draw from the first 11 entries, 0 to 10; the rest are left to calls between steps.
    // A new action's place in the array therefore decides who may cause it.
    troubles[Random::Range(0, inListener ? 11 : int(std::size(troubles)))]();
    --_depth;
  }

 private:
  int _depth = 0;
};

TEST_F(MatchTrouble, NothingThatHappensBreaksIt) {
  size_t deaths = 0;
  for (uint32_t seed = 1; seed <= 4; ++seed) {
    Random::Seed(seed);
    OpenAlone(R"("SpawnMissingBots": true, "Targets": ["/Middle"], "EnableBotRespawn": true, "RespawnDelay": 0.5)");
    RunFor(0.2f);
    Manager->Deaths->KillLogged.Add(nullptr, [&](auto) { MakeTrouble(); });
    int dead = GameEvents::ActorDead.Add(nullptr, [&](DamageData) { MakeTrouble(); });
    for (int step = 0; step < 200; ++step) {
      RunFor(0.05f * float(Random::Range(0, 4)));
      for (const auto& each : *Manager->Fighters())  // some have come since
        if (each && each->NavigationPositionChanged.Empty())
          each->NavigationPositionChanged.Add(nullptr, [&](PVPPlayerController*) { MakeTrouble(); });
      MakeTrouble(false);
    }
    // This event belongs to the whole game, not to the match, so its listener would stay on into
    // the next seed.
    GameEvents::ActorDead.Remove(dead);
    deaths += Manager->Deaths->KillLog().size();
    // After a win nobody returns, and waiting for all eight would be in vain.
    if (Manager->State() == States::Run) Wait([&] { return Manager->Fighters()->size() == Men; });
  }
  EXPECT_GT(deaths, 20u);
}
