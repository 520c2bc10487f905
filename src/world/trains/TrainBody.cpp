#include "world/trains/TrainBody.h"

#include "engine/physics/Carrying.h"
#include "world/trains/TrainOrder.h"

void TrainBody::OnFrame() {
  const Vec3 from = Self()->Position();
  const Vec3 to = engine::SmoothDamp(from, Lead->Position(), _velocity, Lag, Clock::GameStep());
  if (to != from) engine::MoveWithLoad(Self(), to - from, {LoadCenter, LoadSize / 2});
}

void TrainBody::Describe(Type<TrainBody>& type) {
  type.Field("Lead", &TrainBody::Lead);
  type.Field("Lag", &TrainBody::Lag);
  type.Field("LoadCenter", &TrainBody::LoadCenter);
  type.Field("LoadSize", &TrainBody::LoadSize);
  type.FrameOrder(TrainOrder::Body);
}
