#pragma once

// A humanoid with all the parts that its hub names, for source files that reach through one to the next.
#include "characters/Humanoid.h"
#include "characters/HumanoidAnimation.h"
#include "characters/HumanoidBody.h"
#include "characters/HumanoidCombatController.h"
#include "characters/HumanoidCoverController.h"
#include "characters/HumanoidEquipController.h"
#include "characters/HumanoidIK.h"
#include "characters/HumanoidInput.h"
#include "characters/HumanoidLayersConfigSO.h"
#include "characters/HumanoidLookOutController.h"
#include "characters/HumanoidWeaponsController.h"
#include "characters/WeaponAnimatorController.h"
#include "engine/animation/Animator.h"
#include "items/Inventory.h"
#include "world/Shelter.h"
#include "world/WayPoint.h"
