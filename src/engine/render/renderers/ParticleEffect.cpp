/*
 * Gives off, moves and draws the short-lived particles of an effect. Begin sets the clock; while
 * there is anything to do, OnFrame first lets Advance age and move what flies, then turns Rate and
 * Bursts into new particles through Emit, and Collect hands them to the draw list as flat pictures
 * or mesh instances. The particles and _bounds belong together: Emit, Shift and Advance each
 * change both, as the bounds methods answer from the box alone. InWorld decides whether positions
 * are kept in the world or in the object's space, and giving off, moving and drawing must agree on
 * it.
 */
#include "engine/render/renderers/ParticleEffect.h"

#include <algorithm>

#include "engine/render/pipeline/DrawList.h"

namespace engine {

// Each effect takes the next number as its seed, so no two start from the same one.
static uint64_t effectsMade = 0;  // seeds them; ids would differ with what drawing makes

ParticleEffect::ParticleEffect() : _random(++effectsMade) { CastShadows = ShadowMode::Off; }

// The nearest effects below an object; each hands on to those below itself.
template <class Visit>
void ParticleEffect::EachBelow(const Object* object, Visit visit) {
  // The search ends at the first effect on each branch, because the visitor goes on from there
  // itself; going deeper here too would reach the lower ones twice.
  for (const Object* child : object->Children()) {
    if (auto* effect = child->Get<ParticleEffect>()) visit(effect);
    else EachBelow(child, visit);
  }
}

void ParticleEffect::OnEnable() {
  Renderer::OnEnable();
  float atOnce = 0;  // room for the most that can come, and for playing again while some still fly
  for (const Burst& burst : Bursts) atOnce += float(burst.Count.y);
  // With Rate 50, lives of up to 2 seconds and one burst of up to 10 this makes room for 40 + 100
  // + 12 = 152, but never for more than Most.
  _particles.reserve(size_t(Clamp(int(4 * atOnce + Rate * Lifetime.y) + 12, 0, std::max(Most, 0))));
  if (PlayOnEnable) Begin();
}

void ParticleEffect::OnDisable() {
  Renderer::OnDisable();
  _playing = false;
  _particles.clear();
}

// --- giving off ------------------------------------------------------------------------------------------------------
void ParticleEffect::Begin() {
  _playing = true;
  // Time 0 is when giving off starts, so a delay is time below zero. Particles of an earlier round
  // are left flying.
  _time = -Delay;
  _owed = 0;
  // GiveOff leaves out the lower end of its range, so -1 is what lets bursts at time 0 count.
  // OnFrame then goes on from 0 and does not give them off again.
  if (Delay <= 0) GiveOff(-1, 0);  // what comes at once is there at once
}

void ParticleEffect::Play() {
  // A disabled effect does not start itself but still passes the call on to those below.
  if (EnabledAndActive()) Begin();
  EachBelow(Self(), [](ParticleEffect* effect) { effect->Play(); });
}

void ParticleEffect::Stop() {
  _playing = false;
  EachBelow(Self(), [](ParticleEffect* effect) { effect->Stop(); });
}

// Takes only this effect's own particles, unlike Play and Stop, and leaves _playing alone: a
// running effect goes on giving off new ones.
void ParticleEffect::Clear() { _particles.clear(); }

bool ParticleEffect::IsPlaying() const {
  bool playing = _playing || !_particles.empty();
  if (!playing) EachBelow(Self(), [&](const ParticleEffect* effect) { playing = playing || effect->IsPlaying(); });
  return playing;
}

// Bursts after `from` up to `to`, in seconds since the start.
void ParticleEffect::GiveOff(float from, float to) {
  // The lower end is left out and the upper one belongs to the range, so that frames which follow
  // each other share no burst. One at 0.5 comes in the step from 0.48 to 0.5 and not again in the
  // step from 0.5 to 0.52.
  for (const Burst& burst : Bursts)
    if (burst.Time > from && burst.Time <= to) Emit(_random.Range(burst.Count.x, burst.Count.y + 1));
}

void ParticleEffect::Emit(int count) {
  // The plain pose leaves particles in the object's space; drawing then places them with the
  // object.
  const Pose world = InWorld ? Self()->World() : Pose();
  for (; count > 0 && int(_particles.size()) < Most; --count) {
    Vec3 place, way = Vec3::Forward;
    // Draws points in a cube until one lies in the unit sphere, which spreads them evenly through
    // its volume. The sphere fills about 52 percent of the cube, so two tries are usual.
    auto inSphere = [&] {
      Vec3 point;
      do point = {_random.Range(-1.f, 1.f), _random.Range(-1.f, 1.f), _random.Range(-1.f, 1.f)};
      while (point.SqrLength() > 1);
      return point;
    };
    if (Shape == ParticleShape::Sphere) {
      // The direction comes from the point before Radius scales it, so a sphere of radius 0 still
      // sends particles out to all sides.
      way = inSphere();
      place = way * Radius;
      way = way.Normalized();
    } else if (Shape == ParticleShape::Box) {
      place = Vec3{_random.Range(-0.5f, 0.5f), _random.Range(-0.5f, 0.5f), _random.Range(-0.5f, 0.5f)} * BoxSize;
    } else if (Shape == ParticleShape::Cone) {
      // The root spreads starting places evenly over the cone's foot, since area grows with the
      // square of the distance. The tilt grows with the same distance: a value of 0.25 gives 0.5,
      // so the particle starts at half the Radius and, with Angle 15, leaves at 7.5 degrees.
      float turn = _random.Range(0.f, 2 * Pi), out = std::sqrt(_random.Value()), tilt = Angle * DegToRad * out;
      Vec3 side{std::cos(turn), std::sin(turn), 0};
      place = side * (Radius * out);
      way = side * std::sin(tilt) + Vec3::Forward * std::cos(tilt);
    }
    Particle particle;
    particle.Position = world.Point(place);
    // Only the object's rotation acts on the speed, not its scale.
    particle.Velocity = world.Rotation * way * (Pick(Speed) * SpeedFactor);
    // Kept above zero, as drawing divides Age by Life.
    particle.Life = std::max(Pick(Lifetime), 0.001f);
    particle.Scale = Vec3::One * Pick(Size);
    particle.Tint = Colors.Evaluate(_random.Value());
    bool solid = !Meshes.empty();
    particle.Angles = {solid ? Pick(Turn) : 0, solid ? Pick(Turn) : 0, Pick(Turn)};
    particle.Spins = {solid ? Pick(Spin) : 0, solid ? Pick(Spin) : 0, Pick(Spin)};
    particle.Mesh = solid ? _random.Range(0, int(Meshes.size())) : 0;
    Emit(particle);
  }
}

void ParticleEffect::Emit(const Particle& particle) {
  if (int(_particles.size()) >= Most) return;
  Bounds own{particle.Position, particle.Scale};  // it may be drawn before it has moved
  // Advance leaves the old box standing when the last particle ends, so the first new one starts a
  // fresh box instead of widening that.
  _bounds = _particles.empty() ? own : _bounds.Around(own);
  _particles.push_back(particle);
}

// --- going on --------------------------------------------------------------------------------------------------------
void ParticleEffect::OnFrame() {
  // An idle effect stops here, but one with DestroyAfter must go on to the check at the end.
  if (!_playing && _particles.empty() && !DestroyAfter) return;
  float step = Clock::GameStep();
  // Moving comes first: ended particles make room under Most, and new ones are drawn where they
  // began.
  Advance(step);
  if (_playing) {
    float before = _time;
    _time += step;
    if (_time > 0) {
      // Counts only the part of the step between 0 and Duration, and carries the fraction on. Rate
      // 30 with steps of 0.016 owes 0.48, 0.96, then 1.44: the third frame gives off one and keeps
      // 0.44.
      _owed += Rate * std::max(std::min(_time, Duration) - std::max(before, 0.f), 0.f);
      int due = int(_owed);
      _owed -= float(due);
      Emit(due);
      GiveOff(before < 0 ? -1 : before, std::min(_time, Duration));
    }
    if (_time >= Duration) {
      _playing = Loop;
      // The new round starts with the time left over and without the delay. With Duration 1, a
      // time of 1.02 becomes 0.02, and bursts from 0 to 0.02 come at once. The least divisor of
      // 0.01 keeps fmod from dividing by 0.
      if (Loop) _time = std::fmod(_time, std::max(Duration, 0.01f)), GiveOff(-1, _time);
    }
  }
  // Effects below that still play hold this back, and it comes last because the object is not to
  // be used afterwards.
  if (DestroyAfter && !IsPlaying()) Object::Destroy(Self());
}

void ParticleEffect::Shift(Vec3 way) {
  for (Particle& particle : _particles) particle.Position += way;
  // The box goes along, so that it fits even before the next Advance.
  _bounds.Center += way;
}

void ParticleEffect::Advance(float step) {
  Vec3 center = InWorld ? Self()->ToWorld(Center) : Center, low{1e30f, 1e30f, 1e30f}, high = -low;
  // An exponential makes the slowing independent of the frame rate: two half steps keep as much as
  // one whole. Drag 1 leaves about 37 percent of the speed after a second.
  float kept = std::exp(-Drag * step), largest = 0;
  std::erase_if(_particles, [&](Particle& particle) {
    particle.Age += step;
    if (particle.Age >= particle.Life) return true;
    particle.Velocity = particle.Velocity * kept + Vec3{0, -9.81f * Gravity * step, 0};
    particle.Position += (particle.Velocity + Wind) * step;
    if (RadialSpeed != 0) particle.Position += (particle.Position - center).Normalized() * (RadialSpeed * step);
    particle.Angles += particle.Spins * step;
    const Vec3& at = particle.Position;
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
    // The box is built from centres, so it is widened by the largest reach of any particle: size
    // 0.1 at 5 metres a second with Stretch 0.2 adds 1.1 on each side.
    largest = std::max(largest, particle.Scale.x + particle.Velocity.Length() * Stretch);
    return false;
  });
  if (!_particles.empty()) _bounds = Bounds::Of(low - Vec3::One * largest, high + Vec3::One * largest);
}

// --- drawing ---------------------------------------------------------------------------------------------------------
void ParticleEffect::Collect(DrawList& list) {
  if (_particles.empty()) return;
  if (!Meshes.empty()) return CollectMeshes(list);
  // Flat pictures are left out of shadow views whatever CastShadows says; meshes have gone their
  // own way above.
  if (list.Seen().Shadows) return;
  const Pose world = InWorld ? Pose() : Self()->World();
  DrawList::Piece piece = list.AddPiece(SharedMaterial() ? SharedMaterial() : DrawList::Plain(), &Block(),
                                        WorldBounds().Center, _particles.size() * 4, _particles.size() * 6);
  int tiles = std::max(Tiles.x * Tiles.y, 1);
  Vec2 tile{1 / float(std::max(Tiles.x, 1)), 1 / float(std::max(Tiles.y, 1))};
  for (uint32_t i = 0; i < _particles.size(); ++i) {
    const Particle& particle = _particles[i];
    float life = particle.Age / particle.Life,
          half = particle.Scale.x / 2 * (SizeOverLife.Keys.empty() ? 1 : SizeOverLife.Evaluate(life));
    Vec3 at = world.Point(particle.Position), right = list.Seen().Right, up = list.Seen().Up;
    // A stretched picture lies along its path and turns about it towards the eye, ignoring Angles.
    // Size 0.2 at 5 metres a second with Stretch 0.1 reaches 0.1 + 0.25 = 0.35 each way. Without a
    // speed there is no path to lie along.
    if (Stretch > 0 && particle.Velocity != Vec3()) {
      Vec3 way = world.Rotation * particle.Velocity;
      right = Cross(way, list.Seen().Eye - at).Normalized() * half;
      up = way.Normalized() * (half + way.Length() * Stretch / 2);
    } else {
      float turn = particle.Angles.z * DegToRad, c = std::cos(turn) * half, s = std::sin(turn) * half;
      // The new right has to wait in a variable, as up is still worked out from the old one.
      Vec3 turned = right * c + up * s;
      up = up * c - right * s;
      right = turned;
    }
    Color over = ColorOverLife.Evaluate(life), tint = particle.Tint;
    uint32_t color = Packed({tint.r * over.r, tint.g * over.g, tint.b * over.b, tint.a * over.a});
    // Pictures run left to right, with rows counted down from v = 1. With Tiles 4 by 2, a life of
    // 0.6 shows number 4, the first of the second row, from (0, 0) to (0.25, 0.5). The min keeps a
    // life of 1 on the last picture.
    int shown = std::min(int(life * float(tiles)), tiles - 1);
    Vec2 low{float(shown % std::max(Tiles.x, 1)) * tile.x, 1 - float(shown / std::max(Tiles.x, 1) + 1) * tile.y},
        high = low + tile;
    StreamVertex* corner = &piece.Vertices[i * 4];
    corner[0] = {at - right - up, low, color};
    corner[1] = {at - right + up, {low.x, high.y}, color};
    corner[2] = {at + right + up, high, color};
    corner[3] = {at + right - up, {high.x, low.y}, color};
    const uint32_t first = piece.First + i * 4, corners[] = {first, first + 1, first + 2, first, first + 2, first + 3};
    std::copy_n(corners, 6, &piece.Indices[i * 6]);
  }
}

void ParticleEffect::CollectMeshes(DrawList& list) {
  const Pose world = InWorld ? Pose() : Self()->World();
  for (const Particle& particle : _particles) {
    // Clamped because Meshes may have become shorter since the particle began, and because Emit
    // also takes particles with any number from outside.
    const Mesh* mesh = Meshes[size_t(Clamp(particle.Mesh, 0, int(Meshes.size()) - 1))].Get();
    if (!mesh) continue;
    float life = particle.Age / particle.Life, size = SizeOverLife.Keys.empty() ? 1 : SizeOverLife.Evaluate(life);
    Instance instance =
        DrawList::Place(world * Pose{particle.Position, Quat::Euler(particle.Angles), particle.Scale * size});
    Color over = ColorOverLife.Evaluate(life), tint = particle.Tint;
    instance.Tint = Packed({tint.r * over.r, tint.g * over.g, tint.b * over.b, tint.a * over.a});
    list.Add(*this, *mesh, instance, {world.Point(particle.Position), particle.Scale});
  }
}

void ParticleEffect::Burst::Describe(Type<Burst>& type) {
  type.Field("Time", &Burst::Time);
  type.Field("Count", &Burst::Count);
}

void ParticleEffect::Describe(Type<ParticleEffect>& type) {
  type.Base<Renderer>();
  type.Field("Duration", &ParticleEffect::Duration);
  type.Field("Delay", &ParticleEffect::Delay);
  type.Field("Loop", &ParticleEffect::Loop);
  type.Field("PlayOnEnable", &ParticleEffect::PlayOnEnable);
  type.Field("DestroyAfter", &ParticleEffect::DestroyAfter);
  type.Field("Rate", &ParticleEffect::Rate);
  type.Field("Bursts", &ParticleEffect::Bursts);
  type.Field("Most", &ParticleEffect::Most);
  type.Field("Shape", &ParticleEffect::Shape);
  type.Field("Angle", &ParticleEffect::Angle);
  type.Field("Radius", &ParticleEffect::Radius);
  type.Field("BoxSize", &ParticleEffect::BoxSize);
  type.Field("Lifetime", &ParticleEffect::Lifetime);
  type.Field("Speed", &ParticleEffect::Speed);
  type.Field("SpeedFactor", &ParticleEffect::SpeedFactor);
  type.Field("Size", &ParticleEffect::Size);
  type.Field("Turn", &ParticleEffect::Turn);
  type.Field("Colors", &ParticleEffect::Colors);
  type.Field("Spin", &ParticleEffect::Spin);
  type.Field("Gravity", &ParticleEffect::Gravity);
  type.Field("Drag", &ParticleEffect::Drag);
  type.Field("Wind", &ParticleEffect::Wind);
  type.Field("Center", &ParticleEffect::Center);
  type.Field("RadialSpeed", &ParticleEffect::RadialSpeed);
  type.Field("SizeOverLife", &ParticleEffect::SizeOverLife);
  type.Field("ColorOverLife", &ParticleEffect::ColorOverLife);
  type.Field("Tiles", &ParticleEffect::Tiles);
  type.Field("Stretch", &ParticleEffect::Stretch);
  type.Field("InWorld", &ParticleEffect::InWorld);
  type.Field("Meshes", &ParticleEffect::Meshes);
  type.Operation("Play", &ParticleEffect::Play);
  type.Operation("Stop", &ParticleEffect::Stop);
  type.Operation("Clear", &ParticleEffect::Clear);
  // The cast picks one of the two Emit methods; their bare name would be ambiguous.
  type.Operation("Emit", static_cast<void (ParticleEffect::*)(int)>(&ParticleEffect::Emit));
  type.Operation("SetSpeedFactor", &ParticleEffect::SetSpeedFactor);
}

}  // namespace engine
