#include <cstdio>

#include "app/Profile.h"
#include "bench/Bench.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/scene/Frame.h"

using namespace engine;

namespace {

// Two lines of fifteen bots, 18 m apart, who fire at each other from behind sandbags and walls. Nobody dies, so that
// the fight never thins out, and each second one of them runs to his other cover.
class Fight {
 public:
  static constexpr int Soldiers = 30;

  Fight() {
    std::string props, places;
    for (int i = 0; i < Soldiers; ++i) {
      bool far = i % 2;
      float x = float(i / 2 - 7) * 3.4f, back = far ? 1 : -1;
      for (bool wall : {false, true}) {
        float z = back * (wall ? 13 : 9);
        props += format(R"(, {{ "template": "props/{}", "at": [{}, 0, {}] }})", wall ? "wall-cover" : "sandbags",
                        x + (wall ? 1.7f - back * 0.6f : 0), z - back * 0.8f);
        places += format(R"(, {{ "name": "Cover{}{}", "at": [{}, 0, {}], "turn": [0, {}, 0],
            "components": [ {{ "type": "WayPoint" }}, {{ "type": "Shelter", "Type": "{}" }} ] }})",
                         i, wall ? "B" : "A", x + (wall ? 1.7f : 0), z, far * 180, wall ? "Stay" : "Sit");
      }
      places +=
          format(R"(, {{ "template": "bot", "at": [{}, 0, {}], "set": {{ ":SimpleBot": {{ "TargetPoint": "/Cover{}A",
          "SetupFaction": "factions/{}", "Health": 1000000, "TeaseCount": 1000 }} }} }})",
                 x, back * 11, i, far ? "raiders" : "guard");
    }
    Scenes::Open(format(
        R"({{ "objects": [ {{ "template": "fx/level-services" }}, {{ "at": [0, 8, -25], "components": [ {{ "type": "Camera" }} ] }},
      {{ "components": [ {{ "type": "NavSurface" }} ], "objects": [ {{ "template": "props/ground" }} {} ] }} {} ] }})",
        props, places));
    _bots = Scenes::FindAll<SimpleBot>();
    for (SimpleBot* bot : _bots) {
      for (const char* cover : {"A", "B"})
        _covers.push_back(Scenes::FindObject(format("/Cover{}{}", _covers.size() / 2, cover))->Get<WayPoint>());
      bot->Controlled->WeaponController->ShootEvent.Add(bot, [this] { ++Shots; });
      bot->Controlled->WeaponController->EndReloadEvent.Add(bot, [this] { ++Reloads; });
      bot->DamageEvent.Add(bot, [this](DamageData) { ++Hits; });
    }
  }

  void Step() {
    if (++_frames % 50 == 0) {
      size_t mover = size_t(_frames / 50) % _bots.size();
      Humanoid& soldier = *_bots[mover]->Controlled;
      soldier.GoTo(_covers[2 * mover + (soldier.Motion->GetCurrentTarget() == _covers[2 * mover])]);
    }
    Frame::Run();
  }
  void Run(int frames) {
    while (frames-- > 0) Step();
  }
  bool IsReal() const { return Shots > _frames / 2 && Hits > Shots / 50 && Reloads > 0; }

  int Shots = 0, Hits = 0, Reloads = 0;

 private:
  std::vector<SimpleBot*> _bots;
  std::vector<WayPoint*> _covers;  // two for each
  int _frames = 0;
};

}  // namespace

// How many times faster than real time the fight runs; prints what each step of its frame takes.
double SoldiersFighting() {
  constexpr int Frames = 250;
  Fight fight;
  fight.Run(1000);
  double best = 1e9;
  Profile ofBest;
  for (int run = 0; run < 12; ++run) {
    Profile profile;
    double time = TimeOf([&] {
      for (int i = 0; i < Frames; ++i) fight.Step(), profile.AddFrame();
    });
    if (time < best) best = time, ofBest = profile;
  }
  std::printf("%d shots, %d hits, %d reloads\n%s\n", fight.Shots, fight.Hits, fight.Reloads, ofBest.Report().c_str());
  return fight.IsReal() ? Frames * 0.02 / best : 0;
}

// Calls of operator new in all those frames of a minute of the fight in which no object or component was made.
double AllocationsAFrame() {
  auto nextId = [] { return Referable().Id(); };
  Fight fight;
  fight.Run(9000);  // every state was played, every pool is full
  long calls = 0;
  for (int i = 0; i < 3000; ++i) {
    uint32_t id = nextId();
    long before = Allocations();
    fight.Step();
    if (long made = Allocations() - before; nextId() == id + 1) calls += made;
  }
  return fight.IsReal() ? double(calls) : 1e9;
}
