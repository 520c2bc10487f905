/*
 * Builds what the animation tests play with. Model describes bones and clips as data, and MakeBody
 * turns the nodes into a tree of objects. MakeController reads a controller from JSON and builds
 * it, with or without a model; Make puts it on a new body.
 */
#include "tests/engine/animation/Puppet.h"

ModelFile Puppet::Model() {
  ModelFile model;
  auto bone = [&](const char* name, int parent, Vec3 at) {
    model.Nodes.push_back({name, parent, {at, {}, Vec3::One}, {}});
  };
  // A parent is given by its index, and MakeBody needs it to come before its children. A bone
  // inserted in the middle shifts the numbers after it.
  bone("root", -1, {});
  bone("hips", 0, {0, 1, 0});
  bone("chest", 1, {0, 0.5f, 0});
  bone("head", 2, {0, 0.3f, 0});
  bone("armR", 2, {0.2f, 0.2f, 0});
  bone("forearmR", 4, {0, -0.3f, -0.03f});
  bone("handR", 5, {0, -0.3f, 0.03f});
  bone("thighR", 1, {0.1f, 0, 0});
  bone("shinR", 7, {0, -0.45f, 0.05f});
  bone("footR", 8, {0, -0.45f, -0.05f});

  // Rotations fill the second list of times and of values, the positions in move the first. Lists
  // are matched by place, so the empty ones before them must stay.
  auto turn = [&](const char* clip, float seconds, const char* node, Quat from, Quat to) {
    model.Clips.push_back({clip, seconds, {{model.FindNode(node), {}, {0, seconds}, {}, {}, {}, {from, to}}}});
  };
  auto move = [&](const char* clip, float seconds, const char* node, Vec3 from, Vec3 to) {
    model.Clips.push_back({clip, seconds, {{model.FindNode(node), {0, seconds}, {}, {}, {from, to}, {}, {}}}});
  };
  turn("Bow", 1, "chest", {}, Quat::Euler(90, 0, 0));
  turn("Turned", 1, "chest", Quat::Euler(0, 40, 0), Quat::Euler(0, 40, 0));
  turn("Wave", 0.5f, "armR", {}, Quat::Euler(-90, 0, 0));
  move("Sink", 2, "hips", {0, 1, 0}, {0, 0.6f, 0});
  move("Step", 1, "root", {}, {0, 0, 2});

  ModelFile::Mesh skin;
  // Starts at 1, which leaves the root out of the skin's bones.
  for (int node = 1; node < int(model.Nodes.size()); ++node) skin.Bones.push_back({node, {}});
  model.Meshes.push_back(skin);
  return model;
}

Object* Puppet::MakeBody() {
  Object* body = Object::Create("Body");
  ModelFile model = Model();
  std::vector<Object*> bones;
  for (const ModelFile::Node& node : model.Nodes) {
    bones.push_back(Object::Create(node.Name, node.Parent < 0 ? body : bones[size_t(node.Parent)]));
    bones.back()->SetLocal(node.Local);
  }
  return body;
}

AnimatorController* Puppet::MakeController(std::string_view parts, const ModelFile* model,
                                           std::vector<std::string>* found) {
  static int count = 0;
  std::vector<std::string> faults;
  Problems::CollectInto(&faults);
  Problems problems("test.json");
  const TypeInfo& type = Types::Of<AnimatorController>();
  auto* controller = static_cast<AnimatorController*>(type.Make());
  // The count gives each controller of the run a key of its own.
  controller->Key = "test" + std::to_string(++count);
  ReadRecord(type, controller, ReadJson("{" + std::string(parts) + "}"), {.Content = true, .Found = &problems});
  controller->Build(model, problems);
  // The faults are collected into a local vector, so collecting must stop before the function
  // returns.
  Problems::CollectInto(nullptr);
  if (found) *found = faults;
  else
    for (const std::string& fault : faults) ADD_FAILURE() << fault;
  return controller;
}

Animator* Puppet::Make(AnimatorController* controller) {
  Animator* animator = MakeBody()->Add<Animator>();
  animator->Controller = controller;
  return animator;
}
