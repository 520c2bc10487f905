#pragma once

#include "engine/base/Random.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/render/resources/Mesh.h"

namespace engine {

enum class ParticleShape { Point, Cone, Sphere, Box };
constexpr auto EnumNames(ParticleShape) {
  return std::to_array<EnumName>({{"Point", 0}, {"Cone", 1}, {"Sphere", 2}, {"Box", 3}});
}

// Smoke, sparks, dust, shells: many short-lived pictures or small meshes. Pairs of numbers are the least and the most;
// each particle gets one in between, drawn from a source of the effect's own. Play and Stop go for all effects below it
// too.
class ParticleEffect : public Renderer {
 public:
  // --- when ---
  float Duration = 1;  // seconds of giving off particles
  float Delay = 0;     // seconds before that
  bool Loop = false;
  bool PlayOnEnable = true;
  bool DestroyAfter = false;  // its object ends with the last particle
  float Rate = 0;             // particles a second
  struct Burst {
    float Time = 0;  // seconds after the start
    Int2 Count{1, 1};
    static void Describe(Type<Burst>& type);
  };
  std::vector<Burst> Bursts;
  int Most = 200;  // alive at once

  // --- how they begin ---
  ParticleShape Shape = ParticleShape::Cone;
  float Angle = 15;  // of the cone around the object's forward direction
  float Radius = 0;  // of the cone's foot, or of the sphere
  Vec3 BoxSize{1, 1, 1};
  Vec2 Lifetime{1, 1};    // seconds
  Vec2 Speed{1, 1};       // metres a second
  float SpeedFactor = 1;  // on top, for code: a strong leak blows faster than a weak one
  Vec2 Size{0.1f, 0.1f};  // metres across; of meshes, a factor
  Vec2 Turn{0, 0};        // degrees; meshes turn about all axes
  Gradient Colors;        // each particle takes one of these

  // --- how they go on ---
  Vec2 Spin{0, 0};    // degrees a second
  float Gravity = 0;  // 1 falls like a stone
  float Drag = 0;     // part of the speed lost a second
  Vec3 Wind;          // metres a second, on top of their own
  Vec3 Center;        // what RadialSpeed points away from, in the object's space
  float RadialSpeed = 0;
  Curve SizeOverLife;  // a factor over the life from 0 to 1; no keys: 1
  Gradient ColorOverLife;

  // --- how they look ---
  Int2 Tiles{1, 1};               // pictures in the texture, shown one after the other over the life
  float Stretch = 0;              // longer along the way by this many metres for each metre a second
  bool InWorld = true;            // they stay behind when the object moves
  std::vector<Ref<Mesh>> Meshes;  // instead of flat pictures

  void Play();             // from the start
  void Stop();             // gives off no more; what flies, flies on
  void Clear();            // ends all particles
  bool IsPlaying() const;  // gives off particles, or some are left; those below count
  void Emit(int count);
  void Shift(Vec3 way);  // moves all that fly
  void SetSpeedFactor(float factor) { SpeedFactor = factor; }

  struct Particle {
    Vec3 Position, Velocity;  // in the world, or in the object's space
    Vec3 Angles, Spins;       // degrees; flat pictures use z
    Vec3 Scale{1, 1, 1};
    Color Tint;
    float Age = 0, Life = 1;  // seconds
    int Mesh = 0;
  };
  void Emit(const Particle& particle);
  const std::vector<Particle>& Particles() const { return _particles; }

  Bounds LocalBounds() const override { return _bounds; }
  Bounds WorldBounds() const override { return InWorld ? _bounds : _bounds.Placed(Self()->World()); }
  ParticleEffect();
  static void Describe(Type<ParticleEffect>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  void Collect(DrawList& list) override;

 private:
  template <class Visit>
  static void EachBelow(const Object* object, Visit visit);
  void Begin();
  float Pick(Vec2 range) { return _random.Range(range.x, range.y); }
  void GiveOff(float from, float to);
  void Advance(float step);
  void CollectMeshes(DrawList& list);

  std::vector<Particle> _particles;
  RandomSource _random;
  Bounds _bounds;
  float _time = 0;  // since Play
  float _owed = 0;  // parts of a particle that Rate has brought so far
  bool _playing = false;
};

}  // namespace engine
