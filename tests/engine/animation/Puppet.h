#pragma once

#include "engine/animation/Animator.h"
#include "engine/data/Problems.h"
#include "tests/World.h"

// What the animation tests share: a small man of ten bones, clips for him, and controllers from a few lines of JSON.
//
// He stands on the ground at his object's origin and looks along z: hips at 1 m, chest at 1.5 m; the right arm hangs,
// the right leg stands, both bent a little forward. Clips: "Bow" bends his chest forward to 90 degrees in 1 s; "Turned"
// keeps the chest 40 degrees to the right; "Wave" lifts the arm to 90 degrees in 0.5 s; "Sink" lowers the hips by 0.4 m
// in 2 s; "Step" takes the root 2 m ahead in 1 s.
struct Puppet {
  static engine::ModelFile Model();
  static engine::Object* MakeBody();

  // A controller of these parts: `"parameters": {...}, "layers": [...]`. Its faults go into `found`, or fail the test.
  static engine::AnimatorController* MakeController(std::string_view parts, const engine::ModelFile* model = nullptr,
                                                    std::vector<std::string>* found = nullptr);
  // A body that plays it.
  static engine::Animator* Make(engine::AnimatorController* controller);
};
