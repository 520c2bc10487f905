/*
 * Lets an object trail its lead with a damped motion and passes each step on to what must go
 * along. Listeners of Moving hear of the step before the object has moved; then the load is
 * carried, and last the particle pieces are shifted.
 */
#include "world/trains/TrainBody.h"

#include "engine/physics/Carrying.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "world/trains/TrainOrder.h"

void TrainBody::OnStart() {
  for (engine::ParticleEffect* effect : Self()->GetAllInChildren<engine::ParticleEffect>(true))
    if (effect->InWorld && !effect->Meshes.empty()) _pieces.push_back(effect);
}

bool TrainBody::Holds(Vec3 place) const {
  const Vec3 within = Self()->ToLocal(place);
  // Nearest returns a place inside the box unchanged, so equality means that the box holds it.
  return Load().Nearest(within) == within;
}

void TrainBody::OnFrame() {
  const Vec3 from = Self()->Position();
  Vec3 to = engine::SmoothDamp(from, Lead->Position(), _velocity, Lag, Clock::GameStep());
  if (Distance(to, Lead->Position()) < 0.001f && _velocity.Length() < 0.001f)
    to = Lead->Position(), _velocity = {};  // else it would move, and wake its load, for seconds that nobody sees
  // Having been set exactly onto the lead, a resting train ends here and disturbs nothing.
  if (to == from) return;
  Moving.Raise(this, to - from);
  engine::MoveWithLoad(Self(), to - from, Load());
  for (const Ref<engine::ParticleEffect>& effect : _pieces)
    if (effect) effect->Shift(to - from);
}

void TrainBody::Describe(Type<TrainBody>& type) {
  type.Field("Lead", &TrainBody::Lead);
  type.Field("Lag", &TrainBody::Lag);
  type.Field("LoadCenter", &TrainBody::LoadCenter);
  type.Field("LoadSize", &TrainBody::LoadSize);
  type.FrameOrder(TrainOrder::Body);
}
