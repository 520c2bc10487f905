/*
 * Holds a load back until the settings allow the type, and gives the sources their priority and
 * the shared part of their notices. LoadAd starts a routine that waits for IsAdCanBeLoaded and
 * then calls StartLoadingAd, where derived sources ask their service.
 */
#include "sdk/ads/providers/AdvertisingSource.h"

#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

// --- AdsLoader -------------------------------------------------------------------------------------------------------
IRoutineRunner& AdsLoader::Runner() { return *Tessaro::ServiceLocator().Resolve<IRoutineRunner>(); }
std::string AdsLoader::SourceName() const { return NameOfType(typeid(*this)); }

void AdsLoader::LoadAd() {
  if (_allowanceWait) return Tessaro::Logger().LogInfo(SourceName() + " LoadAd already was requested");
  Tessaro::Logger().LogInfo(SourceName() + " LoadAd requested");
  _allowanceWait = Runner().Run(LoadWhenAllowed());
}

Routine AdsLoader::LoadWhenAllowed() {
  co_await Until([this] { return IsAdCanBeLoaded(); });
  StartLoadingAd();
}

bool AdsLoader::IsAdCanBeLoaded() const {
  const AdvertisingSettings& settings = AdvertisingSettings::Instance();
  // Either is enough: automatic loading for all types, or this type among the active ones.
  return settings.IsAdAutoLoadingEnabled || Includes(settings.ActiveLoadingAdModules, AdType());
}

void AdsLoader::StartLoadingAd() {
  Tessaro::Logger().LogInfo(format("{} LoadAd {} loading available => mediation request", SourceName(),
                                   EnumerationsUtility::GetName(AdType())));
  // Lets LoadAd accept the next request. An override that doesn't call this base method leaves
  // later calls stopped at "already was requested".
  _allowanceWait = {};
}

// --- AdvertisingSourceBase -------------------------------------------------------------------------------------------
void AdvertisingSourceBase::SetPriority(AdvertisingPriority priority) {
  // The value is stored before the event, because the provider sorts again by Priority() when it
  // hears it. Setting the same priority raises nothing.
  if (std::exchange(_priority, priority) != priority) PriorityChanged.Raise(priority);
}

AdActionParams AdvertisingSourceBase::BuildParams(AdActionResultType result) const {
  AdActionParams ad;
  ad.AdType = AdType();
  ad.ActionResultType = result;
  ad.MediationName = ServiceName();
  // Comes from the last RememberShow, so a notice about a load carries the placement of the
  // previous show, or an empty one before the first.
  ad.Placement = Events.Data.CachedPlacement;
  return ad;
}

// Has to precede the notices of the show: Invoke_OnAdTryShow copies both values from Data into its
// parameters.
void AdvertisingSourceBase::RememberShow(const AdShowParameters& parameters) {
  Events.Data.AdReplacementData = parameters.AdReplacementData;
  Events.Data.CachedPlacement = parameters.Placement;
}
