#include "bench/Bench.h"
#include "devtools/YardSoldier.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Frame.h"

using namespace engine;

namespace {

// What a shot does: a ray from the muzzle once the arms are where they belong.
class Trigger : public Component {
 public:
  Ref<Object> Muzzle;
  int Hits = 0;
  float Walked = 0;

  static void Describe(Type<Trigger>& type) { type.LateOrder(Order::AfterIk); }

 protected:
  void OnStart() override { _last = Self()->Position(); }
  void OnLateFrame() override {
    RayHit hit;
    Hits += Physics::Raycast(Muzzle->Position(), Muzzle->Forward(), hit, 100);
    Walked += Distance(std::exchange(_last, Self()->Position()), Self()->Position());
  }

 private:
  Vec3 _last;
};

void OpenYard() {
  Scenes::Load("Yard");
  Frame::Run(2);
}

}  // namespace

// How many times faster than real time 30 soldiers walk about the yard, aim and fire a ray each frame.
double SoldiersFighting() {
  constexpr int Soldiers = 30, Frames = 250;
  Types::Add<Trigger>();
  OpenYard();
  auto* original = Assets::Load<Object>("soldier");
  Object* places = Scenes::FindObject("/Places");
  if (!original || !places) return 0;
  for (int i = 0; i < Soldiers; ++i) {
    Object* place = places->Child(i % int(places->Children().size()));
    auto* soldier = Object::Instantiate(original, place->Position(), place->Rotation())->Get<YardSoldier>();
    soldier->Patrols = true;
    for (size_t next = 0; next < places->Children().size(); ++next)
      soldier->Places.push_back(places->Child(int((next * 5 + size_t(i)) % places->Children().size())));
    soldier->AimAt(Scenes::FindObject("/Dummy"));
    soldier->Self()->Add<Trigger>()->Muzzle = soldier->Self()->FindDeep("weaponR");
  }
  Frame::Run(100);
  double best = 1e9;
  for (int run = 0; run < 6; ++run) best = std::min(best, TimeOf([] { Frame::Run(Frames); }));
  for (const Trigger* each : Scenes::FindAll<Trigger>())
    if (!each->Hits || each->Walked < 5) return 0;  // that was no fight
  return Frames * 0.02 / best;
}

// Calls of operator new in a frame of the yard, with its soldiers on patrol.
double AllocationsAFrame() {
  constexpr int Frames = 500;
  OpenYard();
  Frame::Run(1000);  // every state was played, every list has grown
  long before = Allocations();
  Frame::Run(Frames);
  return double(Allocations() - before) / Frames;
}
