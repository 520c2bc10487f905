#include "Game.h"
#include "sdk/AdsController.h"
#include "sdk/RateUsPopup.h"
#include "sdk/Tessaro.h"

void RegisterSdk() { Types::Add<TessaroBootstrap, AdsController, RewardAdsController, RateUsConfig, RateUsPopup>(); }
