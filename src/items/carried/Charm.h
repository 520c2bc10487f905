#pragma once

#include "items/carried/Item.h"

// Lets its object dangle from its own origin like a pendulum.
class CharmJoint : public Component {
 public:
  Vec3 CenterOfMass;  // of what hangs on it, in its own space; zero: it keeps still
  float Damping = 4;  // share of the swing lost a second, as in e^-Damping

  static void Describe(Type<CharmJoint>& type);

 protected:
  void OnCreate() override { _rest = Self()->LocalRotation(); }
  void OnEnable() override { _hanging = false; }
  void OnLateFrame() override;

 private:
  Quat _rest;
  Vec3 _bob, _velocity;  // of the centre of mass, in the world
  bool _hanging = false;
};

// Stands on the model of a charm.
class CharmObject : public Component {
 public:
  Ref<ItemConnectPoint> ConnectPoint;  // its ring
  Ref<Object> COM;                     // its centre of mass; may be none

  void Configurate(Object* place);  // hangs it there by its ring
  Object* GetCOM() const { return COM ? COM.Get() : Self(); }

  static void Describe(Type<CharmObject>& type);
};

// Where a charm hangs on a weapon. Its object is shown only while one does.
class CharmPoint : public Component {
 public:
  Ref<Object> Place;
  Ref<CharmJoint> GetJoint;

  void AttachCharm(Object* charm);  // which it owns from now on
  void RemoveCharm();

  static void Describe(Type<CharmPoint>& type);

 protected:
  void OnDestroy() override;

 private:
  Ref<Object> _charm;
};

// Swings a link inside a charm when the charm is moved.
class CharmPhysics : public Component {
 public:
  Ref<Object> Link;           // a child
  float AngleMultiplier = 5;  // degrees for each metre a second
  float SmoothDamp = 0.2f;    // seconds in which it settles

  static void Describe(Type<CharmPhysics>& type);

 protected:
  void OnEnable() override { _lastPosition = Self()->Position(); }
  void OnFrame() override;

 private:
  Vec3 _velocity, _lastPosition, _velocitySpeed;
};
