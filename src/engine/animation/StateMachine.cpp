/*
 * Runs each layer of a controller as one or two visits to states, the second fading in over the
 * first. Start has to come first, as the other methods read the controller that it keeps. Advance
 * moves a layer's visits on in time, then looks for a transition out of the newest, and writes the
 * curves into the parameters once all layers are done; conditions thus see the curve values of the
 * step before.
 */
#include "engine/animation/StateMachine.h"

#include <algorithm>
#include <cmath>

namespace engine {

using Controller = AnimatorController;

namespace {
constexpr float Close = 1e-5f;  // sums of frame times fall a little short of round numbers
}

void StateMachine::Start(const Controller& controller) {
  _controller = &controller;
  Parameters.clear();
  Layers.clear();
  Notices.clear();
  for (const Controller::Parameter& parameter : controller.Parameters) Parameters.push_back(parameter.Start);
  for (const Controller::Layer& layer : controller.Layers) {
    Layers.push_back({layer.Weight, 1, {}});
    if (!layer.StateCount) continue;
    Visit& first = Layers.back().Visits[0];
    first.State = layer.FirstState;
    first.Number = ++_visits;
    first.Time = first.Before = controller.States[size_t(layer.FirstState)].Start;
    Tell(first, Notice::Enter);
  }
  _interrupted = Parameters;  // so that it has its room
  Notices.reserve(Layers.size() * 6);
}

// An exit ends the telling even where the state has no behaviours, so a visit that still fades out
// afterwards sends no updates, clip events or second exit.
void StateMachine::Tell(Visit& visit, decltype(Notice::What) what) {
  if (!visit.Told) return;
  if (what == Notice::Exit) visit.Told = false;
  if (_controller->States[size_t(visit.State)].BehaviourCount)
    Notices.push_back({what, visit.State, float(visit.Time)});
}

void StateMachine::Enter(int state, float fade, float time, bool firm) {
  Layer& layer = Layers[size_t(_controller->States[size_t(state)].Layer)];
  // What was being left is gone now, and code hears of the end of an earlier visit before it hears of the new one.
  if (layer.Count == 2) {
    // The new visit gets this number further down; by it WriteCurves knows for how long the kept
    // values stand in for what was interrupted.
    if (&layer == &Layers[0]) _interrupted = Parameters, _interrupter = _visits + 1;
    Tell(layer.Visits[0], Notice::Exit);
    layer.Visits[0] = layer.Visits[1];
    layer.Count = 1;
  }
  // In a fade to another state the old visit still gets updates, and Step tells its exit when the
  // fade is over. A sudden change, or the same state again, ends it here, before the new enter.
  if (fade <= 0 || layer.Visits[0].State == state) Tell(layer.Visits[0], Notice::Exit);
  if (fade <= 0) layer.Count = 0;
  // Exactly 0 counts as no time given.
  if (time == 0) time = _controller->States[size_t(state)].Start;
  Visit& visit = layer.Visits[size_t(layer.Count++)];
  visit = {state, ++_visits, time, time, fade <= 0 ? 1.f : 0.f, fade, firm, true};
  Tell(visit, Notice::Enter);
}

void StateMachine::Weigh(const Controller::State& state, float* weights) const {
  const auto& samples = state.Samples;
  std::fill_n(weights, samples.size(), 0.f);
  if (samples.size() == 1) {
    weights[0] = 1;
  } else if (state.BlendY < 0) {  // between the two neighbours on the line
    float x = state.BlendX < 0 ? 0 : Parameters[size_t(state.BlendX)];
    // Needs samples in rising order of X. With samples at 0, 2 and 6 and x = 3, next is 2: the
    // last one gets 0.25 and the middle one 0.75. Outside the line the end sample counts alone.
    size_t next = 0;
    while (next < samples.size() && samples[next].X <= x) ++next;
    if (next == 0) weights[0] = 1;
    else if (next == samples.size()) weights[next - 1] = 1;
    else {
      weights[next] = InverseLerp(samples[next - 1].X, samples[next].X, x);
      weights[next - 1] = 1 - weights[next];
    }
  } else {  // each clip fades out on the way to each other one
    // With clips at (0,0), (1,0) and (0,1), the point (0.5,0.5) lies halfway on the way between
    // any two, so each gets 0.5; the sum of 1.5 then brings each to a third. Clips at the same
    // place skip each other, which would divide by zero.
    Vec2 at{Parameters[size_t(state.BlendX)], Parameters[size_t(state.BlendY)]};
    float sum = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
      Vec2 own{samples[i].X, samples[i].Y};
      weights[i] = 1;
      for (size_t j = 0; j < samples.size(); ++j) {
        Vec2 way = Vec2{samples[j].X, samples[j].Y} - own;
        if (way.SqrLength() > 0) weights[i] = std::min(weights[i], Clamp01(1 - Dot(at - own, way) / way.SqrLength()));
      }
      sum += weights[i];
    }
    for (size_t i = 0; i < samples.size(); ++i) weights[i] /= sum;
  }
}

// A blend's length follows its parameters: clips of 1 and 2 seconds at speed 1, weighing 0.75 and
// 0.25, give 1.25. A sample without a clip counts as one second. Step divides by the result, so a
// blend never gives 0.
float StateMachine::LengthOf(int number) const {
  const Controller::State& state = _controller->States[size_t(number)];
  if (state.OwnLength || state.Samples.size() < 2) return state.Length;
  float weights[Controller::MostSamples], length = 0;
  Weigh(state, weights);
  for (size_t i = 0; i < state.Samples.size(); ++i) {
    int clip = state.Samples[i].Clip;
    length += weights[i] * (clip < 0 ? 1 : _controller->Rig.Clips[size_t(clip)].Length) / state.Samples[i].Speed;
  }
  return length > 0 ? length : 1;
}

void StateMachine::Advance(float seconds) {
  for (Layer& layer : Layers) {
    if (layer.Newest().State < 0) continue;
    Step(layer, seconds);
    Follow(layer);
  }
  if (!_controller->CurveParameters.empty()) WriteCurves();
}

void StateMachine::Step(Layer& layer, float seconds) {
  for (int i = 0; i < layer.Count; ++i) {
    Visit& visit = layer.Visits[size_t(i)];
    const Controller::State& state = _controller->States[size_t(visit.State)];
    float speed = state.Speed * (state.SpeedBy < 0 ? 1 : Parameters[size_t(state.SpeedBy)]);
    visit.Before = visit.Time;
    visit.Time += double(seconds) * speed / LengthOf(visit.State);
    if (!state.Loop && visit.Time > 1 - Close) visit.Time = 1;
    Tell(visit, Notice::Update);
    if (!visit.Told) continue;
    // Events count when they lie after Before and up to Time, so that none is sent twice in
    // neighbouring steps. Without this exception one at 0 would be missed at the start.
    const bool leavesStart = visit.Before == 0 && visit.Time > 0;  // what stands at 0 is passed then
    // A long step may pass several loops: from 0.9 to 2.1, an event at 0.5 is sent once, for 1.5,
    // and one at 0 twice, for 1 and 2. A state that stands at its end without looping has no round
    // here.
    for (double loop = std::floor(visit.Before); loop <= (state.Loop ? visit.Time : 0); ++loop)
      for (size_t event = 0; event < state.Events.size(); ++event)
        if (double at = loop + state.Events[event].Time; (at > visit.Before || leavesStart) && at <= visit.Time)
          Notices.push_back({Notice::ClipEvent, visit.State, float(visit.Time), int(event)});
  }
  if (layer.Count == 1) return;
  Visit& newest = layer.Visits[1];
  newest.Fade = engine::Advance(newest.Fade, seconds, newest.FadeTime);
  if (newest.Fade < 1 - Close) return;
  newest.Fade = 1;
  Tell(layer.Visits[0], Notice::Exit);
  layer.Visits[0] = newest;
  layer.Count = 1;
}

bool StateMachine::Holds(const Controller::Transition& go, const Visit& visit) const {
  if (go.At >= 0) {
    bool loop = _controller->States[size_t(visit.State)].Loop;
    // In a loop this holds just in the step that passes the point: for At = 0.75, going from 1.7
    // to 1.8 takes the floor from 0 to 1. Without a loop it holds from that point on.
    double time = visit.Time + Close - go.At, before = visit.Before + Close - go.At;
    if (loop ? std::floor(time) <= std::floor(before) : time < 0) return false;
  }
  for (const Controller::Condition& condition : go.If) {
    float value = Parameters[size_t(condition.Parameter)];
    switch (condition.Is) {
      case Controller::Condition::Equal:
        if (value != condition.Value) return false;
        break;
      case Controller::Condition::Unequal:
        if (value == condition.Value) return false;
        break;
      case Controller::Condition::Less:
        if (!(value < condition.Value)) return false;
        break;
      case Controller::Condition::AtMost:
        if (!(value <= condition.Value)) return false;
        break;
      case Controller::Condition::Greater:
        if (!(value > condition.Value)) return false;
        break;
      case Controller::Condition::AtLeast:
        if (!(value >= condition.Value)) return false;
        break;
    }
  }
  return true;
}

void StateMachine::Follow(Layer& layer) {
  const Visit from = layer.Newest();
  if (from.Firm && from.Fade < 1) return;
  // The first transition that holds wins, and a layer takes one a step at most. Its triggers are
  // used up at once, so layers that come later in the same Advance no longer see them.
  for (const Controller::Transition& go : _controller->States[size_t(from.State)].Go) {
    if (!Holds(go, from)) continue;
    for (const Controller::Condition& condition : go.If)
      if (_controller->Parameters[size_t(condition.Parameter)].Kind == Controller::ParameterKind::Trigger)
        Parameters[size_t(condition.Parameter)] = 0;
    float fade = go.FadeIsShare ? go.Fade * LengthOf(from.State) : go.Fade, time = go.Start;
    // The new state goes on from where the old one stands: 3.4 in a loop becomes 0.4, or 0.6 when
    // turned.
    if (go.From != go.AtStart)
      time = float(_controller->States[size_t(from.State)].Loop ? from.Time - std::floor(from.Time) : from.Time);
    Enter(go.To, fade, go.From == go.Turned ? 1 - time : time, go.Firm);
    return;
  }
}

void StateMachine::WriteCurves() {
  for (int parameter : _controller->CurveParameters) {
    float start = _controller->Parameters[size_t(parameter)].Start, value = start;
    for (const Layer& layer : Layers)
      for (int i = 0; i < layer.Count; ++i) {
        const Visit& visit = layer.Visits[size_t(i)];
        if (visit.State < 0) continue;
        // Say the left state's curve gave 1 and the newer one's gives 0, half faded in: the
        // parameter stood at 0.5. Blending the newer one alone from a start of 0 would make it
        // jump to 0.
        if (i == 0 && layer.Count == 2 && layer.Newest().Number == _interrupter) {
          value = _interrupted[size_t(parameter)];
          continue;
        }
        const Controller::State& state = _controller->States[size_t(visit.State)];
        auto curve = std::find_if(state.Curves.begin(), state.Curves.end(),
                                  [&](const auto& each) { return each.Parameter == parameter; });
        // A state without the curve draws the value back to its start on the lowest layer only; on
        // higher layers it leaves what lies below.
        if (curve != state.Curves.end())
          value =
              Lerp(value, curve->Values.Evaluate(float(state.Loop ? visit.Time - std::floor(visit.Time) : visit.Time)),
                   visit.Fade);
        else if (&layer == &Layers[0]) value = Lerp(value, start, visit.Fade);
      }
    Parameters[size_t(parameter)] = value;
  }
}

Pose StateMachine::Path() const {
  Pose path;
  if (Layers.empty() || Layers[0].Newest().State < 0) return path;  // of a damaged controller
  const Layer& layer = Layers[0];
  for (int i = 0; i < layer.Count; ++i) {
    const Visit& visit = layer.Visits[size_t(i)];
    const RootPath& own = _controller->States[size_t(visit.State)].Path;
    // Once an earlier visit has moved the object, a state without a path is blended too, so that
    // the old movement loses its weight as the fade goes on.
    if (own.Steps.empty() && path == Pose()) continue;
    Pose step = own.Between(visit.Before, visit.Time);
    path = {Lerp(path.Position, step.Position, visit.Fade), Nlerp(path.Rotation, step.Rotation, visit.Fade), Vec3::One};
  }
  return path;
}

}  // namespace engine
