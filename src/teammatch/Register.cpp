/*
 * Registers the team match's classes with the type registry in one call, grouped by role: presets
 * and the item catalogue, match management, the fighters' components, the screens, and the rest of
 * the user interface.
 */
#include "Game.h"
#include "teammatch/fighter/ComradeFader.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPRuntimeWaypoint.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "teammatch/manager/PVPItemCatalog.h"
#include "teammatch/ui/PVPFlagCaptureUI.h"
#include "teammatch/ui/PVPFlankWarning.h"
#include "teammatch/ui/PVPKillLogUI.h"
#include "teammatch/ui/PVPMatchClockUI.h"
#include "teammatch/ui/PVPMatchStatsUI.h"
#include "teammatch/ui/PVPMenu.h"
#include "teammatch/ui/PVPNameplateUI.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "teammatch/ui/PVPTeamAliveUI.h"
#include "teammatch/ui/PvpPlayerSearchView.h"
#include "teammatch/ui/PvpScreen.h"

// PvpConfigPreset, PVPmanager and PVPMatchStatsRowUI have no include of their own name above and
// come in through the other headers, so removing an include that looks idle can break these lists.
void RegisterTeamMatch() {
  Types::Add<PVPBotEquipmentPresets, PVPItemCatalog, PvpConfigPreset>();
  Types::Add<PVPmanager, PVPFlagCaptureZone, PVPGrenadeTracker>();
  Types::Add<PVPPlayerController, PVPFakePlayerAI, ComradeFader, PVPWaypointSettings, PVPRuntimeWaypoint>();
  Types::Add<PvpScreen, PvpPlayerSearchView, PVPMenu>();
  Types::Add<PVPPlayerUI, PVPFlankWarning, PVPNameplateUI, PVPTeamAliveUI, PVPKillLogUI, PVPFlagCaptureUI,
             PVPMatchClockUI, PVPMatchStatsUI, PVPMatchStatsRowUI>();
}
