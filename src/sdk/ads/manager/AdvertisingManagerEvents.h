/*
 * Declares one object with two sides: sources and mediators are joined to it through the collector
 * interface, and listeners subscribe through the events interface.
 */
#pragma once

#include "sdk/ads/manager/IAdvertisingManagerEvents.h"

class AdSourceEvents;
class IAdvertisingManager;
class IInitializable;

// Gathers the notices of all sources and mediators.
class IAdvertisingEventsCollector {
 public:
  virtual ~IAdvertisingEventsCollector() = default;
  virtual void AddAdvertisingEventsSource(AdSourceEvents& source) = 0;
  virtual void AddInitializationEvent(IInitializable& service) = 0;
};

class AdvertisingManagerEvents : public IAdvertisingManagerEvents, public IAdvertisingEventsCollector {
 public:
  // Keeps a reference, so the manager must live longer. It is asked for its mask only when an
  // event arrives, so it need not be initialized yet.
  explicit AdvertisingManagerEvents(const IAdvertisingManager& manager) : _manager(manager) {}
  void AddAdvertisingEventsSource(AdSourceEvents& source) override;
  void AddInitializationEvent(IInitializable& service) override;

 private:
  bool IsFullScreen(const AdActionParams& ad) const;
  void OnTryShow(AdActionParams& ad);
  void OnOpened(AdActionParams& ad);
  void OnClosed(AdActionParams& ad);

  const IAdvertisingManager& _manager;
};
