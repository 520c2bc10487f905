#pragma once

#include "Common.h"

// Steers something towards an aim: from how far it is off, how that adds up, and how it changes.
class SimplePID {
 public:
  float Kp, Ki, Kd;
  float LastError = 0, P = 0, I = 0, D = 0;  // the last error, and what each part came to

  explicit SimplePID(float pFactor = 1, float iFactor = 0, float dFactor = 0.2f)
      : Kp(pFactor), Ki(iFactor), Kd(dFactor) {}

  float Update(float error, float dt) {  // dt in seconds, above 0
    D = (error - LastError) / dt;
    LastError = error;
    P = error;
    I += error * dt;
    return Kp * P + Ki * I + Kd * D;
  }

  static void Describe(Type<SimplePID>& type) {
    type.Field("Kp", &SimplePID::Kp);
    type.Field("Ki", &SimplePID::Ki);
    type.Field("Kd", &SimplePID::Kd);
  }
};
