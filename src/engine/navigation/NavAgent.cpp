#include "engine/navigation/NavAgent.h"

#include <algorithm>

#include "engine/navigation/NavRoute.h"
#include "engine/navigation/NavSurface.h"

namespace engine {

using namespace detail;

namespace detail {

struct AgentState {
  Vec3 Wanted, Destination;
  NavRoute Route;
  float Way = 0;    // that it has come along the route
  float Speed = 0;  // along it
  engine::PathStatus Status = engine::PathStatus::Invalid;
  bool Pending = false, Stopped = false;
  uint32_t Ground = 0;  // the version of the mesh that the route was made on

  // The object stands at Foot + Apart. Foot walks on the ground beside the route, and returns to it; Apart is what
  // somebody else moved the object by, and fades.
  Footing Foot;
  Vec3 ApartSpeed, SideSpeed;
  Vec3 Beside;  // Apart at the destination, which may lie a little beside the ground
  Vec3 Position, Velocity;
  double Moved = -1;  // when Velocity was last true

  bool OnLink = false;
  size_t Link = 0;  // the route's point where it begins
  Vec3 LinkStart, LinkEnd;
};

}  // namespace detail

namespace {

constexpr Vec3 EndReach{1, 2, 1};  // ends of paths may stand this far beside the ground
constexpr float FarApart = 1;      // who is pushed further than this looks for a new way
constexpr float Wide = 0.9f;       // between the middles of two who pass each other
constexpr float Soft = 0.2f;       // seconds in which a push from outside fades
constexpr float SideSoft = 0.35f;  // and in which it returns to its line or steps aside
constexpr float Momentum = 0.1f;   // seconds for which a stop is forgiven: a new order in the middle of a run

std::vector<NavAgent*> agents;

}  // namespace

NavAgent::NavAgent() : _state(std::make_unique<AgentState>()) {}
NavAgent::~NavAgent() = default;

void NavAgent::Describe(Type<NavAgent>& type) {
  type.Field("AgentType", &NavAgent::AgentType);
  type.Field("Areas", &NavAgent::Areas);
  type.Field("Speed", &NavAgent::Speed);
  type.Field("Acceleration", &NavAgent::Acceleration);
  type.Field("StoppingDistance", &NavAgent::StoppingDistance);
  type.Field("MovesObject", &NavAgent::MovesObject);
  type.Field("CrossesLinks", &NavAgent::CrossesLinks);
  type.Field("Avoids", &NavAgent::Avoids);
  type.Operation("SetDestination", &NavAgent::SetDestination);
  type.Operation("SetStopped", &NavAgent::SetStopped);
  type.Operation("ResetPath", &NavAgent::ResetPath);
  type.Operation("Warp", &NavAgent::Warp);
}

void NavAgent::OnEnable() {
  *_state = {};
  _state->Position = Self()->Position();
  agents.push_back(this);
}
void NavAgent::OnDisable() { std::erase(agents, this); }

const WalkMesh* NavAgent::Ground() const {
  NavSurface* surface = NavSurface::Of(AgentType);
  return surface ? surface->Walk() : nullptr;
}

// --- orders ----------------------------------------------------------------------------------------------------------
bool NavAgent::SetDestination(Vec3 point) {
  _state->Wanted = _state->Destination = point;
  _state->Pending = _state->OnLink;
  if (!_state->Pending) FindWay();
  return _state->Pending || _state->Status != PathStatus::Invalid;
}

void NavAgent::FindWay() {
  AgentState& state = *_state;
  state.Pending = false;
  state.Route.Clear();
  state.Way = 0;
  state.Status = engine::PathStatus::Invalid;
  const WalkMesh* ground = Ground();
  if (!ground) return;
  state.Ground = NavSurface::Of(AgentType)->Version();
  if (MovesObject) state.Position = Self()->Position();
  state.Foot = ground->Nearest(state.Position, EndReach, Areas);
  Footing to = ground->Nearest(state.Wanted, EndReach, Areas);
  static std::vector<Corner> corners;
  state.Status = ground->Path(state.Foot, to, Areas, corners);
  if (state.Status == engine::PathStatus::Invalid) return;
  state.Destination = ground->Stand(to, state.Wanted);
  state.Beside = state.Destination - to.At;
  state.Route.Set(*ground, corners, Areas);
  // Who is running goes on running: what doesn't lead along the new way carries him aside and fades.
  Vec3 run = !state.Stopped && Clock::Game() - state.Moved <= Momentum ? state.Velocity.Flat() : Vec3();
  Vec3 direction = state.Route.At(0).Direction;
  state.Speed = Clamp(Dot(run, direction), 0.f, Speed);
  state.SideSpeed = run - direction * state.Speed;
}

void NavAgent::ResetPath() {
  _state->Route.Clear();
  _state->Status = engine::PathStatus::Invalid;
  _state->Speed = 0;
  _state->Pending = false;
}

void NavAgent::SetStopped(bool stopped) { _state->Stopped = stopped; }

bool NavAgent::Warp(Vec3 point) {
  const WalkMesh* ground = Ground();
  Footing foot = ground ? ground->Nearest(point, {1, 3, 1}, Areas) : Footing();
  if (!foot) return false;
  ResetPath();
  _state->OnLink = false;
  _state->Position = ground->Stand(foot, point);
  _state->Velocity = {};
  _state->Moved = -1;
  if (MovesObject) Self()->SetPosition(_state->Position);
  return true;
}

void NavAgent::SetNextPosition(Vec3 position) {
  Vec3 move = position - std::exchange(_state->Position, position);
  if (_state->OnLink && move != Vec3::Zero) _state->Velocity = move.Normalized() * Speed;  // it runs on behind the link
}

void NavAgent::CompleteLink() {
  AgentState& state = *_state;
  if (!state.OnLink) return;
  state.OnLink = false;
  if (state.Pending) {
    FindWay();
  } else if (!state.Route.Empty()) {
    state.Way = state.Route.Points()[state.Link + 1].Way;
    if (const WalkMesh* ground = Ground()) state.Foot = ground->Nearest(state.LinkEnd, EndReach, Areas);
  }
}

// --- answers ---------------------------------------------------------------------------------------------------------
Vec3 NavAgent::Destination() const { return _state->Destination; }
bool NavAgent::HasPath() const { return !_state->Route.Empty(); }
bool NavAgent::PathPending() const { return _state->Pending; }
engine::PathStatus NavAgent::PathStatus() const { return _state->Status; }
float NavAgent::RemainingDistance() const { return std::max(0.f, _state->Route.Length() - _state->Way); }
bool NavAgent::Stopped() const { return _state->Stopped; }
Vec3 NavAgent::Velocity() const { return _state->Velocity; }
bool NavAgent::OnLink() const { return _state->OnLink; }
Vec3 NavAgent::LinkStart() const { return _state->LinkStart; }
Vec3 NavAgent::LinkEnd() const { return _state->LinkEnd; }

bool NavAgent::OnMesh() const {
  const WalkMesh* ground = EnabledAndActive() ? Ground() : nullptr;
  return ground && ground->Nearest(MovesObject ? Self()->Position() : _state->Position, {1, 1.5f, 1}, Areas);
}

// --- moving ----------------------------------------------------------------------------------------------------------
void NavAgent::MoveAll() {
  float step = Clock::GameStep();
  if (step <= 0) return;
  for (size_t i = 0; i < agents.size(); ++i) agents[i]->Move(step);
}

// How far beside its line it should be so as not to run into anybody within a second, when it is at `side` now.
Vec3 NavAgent::Sidestep(Vec3 direction, Vec3 side) const {
  if (!Avoids) return {};
  const AgentState& state = *_state;
  Vec3 right = Cross(Vec3::Up, direction).Normalized();
  float further = 0;
  bool near = false;
  for (const NavAgent* other : agents) {
    Vec3 to = other->_state->Position - state.Position;
    if (other == this || to.SqrLength() > 64 || std::fabs(to.y) > 1.5f || Dot(to, direction) <= 0)
      continue;  // who comes from behind looks out himself
    Vec3 closing = (state.Velocity - other->_state->Velocity).Flat();
    float when = Clamp(Dot(to, closing) / std::max(closing.SqrLength(), 0.01f), 0.f, 1.f);
    Vec3 apart = (to - closing * when).Flat();
    float gap = apart.Length();
    near |= gap < Wide * 1.3f;
    if (gap < Wide) further += (Dot(apart, right) > 0.1f ? -1.f : 1.f) * (Wide - gap);
  }
  return near ? right * Clamp(Dot(side, right) + further, -Wide, Wide) : Vec3();
}

void NavAgent::Move(float step) {
  AgentState& state = *_state;
  Object* object = Self();
  const Vec3 was = MovesObject ? object->Position() : state.Position;
  const WalkMesh* ground = state.Route.Empty() ? nullptr : Ground();
  if (ground && state.Ground != NavSurface::Of(AgentType)->Version()) {  // the ground changed below it
    if (state.OnLink) state.Pending = true;
    else FindWay();
  }
  bool waits = state.OnLink && !CrossesLinks;
  if (!ground || state.Route.Empty() || waits ||
      (state.Speed <= 0 && (state.Stopped || RemainingDistance() <= std::max(StoppingDistance, 1e-3f)))) {
    // Somebody else may move it.
    if (!waits || MovesObject) state.Velocity = waits ? (was - state.Position) / step : Vec3();
    if (waits) state.Moved = Clock::Game();
    state.Position = was;
    return;
  }

  if ((was - state.Foot.At).Flat().Length() > FarApart && !state.OnLink) FindWay();
  if (state.Route.Empty()) return;
  Vec3 apart = was - state.Foot.At;

  // Along the route.
  float left = state.Route.Length() - state.Way;
  float braking = std::sqrt(2 * Acceleration * std::max(left - StoppingDistance, 0.f)) + 0.1f;
  float wanted = state.Stopped ? 0 : std::min(Speed, braking);
  state.Speed = wanted < state.Speed ? std::max(wanted, state.Speed - 2 * Acceleration * step)
                                     : std::min(wanted, state.Speed + Acceleration * step);
  NavRoute::Place from = state.Route.At(state.Way);
  state.Way = std::min(state.Way + state.Speed * step, state.Route.Length());
  if (state.Route.Length() - state.Way <= StoppingDistance || state.Way >= state.Route.Length()) state.Speed = 0;

  // Links on the way.
  NavRoute::Place to = state.Route.At(state.Way);
  const auto& points = state.Route.Points();
  for (size_t i = from.Next - 1; i <= to.Next && i + 1 < points.size(); ++i) {
    if (!points[i].Bridge || points[i].Way > state.Way) continue;
    state.OnLink = true;
    state.Link = i;
    state.LinkStart = points[i].At;
    state.LinkEnd = points[i + 1].At;
    if (!CrossesLinks) state.Way = points[i].Way;
    to = state.Route.At(state.Way);
    break;
  }
  if (state.OnLink && CrossesLinks && state.Way >= points[state.Link + 1].Way) {
    state.OnLink = false;
    state.Foot = ground->Nearest(state.LinkEnd, EndReach, Areas);
  }

  // Beside the route: back to it, or around others.
  Vec3 side = (state.Foot.At - from.At).Flat(), aside = Sidestep(to.Direction, side) * Clamp01(left - 1);
  if (state.OnLink && CrossesLinks) {
    state.Foot.At = to.At;
  } else {
    side = SmoothDamp(side, aside, state.SideSpeed, SideSoft, step);
    Vec3 last = state.Foot.At;
    state.Foot = ground->Walk(state.Foot, to.At + side, Areas);
    float rise = state.Foot.At.y - last.y, most = 1.5f * (state.Foot.At - last).Flat().Length();
    apart.y -= rise - Clamp(rise, -most, most);  // steps are climbed, not jumped
  }
  apart = SmoothDamp(apart, left < 1 ? state.Beside : Vec3(), state.ApartSpeed, Soft, step);

  state.Position = state.Foot.At + apart;
  state.Velocity = (state.Position - was) / step;
  state.Moved = Clock::Game();
  if (MovesObject) object->SetPosition(state.Position);
}

}  // namespace engine
