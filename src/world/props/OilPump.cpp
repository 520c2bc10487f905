/*
 * Gives the animator a random cycle offset once, when the pump is created.
 */
#include "world/props/OilPump.h"

#include "engine/animation/Animator.h"

void OilPump::OnCreate() { PumpAnimator->SetFloat("MainCycleOffset", Random::Value()); }

void OilPump::Describe(Type<OilPump>& type) { type.Field("PumpAnimator", &OilPump::PumpAnimator); }
