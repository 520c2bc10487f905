#pragma once

#include "engine/physics/Rigidbody.h"

class btGeneric6DofSpring2Constraint;

namespace engine {

namespace detail {
struct Link;
}

// Ties the body on its object to another one, or to the world. How the two stand to each other when the joint is
// created is its pose of rest: a ragdoll's joints are made in the skeleton's own pose, whatever the soldier does when
// he dies.
class Joint : public Component {
 public:
  Ref<Rigidbody> Connected;  // none: the world
  Vec3 Anchor;               // the point that both share, in the object's space
  Vec3 Axis = Vec3::Right;   // what it turns about, in the object's space
  bool Collides = false;     // whether the two bodies bump into each other

  static void Describe(Type<Joint>& type);

 protected:
  Joint() = default;
  virtual void Tune(btGeneric6DofSpring2Constraint& constraint) const = 0;  // by its fields, before each step
  virtual Vec3 SecondAxis() const { return Vec3::Up; }
  virtual bool Projects() const { return false; }
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Simulation;
  void FindRest();

  Pose _rest;            // the object's pose of rest, seen from the connected body's object or the world
  uint32_t _restOf = 0;  // the connected body that it was seen from
  bool _found = false;
  detail::Link* _link = nullptr;
};

// Springs pull with Spring newton metres for each radian and brake with Damper newton metres for each radian a second.
struct LimitSpring {
  float Spring = 0;  // 0: the limit is hard
  float Damper = 0;
  static void Describe(Type<LimitSpring>& type);
};

// A shoulder or a hip: twists about Axis and swings about the two others, all within limits.
class CharacterJoint : public Joint {
 public:
  Vec3 SwingAxis = Vec3::Up;             // Swing1 turns about it, Swing2 about the third axis
  float LowTwist = -20, HighTwist = 70;  // degrees from the pose of rest
  float Swing1 = 40, Swing2 = 40;        // degrees to either side
  LimitSpring TwistSpring, SwingSpring;
  // Newton metres that brake it while it turns fast. A fifth is left when it stands still: all would hold a limb up in
  // the air. Without, one that hangs down swings for long.
  float Friction = 0;
  bool Projection = false;  // puts the bodies back together when a hard hit tears them apart

  static void Describe(Type<CharacterJoint>& type);

 protected:
  void Tune(btGeneric6DofSpring2Constraint& constraint) const override;
  Vec3 SecondAxis() const override { return SwingAxis; }
  bool Projects() const override { return Projection; }
};

// A door: turns about Axis alone.
class HingeJoint : public Joint {
 public:
  bool UseLimits = false;
  float Low = 0, High = 0;  // degrees from the pose of rest
  bool UseSpring = false;
  LimitSpring Spring;
  float Target = 0;  // degrees: where the spring pulls to

  float Angle() const;  // degrees from the pose of rest
  void SetTarget(float degrees) { Target = degrees; }

  static void Describe(Type<HingeJoint>& type);

 protected:
  void Tune(btGeneric6DofSpring2Constraint& constraint) const override;
};

}  // namespace engine
