/*
 * Puts a humanoid into a cover in one call, which runs by itself at the start if Auto is set, or
 * from outside through the operation Set.
 */
#include "characters/humanoid/HumanoidShelterSetter.h"

#include "characters/humanoid/HumanoidParts.h"

void HumanoidShelterSetter::OnStart() {
  if (Auto) Set();
}

void HumanoidShelterSetter::Set() {
  if (DisableMotion) Target->Motion->Disable();
  // Needs both flags; one alone moves nothing. It comes before EnterCover, so that he already
  // stands at the cover's pose when he enters it.
  if (ApplyPosition && ApplyRotation) Target->Self()->SetPose(Shelter->Self()->Position(), Shelter->Self()->Rotation());
  Target->CombatController->Cover->EnterCover(Shelter.Get(), ForceShelterApply);
}

void HumanoidShelterSetter::Describe(Type<HumanoidShelterSetter>& type) {
  type.Field("Target", &HumanoidShelterSetter::Target);
  type.Field("Shelter", &HumanoidShelterSetter::Shelter);
  type.Field("Auto", &HumanoidShelterSetter::Auto);
  type.Field("DisableMotion", &HumanoidShelterSetter::DisableMotion);
  type.Field("ApplyPosition", &HumanoidShelterSetter::ApplyPosition);
  type.Field("ApplyRotation", &HumanoidShelterSetter::ApplyRotation);
  type.Field("ForceShelterApply", &HumanoidShelterSetter::ForceShelterApply);
  type.Operation("Set", &HumanoidShelterSetter::Set);
}
