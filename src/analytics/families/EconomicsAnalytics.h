/*
 * Lays out the path of a currency event: static calls for the game, a service that spreads them,
 * and a base class for providers that turns them into named events. Service and provider share
 * IEconomicsNotices, so both offer the same two sends. The service also holds the balance, which
 * providers fetch at sending time through GetCachedBalance.
 */
#pragma once

#include "analytics/framework/AnalyticsFamily.h"

// The family of what is earned and spent in the game's own currencies.

struct VirtualCurrencyAnalyticsParams {
  std::string Name, Category, Placement;
  // Signed, unlike Value, so it can be below zero; a negative amount given to Value would wrap to
  // a huge one.
  int CurrentValue = 0;
  uint32_t Value = 0;
  std::string Type;

  // Empty texts and zeros are included too; the balance isn't among them and is added later by
  // SendCurrencyEvent.
  EventProperties CreateProperties() const;
};

using CurrenciesBalance = std::map<std::string, int>;

class IEconomicsNotices {
 public:
  virtual ~IEconomicsNotices() = default;
  virtual void SendVirtualCurrencySpend(const VirtualCurrencyAnalyticsParams& currencyParams,
                                        const AnalyticsEventCustomParameters& customParams) = 0;
  virtual void SendVirtualCurrencyEarn(const VirtualCurrencyAnalyticsParams& currencyParams,
                                       const AnalyticsEventCustomParameters& customParams) = 0;
};
// Adds nothing but a type of its own, by which NotifyProviders is told which providers to call.
class IEconomicsAnalytics : public IEconomicsNotices {};

class IEconomicsAnalyticsService : public IEconomicsNotices {
 public:
  // While there is one, the events of currencies and of levels carry it as "balance".
  virtual void SetCurrenciesBalance(CurrenciesBalance balance) = 0;
  // Gives a copy, so changing it doesn't change the stored balance.
  virtual CurrenciesBalance GetCurrenciesBalance() const = 0;
};

class EconomicsAnalyticsService : public IEconomicsAnalyticsService {
 public:
  void SendVirtualCurrencySpend(const VirtualCurrencyAnalyticsParams& currencyParams,
                                const AnalyticsEventCustomParameters& customParams) override;
  void SendVirtualCurrencyEarn(const VirtualCurrencyAnalyticsParams& currencyParams,
                               const AnalyticsEventCustomParameters& customParams) override;
  // Replaces the whole map: after {"coins": 5}, setting {"gems": 2} leaves no coins.
  void SetCurrenciesBalance(CurrenciesBalance balance) override { _currenciesBalance = std::move(balance); }
  CurrenciesBalance GetCurrenciesBalance() const override { return _currenciesBalance; }

 private:
  CurrenciesBalance _currenciesBalance;
};

// The same for the game to call; nothing happens before the SDK has bound the family.
class EconomicsEvents {
 public:
  static void SendVirtualCurrencySpend(const VirtualCurrencyAnalyticsParams& currencyParams,
                                       const AnalyticsEventCustomParameters& customParams = {});
  static void SendVirtualCurrencyEarn(const VirtualCurrencyAnalyticsParams& currencyParams,
                                      const AnalyticsEventCustomParameters& customParams = {});
  static void SetCurrenciesBalance(CurrenciesBalance balance);
  static CurrenciesBalance GetCurrenciesBalance();
};

// Sets "balance", unless it is empty.
void AttachBalance(EventProperties& properties, const CurrenciesBalance& balance);

class AbstractEconomicsAnalytics : public ProviderAnalytics, public IEconomicsAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void SendVirtualCurrencySpend(const VirtualCurrencyAnalyticsParams& currencyParams,
                                const AnalyticsEventCustomParameters& customParams) override {
    SendCurrencyEvent("virtual_currency_spend", currencyParams, customParams);
  }
  void SendVirtualCurrencyEarn(const VirtualCurrencyAnalyticsParams& currencyParams,
                               const AnalyticsEventCustomParameters& customParams) override {
    SendCurrencyEvent("virtual_currency_earn", currencyParams, customParams);
  }

 protected:
  // A provider may override this to take the balance from elsewhere; by default it asks the bound
  // family anew for each event.
  virtual CurrenciesBalance GetCachedBalance() const { return EconomicsEvents::GetCurrenciesBalance(); }

 private:
  void SendCurrencyEvent(const std::string& eventName, const VirtualCurrencyAnalyticsParams& currencyParams,
                         const AnalyticsEventCustomParameters& customParams) const;
};
