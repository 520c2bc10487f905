#include "Game.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPRuntimeWaypoint.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "teammatch/manager/PVPItemCatalog.h"

void RegisterTeamMatch() {
  Types::Add<PVPBotEquipmentPresets, PVPItemCatalog>();
  Types::Add<PVPmanager, PVPFlagCaptureZone, PVPGrenadeTracker>();
  Types::Add<PVPPlayerController, PVPFakePlayerAI, PVPWaypointSettings, PVPRuntimeWaypoint>();
}
