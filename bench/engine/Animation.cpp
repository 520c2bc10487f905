#include "bench/Bench.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

using namespace engine;

// How many times faster than real time 30 soldiers are animated, states and poses, every one of them in the middle of
// something else. The bones' places in the world are asked for too, as skins and hitboxes do.
double SoldiersAnimated() {
  constexpr int Soldiers = 30, Frames = 500;
  auto model = ModelFile::Load("soldier");
  auto* controller = Assets::Load<AnimatorController>("animators/soldier");
  if (!model || !controller) return 0;
  Scenes::Open("{}");
  std::vector<Animator*> animators;
  std::vector<Object*> bones;
  for (int i = 0; i < Soldiers; ++i) {
    Object* body = Object::Create("Soldier");
    std::vector<Object*> nodes;
    for (const ModelFile::Node& node : model->Nodes) {
      nodes.push_back(Object::Create(node.Name, node.Parent < 0 ? body : nodes[size_t(node.Parent)]));
      nodes.back()->SetLocal(node.Local);
    }
    bones.insert(bones.end(), nodes.begin(), nodes.end());
    animators.push_back(body->Add<Animator>());
    animators.back()->Controller = controller;
    animators.back()->SetBool("IsEquiped", true);
  }
  double best = 1e9;
  for (int run = 0; run < 5; ++run) {
    double seconds = 0;
    for (int frame = 0; frame < Frames; ++frame) {
      for (int i = 0; i < Soldiers; ++i) {
        Animator& soldier = *animators[size_t(i)];
        int moment = (frame + i * 17) % 200;
        soldier.SetBool("IsMove", moment < 80);
        soldier.SetBool("CoverMode", moment >= 80);
        soldier.SetInt("CoverPose", moment < 80 ? -1 : 2 + i % 4);
        soldier.SetBool("LookOut", moment > 110 && moment < 180);
        if (moment == 100) soldier.CrossFade("Reload", 0.15f, 1);
        if (moment > 120 && moment % 6 == 0) soldier.CrossFade("Recoil Rifle", 0.05f, 2);
      }
      seconds += TimeOf([&] {
        for (Animator* animator : animators) animator->Update(0.02f);
        for (const Object* bone : bones) bone->World();
      });
    }
    best = std::min(best, seconds);
  }
  return Frames * 0.02 / best;
}
