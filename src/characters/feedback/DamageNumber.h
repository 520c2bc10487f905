#pragma once

#include "core/control/PooledObject.h"

namespace engine {
class Text;
}

// How damage numbers fly: up and aside, while they fade.
struct DamageNumberAnimation {
  static DamageNumberAnimation Default() { return {}; }

  float Duration() const { return _duration; }
  Vec3 CreateInitialVelocity() const;  // by chance, within the cone
  Vec3 PositionAt(float seconds, Vec3 start, Vec3 velocity) const;
  float ScaleAt(float normalizedTime) const { return _scale.Evaluate(normalizedTime); }
  float AlphaAt(float normalizedTime) const { return _alpha.Evaluate(normalizedTime); }

  static void Describe(Type<DamageNumberAnimation>& type);

 private:
  float _duration = 0.75f;                        // seconds
  Vec2 _initialSpeedRange{1.25f, 1.75f};          // metres a second
  float _coneAngle = 30;                          // degrees from straight up
  float _gravity = 2;                             // metres a second squared
  Curve _scale{{0, 0.7f}, {0.2f, 1.1f}, {1, 1}};  // over its life from 0 to 1
  Curve _alpha{{0, 1}, {0.65f, 1}, {1, 0}};
};

// A number that rises from where somebody was hit. Its template is a canvas in the world with a text below it.
// DamageNumberSystem shows them.
class DamageNumber : public Component {
 public:
  void Play(int value, Vec3 position, std::optional<Color> color = {});  // none: the template's
  bool Tick(float deltaTime);                                            // true when it is over
  void Prepare();  // makes room for the longest number, so that later ones need none

  static void Describe(Type<DamageNumber>& type);

 protected:
  void OnCreate() override;

 private:
  void ApplyAnimation(float normalizedTime);

  DamageNumberAnimation _animation;
  Ref<engine::Text> _text;
  Ref<Object> _viewTransform;  // the camera that it faces
  Vec3 _baseScale = Vec3::One, _initialVelocity, _startPosition;
  Color _defaultColor;
  float _colorAlpha = 1, _elapsedTime = 0;
};

// The numbers made from one template.
class DamageNumberPool {
 public:
  DamageNumberPool(DamageNumber* prefab, Object* root, int capacity);  // the unused ones stand below root

  DamageNumber* Get() { return _numbers.Get(); }
  void Release(DamageNumber* number) { _numbers.Release(number); }
  void Prewarm(int count);  // until there are that many in all

 private:
  DamageNumber* CreateInstance();

  Ref<DamageNumber> _prefab;
  Ref<Object> _root;
  int _count = 0;
  ObjectPool<DamageNumber> _numbers;
};

// Shows damage numbers, without allocating once there are enough. A level has one; Prewarm and Spawn throw without it.
class DamageNumberSystem : public Component {
 public:
  static void Prewarm(DamageNumber* prefab, int count);
  static void Spawn(DamageNumber* prefab, Vec3 position, int value,
                    std::optional<Color> color = {});  // none: the template's

  static void Describe(Type<DamageNumberSystem>& type);

 protected:
  void OnEnable() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  struct ActiveNumber {
    Ref<DamageNumber> Instance;
    DamageNumberPool* Pool;
  };
  DamageNumberPool& PoolOf(DamageNumber* prefab, int capacity);

  static Ref<DamageNumberSystem> _instance;
  std::unordered_map<uint32_t, std::unique_ptr<DamageNumberPool>> _pools;  // by the template's id
  std::vector<ActiveNumber> _activeNumbers;
};
