/*
 * Init tells RewardAds that it may load; it shows nothing itself.
 */
#include "sdk/AdsController.h"

void AdsController::Init() { RewardAds->SetCanLoad(true); }
