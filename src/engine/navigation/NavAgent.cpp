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
  float Held = 0;     // seconds since others began to hold it up

  bool OnLink = false;
  size_t Link = 0;  // the route's point where it begins
  Vec3 LinkStart, LinkEnd;
};

}  // namespace detail

namespace {

constexpr Vec3 EndReach{1, 2, 1};  // ends of paths may stand this far beside the ground
constexpr float FarApart = 1;      // who is pushed further than this, or is left behind a corner, looks for a new way
constexpr float Soft = 0.2f;       // seconds in which a push from outside fades
constexpr float Momentum = 0.1f;   // seconds for which a stop is forgiven: a new order in the middle of a run

// Beside others:
constexpr float Wide = 0.75f;     // metres between the middles of two who pass each other
constexpr float Foresight = 2;    // seconds
constexpr float Walk = 1.5f;      // metres a second: nobody steps aside faster
constexpr float WayAhead = 2;     // metres: as much of it he must still see from where he steps aside
constexpr float Homeward = 1.5f;  // of the way back to its line, in a second
// Who is held up for longer than this goes on as if those who stand weren't there, for so many more seconds.
constexpr float Patience = 0.5f, Push = 1;
constexpr size_t MostOthers = 12;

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

// How fast it should go ahead and aside, in metres a second, so as not to run into anybody soon, when it would go at
// `wanted` by itself. Of a few ways it takes the one that differs least from that and leaves the most time.
Vec2 NavAgent::AroundOthers(Vec3 direction, Vec2 wanted) const {
  if (!Avoids) return wanted;
  struct Other {
    Vec2 To, Velocity;  // ahead and to the right
    bool Moves;
  } others[MostOthers];
  size_t count = 0;
  const AgentState& state = *_state;
  const Vec3 right = Cross(Vec3::Up, direction).Normalized();
  auto seen = [&](Vec3 v) { return Vec2{Dot(v, direction), Dot(v, right)}; };
  auto isOpen = [&](Vec3 place) {
    const WalkMesh* ground = Ground();
    return ground && ground->Reach(state.Foot, place, Areas) >= 1;
  };
  for (const NavAgent* agent : agents) {
    const Vec3 to = agent->_state->Position - state.Position, velocity = agent->_state->Velocity;
    const float reach = Wide + Foresight * (Speed + velocity.Length());
    if (agent == this || !agent->IsAvoided || to.SqrLength() > reach * reach || std::fabs(to.y) > 1.5f) continue;
    const bool moves = velocity.SqrLength() > 0.01f;
    if (!moves && state.Held > Patience) continue;
    // Who comes straight towards it counts as a little to the left: both go to the right. Who stands at a wall counts
    // as nearer to that, for there is no way between the two.
    Vec2 there = seen(to) - Vec2{0, 0.05f};
    if (!moves && there.x > 0 && std::fabs(there.y) < Wide / 2) {
      const Vec3 place = agent->_state->Position;
      const bool leftOpen = isOpen(place - right * Wide), rightOpen = isOpen(place + right * Wide);
      if (leftOpen != rightOpen) there.y = leftOpen ? std::max(there.y, 0.3f) : std::min(there.y, -0.3f);
    }
    others[count++] = {there, seen(velocity), moves};
    if (count == MostOthers) break;
  }
  if (!count) return wanted;

  const float pace = std::min(Speed, Walk);
  const Vec2 now = seen(state.Velocity);
  auto cost = [&](Vec2 way) {
    float sum = ((way - wanted).Length() + 0.2f * (way - now).Length()) / pace;
    for (const Other& other : std::span(others, count)) {
      const Vec2 closing = (other.Moves ? way * 2 - now : way) - other.Velocity;  // who moves does his half
      const float nearing = Dot(other.To, closing), squared = Dot(other.To, other.To), apart = squared - Wide * Wide;
      if (nearing <= 0) continue;
      if (apart <= 0) {
        sum += 4 * nearing / (std::sqrt(squared) * pace);
        continue;
      }
      const float speed = Dot(closing, closing), root = nearing * nearing - speed * apart;
      const float when = root > 0 ? (nearing - std::sqrt(root)) / speed : Foresight;  // until they touch
      if (when < Foresight) sum += 1 / (when + 0.25f) - 1 / (Foresight + 0.25f);
    }
    return sum;
  };
  // Behind a corner he would have to turn back.
  std::optional<bool> isOpenTo[2];  // left and right; asked only when he would go there
  auto keepsHisWay = [&](bool toRight) {
    if (isOpenTo[toRight]) return *isOpenTo[toRight];
    const WalkMesh& ground = *Ground();
    const Vec3 wayOn = state.Route.At(state.Way + WayAhead).At;
    const Footing there = ground.Walk(state.Foot, state.Foot.At + right * (toRight ? Wide : -Wide), Areas);
    const float sees = ground.Reach(state.Foot, wayOn, Areas);  // a corner or a link may end it sooner
    return *(isOpenTo[toRight] = ground.Reach(there, wayOn, Areas) >= sees);
  };
  Vec2 best = wanted;
  float least = cost(wanted);
  for (float ahead : {1.f, 0.6f, 0.2f})
    for (float aside : {0.f, 0.4f, -0.4f, 0.8f, -0.8f}) {
      const Vec2 way{wanted.x * ahead, pace * aside};
      if (const float sum = cost(way); sum < least && (aside == 0 || keepsHisWay(aside > 0))) least = sum, best = way;
    }
  return best;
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
    state.Held = 0;
    return;
  }

  auto isFar = [&](Vec3 place) { return (place - state.Foot.At).Flat().Length() > FarApart; };
  if (!state.OnLink && (isFar(was) || isFar(state.Route.At(state.Way).At))) FindWay();
  if (state.Route.Empty()) return;
  Vec3 apart = was - state.Foot.At;

  // Along the route.
  float left = state.Route.Length() - state.Way;
  float braking = std::sqrt(2 * Acceleration * std::max(left - StoppingDistance, 0.f)) + 0.1f;
  const NavRoute::Place from = state.Route.At(state.Way);
  const Vec3 right = Cross(Vec3::Up, from.Direction).Normalized();
  Vec3 side = (state.Foot.At - from.At).Flat();
  const bool getsOn = state.Stopped || Dot(state.Velocity, from.Direction) > 0.25f * std::min(Speed, braking);
  if (state.Held > Patience + Push || (getsOn && state.Held <= Patience)) state.Held = 0;
  else state.Held += step;
  const auto [ahead, aside] = AroundOthers(
      from.Direction, {state.Stopped ? 0 : std::min(Speed, braking), Clamp(-Homeward * Dot(side, right), -Walk, Walk)});
  state.Speed = ahead < state.Speed ? std::max(ahead, state.Speed - 2 * Acceleration * step)
                                    : std::min(ahead, state.Speed + Acceleration * step);
  // Beside a corner he is ahead of his line or behind it: so the line waits for him, not he for it.
  const float behind = Clamp(-Homeward * Dot(side, from.Direction), -state.Speed, 0.8f * state.Speed);
  state.Way = std::min(state.Way + (state.Speed - behind) * step, state.Route.Length());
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

  // Beside the route, and back on it at its end.
  if (state.OnLink && CrossesLinks) {
    state.Foot.At = to.At;
  } else {
    state.SideSpeed = MoveTowards(state.SideSpeed, right * aside, Acceleration * step);
    side += (state.SideSpeed + from.Direction * behind) * step;
    side *= std::min(1.f, (state.Route.Length() - state.Way) / std::max(side.Length(), 1e-4f));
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
