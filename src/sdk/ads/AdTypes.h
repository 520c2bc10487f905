#pragma once

#include <functional>

#include "Common.h"

// Bits; settings name several at once.
enum class AdType { None = 0, RewardedVideo = 1, Interstitial = 2, Banner = 4 };
constexpr auto EnumNames(AdType) {
  return std::to_array<EnumName>({{"None", 0},
                                  {"RewardedVideo", 1},
                                  {"Interstitial", 2},
                                  {"RewardedVideo, Interstitial", 3},
                                  {"Banner", 4},
                                  {"RewardedVideo, Banner", 5},
                                  {"Interstitial, Banner", 6},
                                  {"RewardedVideo, Interstitial, Banner", 7}});
}
constexpr AdType operator|(AdType a, AdType b) { return AdType(int(a) | int(b)); }
constexpr AdType Without(AdType types, AdType others) { return AdType(int(types) & ~int(others)); }
constexpr bool Includes(AdType types, AdType wanted) { return (types | wanted) == types; }

inline constexpr AdType EachAdType[] = {AdType::RewardedVideo, AdType::Interstitial, AdType::Banner};
inline constexpr AdType AllAdTypes = AdType::RewardedVideo | AdType::Interstitial | AdType::Banner;

// How a step of an advert ended. Skip: the player closed a rewarded video before its end.
enum class AdActionResultType { Unknown = -1, Error = 0, Success = 1, Skip = 2, NoInternet = 3, NotAvailable = 4 };
constexpr auto EnumNames(AdActionResultType) {
  return std::to_array<EnumName>(
      {{"Unknown", -1}, {"Error", 0}, {"Success", 1}, {"Skip", 2}, {"NoInternet", 3}, {"NotAvailable", 4}});
}
constexpr bool WasShown(AdActionResultType result) {
  return result == AdActionResultType::Success || result == AdActionResultType::Skip;
}

// Why one type of advert stands in for another: that one has nothing loaded, or this one pays more.
enum class AdReplacementType { None = 0, NoFill = 1, Revenue = 2 };
constexpr auto EnumNames(AdReplacementType) {
  return std::to_array<EnumName>({{"None", 0}, {"NoFill", 1}, {"Revenue", 2}});
}

// Gets the one answer to a request, maybe before the request returns. May be empty.
using AdResultCallback = std::function<void(AdActionResultType)>;
inline void Answer(const AdResultCallback& callback, AdActionResultType result) {
  if (callback) callback(result);
}
