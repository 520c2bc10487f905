/*
 * Measures what the engine adds to three kinds of work: calling components each frame, resuming
 * routines each frame, and loading a scene. Each benchmark hands Ratio two timings, the engine's
 * way and a yardstick that does the bare work: direct virtual calls, plain coroutine resumes, or
 * only parsing the same JSON. The components do next to nothing, so the engine's own share stands
 * out. Each benchmark registers the component types itself and opens its own scene, so none relies
 * on another having run.
 */
#include "engine/scene/Scene.h"
#include "bench/Bench.h"
#include "engine/base/Text.h"
#include "engine/data/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/Frame.h"

using namespace engine;

namespace {

// What a small component does: a few numbers of its own.
class Wheel : public Component {
 public:
  float Speed = 90, Angle = 0;
  std::string Label;
  Vec3 Axis;

  static void Describe(Type<Wheel>& type) {
    type.Field("Speed", &Wheel::Speed);
    type.Field("Label", &Wheel::Label);
    type.Field("Axis", &Wheel::Axis);
  }
  void OnFrame() override { Angle += Speed * Clock::GameStep(); }
};

class Lamp : public Component {
 public:
  float Light = 0;
  Ref<Wheel> Dynamo;

  static void Describe(Type<Lamp>& type) { type.Field("Dynamo", &Lamp::Dynamo); }
  void OnFrame() override { Light = 1 - Light; }
};

// A frame of 10,000 routines that wait for the next one.
class Runner : public Component {
 public:
  int Steps = 0;
  static void Describe(Type<Runner>&) {}
  Routine Run() {
    while (true) {
      ++Steps;
      co_await NextFrame();
    }
  }
};

// The least that a coroutine needs. It has no destructor that frees the frame, so whoever holds
// one must call Handle.destroy().
struct Bare {
  struct promise_type {
    Bare get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
    // The body starts within the call itself, so RunBare has counted one step by the time it
    // returns.
    std::suspend_never initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() {}
  };
  std::coroutine_handle<promise_type> Handle;
};

// The frame keeps the reference, so the counter must outlive the coroutine.
Bare RunBare(int& steps) {
  while (true) {
    ++steps;
    co_await std::suspend_always();
  }
}

constexpr int Many = 10000;

void RegisterOnce() { Types::Add<Wheel, Lamp, Runner>(); }

// 5,000 objects as a level has them: most with a place only, every fourth with components that name others.
std::string SceneOf5000() {
  std::string text = R"({ "objects": [)";
  // 50 groups with 99 things each: 50 * 100 = 5,000 objects.
  for (int group = 0; group < 50; ++group) {
    text += format("{}\n{{ \"name\": \"Group{}\", \"objects\": [", group ? "," : "", group);
    for (int i = 0; i < 99; ++i) {
      // Thing4 of group 2 gets "at": [4.25, 0, 2.5] and "turn": [0, 12, 0].
      text += format("{}\n  {{ \"name\": \"Thing{}\", \"at\": [{}.25, 0, {}.5], \"turn\": [0, {}, 0]", i ? "," : "", i,
                     i, group, i * 3);
      // 0, 4, ... 96 makes 25 things of a group. Thing0 is among them, so the path that each Lamp
      // names leads to an object with a Wheel.
      if (i % 4 == 0)
        text +=
            format(R"(, "components": [ {{ "type": "Wheel", "Speed": {}.5, "Label": "wheel {}", "Axis": [0, 1, 0] }},
          {{ "type": "Lamp", "Dynamo": "/Group{}/Thing0" }} ])",
                   i, i, group);
      text += " }";
    }
    text += "] }";
  }
  return text + "] }";
}

}  // namespace

double FrameOfComponents() {
  RegisterOnce();
  Scenes::Open(R"({ "objects": [] })");
  std::vector<Component*> all;
  struct Opened : Component {  // the yardstick makes the same virtual calls
    using Component::OnFrame;
  };
  // The using-declaration makes OnFrame reachable from here, yet the pointer's type is still that
  // of a member of Component, so it can be called on any of them.
  constexpr auto onFrame = &Opened::OnFrame;
  for (int i = 0; i < Many; ++i) {
    Object* object = Object::Create("Thing");
    all.push_back(i % 2 ? static_cast<Component*>(object->Add<Wheel>()) : object->Add<Lamp>());
  }
  // Three frames go by untimed, to keep out what happens only at the start.
  Frame::Run(3);
  return Ratio([] { return TimeOf([] { Frame::Run(); }); },
               [&] {
                 return TimeOf([&] {
                   for (Component* component : all) (component->*onFrame)();
                 });
               });
}

double FrameOfRoutines() {
  RegisterOnce();
  Scenes::Open(R"({ "objects": [] })");
  std::vector<Bare> bare;
  for (int i = 0; i < Many; ++i) {
    auto* runner = Object::Create("Runner")->Add<Runner>();
    runner->StartRoutine(runner->Run());
    // Both coroutines count in the same Steps, so both sides touch the same memory.
    bare.push_back(RunBare(runner->Steps));
  }
  Frame::Run(3);
  double ratio = Ratio([] { return TimeOf([] { Frame::Run(); }); },
                       [&] {
                         return TimeOf([&] {
                           for (Bare& each : bare) each.Handle.resume();
                         });
                       });
  for (Bare& each : bare) each.Handle.destroy();
  return ratio;
}

double LoadingAScene() {
  RegisterOnce();
  std::string text = SceneOf5000();
  return Ratio(
      [&] {
        // Closing the last scene stays outside the timing.
        Scenes::Close();
        return TimeOf([&] { Scenes::Open(text); });
      },
      [&] { return TimeOf([&] { ReadJson(text); }); });
}
