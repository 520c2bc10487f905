/*
 * Hangs charms on weapons and makes them swing. CharmPoint takes over a charm, has its CharmObject
 * hung on Place and tells the CharmJoint where the centre of mass lies. CharmJoint then swings its
 * object as a pendulum in late frames, while CharmPhysics tilts a link by the speed of its own
 * object.
 */
#include "items/carried/Charm.h"

#include "engine/physics/Physics.h"

using engine::Clamp;

// --- CharmJoint ---
void CharmJoint::OnLateFrame() {
  float step = Clock::GameStep();
  if (step <= 0 || CenterOfMass == Vec3::Zero) return;
  // Last frame's swing has to go first: arm is measured in the rest pose, or the turns would add
  // up.
  Self()->SetLocalRotation(_rest);
  Vec3 pivot = Self()->Position(), arm = Self()->VectorToWorld(CenterOfMass);
  if (!std::exchange(_hanging, true)) {
    _bob = pivot + arm;
    _velocity = {};
  }
  // The mass moves freely from its old place in the world, then is brought back to the arm's
  // length from the pivot. A moved pivot so leaves it behind, which makes the swing. With Damping
  // 4 and a step of 0.02 seconds, e^-0.08 keeps 92% of the speed.
  Vec3 free = _bob + (_velocity * std::exp(-Damping * step) + engine::Physics::Gravity * step) * step;
  Vec3 held = pivot + (free - pivot).Normalized() * arm.Length();
  _velocity = (held - _bob) / step;
  _bob = held;
  Self()->SetRotation(Quat::FromTo(arm, held - pivot) * Self()->Rotation());
}

void CharmJoint::Describe(Type<CharmJoint>& type) {
  type.LateOrder(engine::Order::Followers);
  type.Field("CenterOfMass", &CharmJoint::CenterOfMass);
  type.Field("Damping", &CharmJoint::Damping);
}

// --- CharmObject ---
void CharmObject::Configurate(Object* place) {
  Self()->SetParent(place);
  ItemConnectPoint::Align(Self(), ConnectPoint.Get());
}

void CharmObject::Describe(Type<CharmObject>& type) {
  type.Field("ConnectPoint", &CharmObject::ConnectPoint);
  type.Field("COM", &CharmObject::COM);
}

// --- CharmPoint ---
void CharmPoint::AttachCharm(Object* charm) {
  _charm = charm;
  Self()->SetActive(charm);
  if (!charm) return;
  auto* model = charm->Get<CharmObject>();
  if (!model) return Log::Error("CharmObject component not exist");
  model->Configurate(Place.Get());
  // Measured after Configurate, which moves the model to its place.
  if (GetJoint) GetJoint->CenterOfMass = Place->ToLocal(model->GetCOM()->Position());
}

void CharmPoint::RemoveCharm() {
  Self()->SetActive(false);
  OnDestroy();
}

void CharmPoint::OnDestroy() {
  // Emptying _charm lets this run twice, from RemoveCharm and at the component's own end.
  if (_charm) Object::Destroy(std::exchange(_charm, nullptr).Get());
}

void CharmPoint::Describe(Type<CharmPoint>& type) {
  type.Field("Place", &CharmPoint::Place);
  type.Field("GetJoint", &CharmPoint::GetJoint);
}

// --- CharmPhysics ---
void CharmPhysics::OnFrame() {
  constexpr float Fastest = 10;  // metres a second
  float step = Clock::GameStep();
  if (step <= 0 || !Link) return;
  Vec3 position = Self()->Position();
  _velocity += (position - std::exchange(_lastPosition, position)) / step;
  // The speed in the object's own axes. At 5 degrees a unit, 3 along z swing the link by 15
  // degrees.
  Vec3 local = Self()->ToLocal(position + _velocity);
  if (local.Length() > Fastest) local = local.Normalized() * Fastest;

  bool upright = engine::Angle(Self()->Up(), Vec3::Up) <= 90;
  // Set in the world first, so that the link hangs level however the object tilts; read back as
  // local angles, this is the base for the swing.
  Link->SetAngles({0, Self()->Angles().y - (upright ? 0 : 180), 0});
  Vec3 hanging = Link->LocalAngles();
  if (hanging.z > 180) hanging.z = 0;
  Vec3 swing = local * AngleMultiplier;
  Link->SetLocalRotation(Quat::Euler(hanging) * Quat::Euler(Clamp(swing.z, -90.f, 90.f), Clamp(swing.y, -5.f, 5.f),
                                                            Clamp(-swing.x, 0.f, 90.f)));
  _velocity = engine::SmoothDamp(_velocity, Vec3::Zero, _velocitySpeed, SmoothDamp, step);
}

void CharmPhysics::Describe(Type<CharmPhysics>& type) {
  type.Field("Link", &CharmPhysics::Link);
  type.Field("AngleMultiplier", &CharmPhysics::AngleMultiplier);
  type.Field("SmoothDamp", &CharmPhysics::SmoothDamp);
}
