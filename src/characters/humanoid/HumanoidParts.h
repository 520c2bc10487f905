#pragma once

// A humanoid with all the parts that its hub names, for source files that reach through one to the next.
#include "characters/animation/HumanoidAnimation.h"
#include "characters/animation/WeaponAnimatorController.h"
#include "characters/combat/HumanoidCombatController.h"
#include "characters/combat/HumanoidCoverController.h"
#include "characters/combat/HumanoidEquipController.h"
#include "characters/combat/HumanoidLookOutController.h"
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/covers/Shelter.h"
#include "characters/covers/WayPoint.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/humanoid/HumanoidInput.h"
#include "characters/rig/HumanoidBody.h"
#include "characters/rig/HumanoidIK.h"
#include "characters/rig/HumanoidLayersConfigSO.h"
#include "engine/animation/Animator.h"
#include "items/carried/Inventory.h"
