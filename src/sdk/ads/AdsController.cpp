/*
 * Switches on the loading of rewarded videos; RewardAds has to be assigned before Init.
 */
#include "sdk/ads/AdsController.h"

void AdsController::Init() { RewardAds->SetCanLoad(true); }
