#include "Game.h"
#include "characters/AnimatorClipListSO.h"
#include "characters/AnimatorEventsReader.h"
#include "characters/AnimatorParameterSetter.h"
#include "characters/AnimatorStateEvent.h"
#include "characters/ArmorDataSO.h"
#include "characters/HumanoidCoverStateBehaviour.h"
#include "characters/HumanoidLookOutStateBehaviour.h"
#include "characters/MotionDataSO.h"
#include "characters/RootmotionHook.h"

void RegisterCharacters() {
  Types::Add<ArmorDataSO, ArmorAbsorptionTableSO>();
  Types::Add<AnimatorClipListSO, MotionDataSO>();
  Types::Add<AnimatorEventsListener, AnimatorEventsReader, AnimatorParameterSetter, RootmotionHook>();
  Types::Add<AnimatorStateEvent, HumanoidCoverStateBehaviour, HumanoidLookOutStateBehaviour>();
}
