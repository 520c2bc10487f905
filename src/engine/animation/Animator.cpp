/*
 * Plays an animator controller on the objects below this one. UpdateAll walks the enabled
 * animators once for each call: each tells its listeners what has happened, advances its state
 * machine, tells them again, moves the object by root motion and writes the mixed pose to the
 * bones, after which limbs may be bent to goals. What belongs to the controller in play, such as
 * parameters, bones and behaviours, lives in one Running, which Ready builds when first needed and
 * again when Controller has changed. Listeners may switch the animator off or change its
 * controller, so the steps check again after calling them.
 */
#include "engine/animation/Animator.h"

#include <algorithm>
#include <unordered_set>

#include "engine/animation/LimbBend.h"

namespace engine {

namespace {

std::vector<Animator*>& Playing() {
  static std::vector<Animator*> all;
  return all;
}

// The way a damped value goes in a step: 99 % of it in `seconds`.
float DampedPart(float seconds, float step) { return seconds <= 0 ? 1 : 1 - std::exp(-4.6f * step / seconds); }

}  // namespace

void Animator::Describe(Type<Animator>& type) {
  type.Field("Controller", &Animator::Controller);
  type.Field("Speed", &Animator::Speed);
  type.Field("RootMotion", &Animator::RootMotion);
  type.Operation("SetBool", &Animator::SetBool);
  type.Operation("SetInt", &Animator::SetInt);
  type.Operation("SetFloat", static_cast<void (Animator::*)(std::string_view, float)>(&Animator::SetFloat));
  type.Operation("SetTrigger", &Animator::SetTrigger);
  type.Operation("ResetTrigger", &Animator::ResetTrigger);
  type.Operation("SetLayerWeight", &Animator::SetLayerWeight);
  type.Operation("Play", &Animator::PlayByName);
  type.Operation("CrossFade", &Animator::FadeByName);
  type.Operation("Rewind", &Animator::Rewind);
}

void Animator::OnEnable() { Playing().push_back(this); }

void Animator::OnDisable() {
  // A list that is being walked keeps its places.
  std::replace(Playing().begin(), Playing().end(), this, static_cast<Animator*>(nullptr));
}

// Goes by index and asks for the size each time, because an update may enable other animators,
// which lengthens the list and may move its storage; those added are still updated in this walk.
// Places emptied by OnDisable are removed only at the end.
void Animator::UpdateAll() {
  auto& all = Playing();
  float step = Clock::GameStep();
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i]) all[i]->Update(step);
  std::erase(all, nullptr);
}

// --- parameters ------------------------------------------------------------------------------------------------------

Animator::Running& Animator::Ready() const {
  // Compares the controller on each call, so assigning Controller is enough to change it; the next
  // call that needs the state rebuilds it. Parameters set for the old controller go with the old
  // Running, and a reference got from here must not be kept across such a change.
  if (_running && _running->Of == Controller) return *_running;
  // An empty controller stands in for none, so that callers get a machine in either case.
  static const AnimatorController none;
  const AnimatorController& controller = Controller ? *Controller : none;
  if (_running)  // the bones are found as they stood before the old one moved them
    for (size_t i = 0; i < _running->Bones.size(); ++i)
      if (Object* bone = _running->Bones[i].Get()) bone->SetLocal(_running->Rest[i]);
  _running = std::make_shared<Running>();
  _running->Of = Controller;
  _running->Machine.Start(controller);
  // Each animator makes behaviours of its own, with fields read from the controller's records.
  // They keep the controller's order, because a state finds its own by FirstBehaviour and a count.
  for (const AnimatorController::Behaviour& each : controller.Behaviours) {
    auto* behaviour = static_cast<StateBehaviour*>(each.Type->As(each.Type->Make(), IdOf<StateBehaviour>()));
    _running->Behaviours.emplace_back(behaviour);
    ReadRecord(*each.Type, each.Type->As(behaviour, each.Type->Id), each.Fields, {.Content = true, .Base = Self()});
  }
  return *_running;
}

void Animator::Complain(std::string_view what, std::string_view name,
                        const std::vector<std::string_view>& known) const {
  static std::unordered_set<std::string> said;
  std::string key = Controller ? Controller->Key : "";
  // Each complaint is made once for a controller, kind and name, however many animators share it,
  // or a wrong name set in every frame would flood the log.
  if (!said.insert(format("{} {} {}", key, what, name)).second) return;
  Log::Warning(Controller
                   ? format("The animator controller \"{}\" has no {} \"{}\"{}", key, what, name, Suggest(name, known))
                   : format("An animator without a Controller has no {} \"{}\"", what, name),
               this);
}

// All reading and writing of parameters by name comes through here. Null means that there is no
// such parameter, which has then been complained of; setters do nothing and getters give 0.
float* Animator::Parameter(std::string_view name) const {
  Running& running = Ready();
  int number = running.Of ? running.Of->FindParameter(HashOf(name)) : -1;
  if (number >= 0) return &running.Machine.Parameters[size_t(number)];
  std::vector<std::string_view> known;
  if (running.Of)
    for (const auto& parameter : running.Of->Parameters) known.push_back(parameter.Name);
  Complain("parameter", name, known);
  return nullptr;
}

void Animator::SetBool(std::string_view name, bool value) { SetFloat(name, value); }
// Every kind of parameter is stored as a float, so whole numbers beyond 16777216 may be rounded.
void Animator::SetInt(std::string_view name, int value) { SetFloat(name, float(value)); }
void Animator::SetFloat(std::string_view name, float value) {
  if (float* parameter = Parameter(name)) *parameter = value;
}
void Animator::SetFloat(std::string_view name, float value, float seconds, float step) {
  // Meant to be called again each frame: from 0 towards 1, with 0.2 seconds and a step of 0.02,
  // the first call reaches about 0.37, and the next goes 37 % of what is left. With seconds of 0
  // or less the value is set at once.
  if (float* parameter = Parameter(name)) *parameter += (value - *parameter) * DampedPart(seconds, step);
}
void Animator::SetTrigger(std::string_view name) { SetFloat(name, 1); }
void Animator::ResetTrigger(std::string_view name) { SetFloat(name, 0); }
bool Animator::GetBool(std::string_view name) const { return GetFloat(name) != 0; }
int Animator::GetInt(std::string_view name) const { return RoundToInt(GetFloat(name)); }
float Animator::GetFloat(std::string_view name) const {
  const float* parameter = Parameter(name);
  return parameter ? *parameter : 0;
}

// --- states ----------------------------------------------------------------------------------------------------------

int Animator::FindState(StateName name, int layer) const {
  Running& running = Ready();
  int state = running.Of ? running.Of->FindState(name.Hash, layer) : -1;
  if (state >= 0) return state;
  std::vector<std::string_view> known;
  if (running.Of)
    for (const auto& each : running.Of->States)
      if (layer < 0 || each.Layer == layer) known.push_back(each.Name);
  Complain(layer < 0 ? "state" : format("layer {} with a state", layer),
           name.Text.empty() ? format("#{}", name.Hash) : name.Text, known);
  return -1;
}

// Asks the same as FindState, but without a complaint, for callers who expect that a state may be
// missing.
bool Animator::HasState(StateName state, int layer) const {
  Running& running = Ready();
  return running.Of && running.Of->FindState(state.Hash, layer) >= 0;
}

void Animator::CrossFade(StateName name, float seconds, int layer, float startSeconds) {
  int state = FindState(name, layer);
  if (state < 0) return;
  StateMachine& machine = Ready().Machine;
  // The machine takes the start as a share of the state's length: 0.5 seconds into a state of 2
  // seconds is 0.25.
  machine.Enter(state, seconds, startSeconds / machine.LengthOf(state));
}

void Animator::CrossFadeNormalized(StateName name, float part, int layer, float startTime) {
  int state = FindState(name, layer);
  if (state < 0) return;
  StateMachine& machine = Ready().Machine;
  // The fade is a share of the newest state on the layer that is entered: 0.25 of a state of 2
  // seconds fades for half a second. The layer is taken from the state found, since the argument
  // may be below 0.
  machine.Enter(state,
                part * machine.LengthOf(machine.Layers[size_t(Controller->States[size_t(state)].Layer)].Newest().State),
                startTime);
}

void Animator::Play(StateName name, int layer, float startTime) {
  int state = FindState(name, layer);
  if (state >= 0) Ready().Machine.Enter(state, 0, startTime);
}

void Animator::Rewind() {
  StateMachine& machine = Ready().Machine;
  for (const StateMachine::Layer& layer : machine.Layers)
    if (int state = layer.Newest().State; state >= 0) machine.Enter(state, 0, 0);
}

// Null for a number out of range, so that the questions below answer with an empty info, false or
// 0.
const StateMachine::Layer* Animator::FindLayer(int layer) const {
  const auto& layers = Ready().Machine.Layers;
  return layer >= 0 && layer < int(layers.size()) ? &layers[size_t(layer)] : nullptr;
}

Animator::StateInfo Animator::InfoOf(const StateMachine::Visit& visit) const {
  if (visit.State < 0) return {};
  const AnimatorController::State& state = Controller->States[size_t(visit.State)];
  return {state.Tag, float(visit.Time), _running->Machine.LengthOf(visit.State), &state};
}

Animator::StateInfo Animator::CurrentState(int layer) const {
  const StateMachine::Layer* found = FindLayer(layer);
  // The first visit is the state that is being left, as long as a transition runs; NextState gives
  // the newest one, and is empty outside a transition.
  return found ? InfoOf(found->Visits[0]) : StateInfo();
}

Animator::StateInfo Animator::NextState(int layer) const {
  const StateMachine::Layer* found = FindLayer(layer);
  return found && found->Count > 1 ? InfoOf(found->Newest()) : StateInfo();
}

bool Animator::InTransition(int layer) const {
  const StateMachine::Layer* found = FindLayer(layer);
  return found && found->Count > 1;
}

int Animator::LayerCount() const { return int(Ready().Machine.Layers.size()); }
int Animator::FindLayer(std::string_view name) const { return Controller ? Controller->FindLayer(name) : -1; }

float Animator::LayerWeight(int layer) const {
  const StateMachine::Layer* found = FindLayer(layer);
  return found ? found->Weight : 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
  if (FindLayer(layer)) Ready().Machine.Layers[size_t(layer)].Weight = Clamp01(weight);
}

// --- one frame -------------------------------------------------------------------------------------------------------

void Animator::Update(float seconds) {
  if (!Controller) return;
  Tell();  // of what code did since: a state's transitions wait until its behaviours know of it
  Ready().Machine.Advance(seconds * Speed);
  Tell();
  // What was just told may have switched this off or taken its controller away; Move may do the
  // same through its hook.
  if (!EnabledAndActive() || !Controller) return;
  Move();
  if (EnabledAndActive()) ShowPose();
}

// Whoever hears of something may change anything: more may be to tell, or another controller may run.
void Animator::Tell() {
  if (!Controller) return;
  Ready();
  // Keeps the old Running alive while its notices are walked, even if a listener causes another to
  // be built. The loop then ends, and what was left to tell of the old one is dropped.
  std::shared_ptr<Running> running = _running;
  auto& notices = running->Machine.Notices;
  while (running->Told < notices.size() && running == _running)
    Tell(*running, StateMachine::Notice(notices[running->Told++]));
  notices.clear();
  running->Told = 0;
}

void Animator::Tell(Running& running, const StateMachine::Notice& notice) {
  // The state is looked up in the controller that the notice came from; by now Controller may be
  // another.
  const AnimatorController::State& state = running.Of->States[size_t(notice.State)];
  // An exception from one listener is logged, and the others still hear of the notice.
  auto tell = [&](auto&& call) {
    try {
      call();
    } catch (...) {
      Log::Caught(this);
    }
  };
  if (notice.What == StateMachine::Notice::ClipEvent) {
    const std::string& text = state.Events[size_t(notice.Event)].Text;
    // Every component of this object that is a ClipEventTarget gets the event's text.
    for (size_t i = 0; i < Self()->Components().size(); ++i) {  // a target may add more
      Component* component = Self()->Components()[i];
      if (void* target = component->Info()->As(component, IdOf<ClipEventTarget>()))
        tell([&] { static_cast<ClipEventTarget*>(target)->Call(text); });
    }
    return;
  }
  for (int i = 0; i < state.BehaviourCount; ++i) {
    StateBehaviour& behaviour = *running.Behaviours[size_t(state.FirstBehaviour + i)];
    tell([&] {
      if (notice.What == StateMachine::Notice::Enter) behaviour.OnStateEnter(*this, notice.Time);
      else if (notice.What == StateMachine::Notice::Update) behaviour.OnStateUpdate(*this, notice.Time);
      else behaviour.OnStateExit(*this, notice.Time);
    });
  }
}

void Animator::Move() {
  bool taken = Hooks::Takes(Self(), Hook::RootMotion);
  // A hook takes the motion over: this object is then not moved here, even with RootMotion on, and
  // the hook is called for steps without motion too.
  if (!taken && !RootMotion) return;
  Pose step = Ready().Machine.Path();
  if (!taken && step == Pose()) return;
  Quat facing = Self()->Rotation();
  // The step is in the object's own axes. Facing a yaw of 90 degrees, 0.1 forward becomes 0.1
  // along the world's x.
  Vec3 move = facing * step.Position;
  // The hook gets the turn in world axes, to be put before the present rotation; that comes to the
  // same as facing * step.Rotation in the other branch.
  if (taken)
    Hooks::Call(Self(), Hook::RootMotion, Hooks::RootMotion, move,
                (facing * step.Rotation * facing.Inverse()).Normalized());
  else Self()->SetPose(Self()->Position() + move, (facing * step.Rotation).Normalized());
}

// Finds the controller's bones by name among all that is below this object, and is to be called
// again when those objects change. Where several share a name, the first one met, going depth
// first, is taken; a bone that isn't found stays empty and is skipped later.
void Animator::Rebind() {
  if (!Controller) return;
  Running& running = Ready();
  const std::vector<std::string>& names = Controller->Rig.Bones;
  std::vector<Ref<Object>> bones(names.size());
  std::vector<Pose> rest(names.size());
  running.Limbs = {};
  auto visit = [&](auto& self, Object* object) -> void {
    for (Object* child : object->Children()) {
      size_t number = size_t(std::find(names.begin(), names.end(), child->Name) - names.begin());
      if (number < names.size() && !bones[number]) {
        bones[number] = child;
        // A bone that was bound before keeps its old rest pose, as its present one is already
        // animated. That is why the old lists are replaced only after the walk.
        rest[number] = running.Bound && running.Bones[number] == child ? running.Rest[number] : child->Local();
      }
      for (size_t i = 0; i < running.Limbs.size(); ++i)
        if (!running.Limbs[i] && !child->Name.empty() && Controller->Limbs[i].Bone == child->Name)
          running.Limbs[i] = child;
      self(self, child);
    }
  };
  visit(visit, Self());
  running.Bones = std::move(bones);
  running.Rest = std::move(rest);
  running.Bound = true;
}

void Animator::ShowPose() {
  if (!Ready().Bound) Rebind();
  Running& running = *_running;
  const std::vector<int>& movers = Controller->Rig.Movers;
  const BonePose& pose = running.Mixer.Mix(*Controller, running.Machine, running.Rest);
  for (size_t i = 0, mover = 0; i < running.Bones.size(); ++i) {
    // Movers lists, in rising order, the bones whose places are animated, and Places holds only
    // those. With movers 0 and 5, bone 5 takes the second place, and the others keep their rest
    // position.
    bool moves = mover < movers.size() && movers[mover] == int(i);
    // Counts on even if the bone itself is missing, or all later movers would get the wrong place.
    Vec3 place = moves ? pose.Places[mover++] : running.Rest[i].Position;
    if (Object* bone = running.Bones[i].Get()) bone->SetLocal({place, pose.Turns[i].Normalized(), bone->LocalScale()});
  }

  if (!Hooks::Takes(Self(), Hook::AnimatorIk)) return;
  // Each layer with Ik starts from the limbs as the one before has bent them. The hook may switch
  // this off, which ends the loop.
  for (size_t i = 0; i < Controller->Layers.size() && EnabledAndActive(); ++i)
    if (Controller->Layers[i].Ik) {
      FindGoals();
      Hooks::Call(Self(), Hook::AnimatorIk, Hooks::AnimatorIk, int(i));
      BendLimbs();
    }
}

// --- hands and feet --------------------------------------------------------------------------------------------------

void Animator::FindGoals() {
  for (size_t i = 0; i < _goals.size(); ++i)
    if (const Object* end = _running->Limbs[i].Get()) {
      Pose goal = end->World() * Controller->Limbs[i].Goal;
      _goals[i] = {goal.Position, goal.Rotation};
    }
}

void Animator::BendLimbs() {
  for (size_t i = 0; i < _goals.size(); ++i) {
    Object* end = _running->Limbs[i].Get();
    const LimbGoal& goal = _goals[i];
    Object* lower = end ? end->Parent() : nullptr;
    Object* upper = lower ? lower->Parent() : nullptr;
    // A limb needs two bones above its end; without them, or with no weight, it stays as animated.
    if (!upper || (goal.PositionWeight <= 0 && goal.RotationWeight <= 0)) continue;
    const Pose& own = Controller->Limbs[i].Goal;
    // The goal is for a pose fixed to the end bone, not for the bone itself, so that offset is
    // taken off again. The turn is worked out before the bending, which would change the end's
    // rotation.
    Quat turn = Slerp(end->Rotation(), goal.Rotation * own.Rotation.Inverse(), goal.RotationWeight);
    if (goal.PositionWeight > 0) {
      // With an offset of 0.1 along z, no turn and a scale of 1, a goal at z = 1 puts the bone at
      // 0.9.
      Vec3 wanted = goal.Position - turn * (end->WorldScale() * own.Position);
      BendLimb(*upper, *lower, *end, Lerp(end->Position(), wanted, goal.PositionWeight));
    }
    // Bending turns the upper bones and the end with them, so its rotation is set last; with a
    // rotation weight of 0 this gives back the one it had.
    end->SetRotation(turn);
  }
}

}  // namespace engine
