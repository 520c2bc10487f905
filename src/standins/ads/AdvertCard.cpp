/*
 * Shows one catalogue item for a set time while the game is paused and believes itself in the
 * background. Play takes the game away, OnFrame moves the card on by real time, and End gives the
 * game back and tells the caller. _ended also marks a card that is playing: without it OnFrame and
 * CloseEarly do nothing.
 */
#include "standins/ads/AdvertCard.h"

#include "core/startup/AppContext.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/PurchasesManager.h"
#include "weapons/base/WeaponDataSO.h"

void AdvertCard::Describe(Type<AdvertCard>& type) {
  type.Base<StandinWindow>();
  type.Field("Picture", &AdvertCard::Picture);
  type.Field("Glow", &AdvertCard::Glow);
  type.Field("Progress", &AdvertCard::Progress);
  type.Field("ItemName", &AdvertCard::ItemName);
  type.Field("About", &AdvertCard::About);
  type.Field("Countdown", &AdvertCard::Countdown);
  type.Field("RewardedOnly", &AdvertCard::RewardedOnly);
  type.Operation("CloseEarly", &AdvertCard::CloseEarly);
}

void AdvertCard::Play(float seconds, bool rewarded, std::function<void(bool)> ended) {
  // The lower limit also keeps Advance from dividing by zero.
  _length = engine::Clamp(seconds, 0.1f, 30.f);
  _rewarded = rewarded;
  _ended = std::move(ended);
  RewardedOnly->SetActive(rewarded);
  ShowNextItem();
  // Sets bar, number and size before the first frame.
  Advance(0);
  GameTime::AddPauseRequest(&_pause);
  engine::Frame::FocusApp(false);
  engine::Frame::PauseApp(true);
}

static bool IsOwned(const WeaponDataSO* item) {
  const Ref<AppContext> app = AppContext::Instance;
  return app && app->Purchases && app->Purchases->IsPurchased(item->Key);
}

// The weapons that are worth wishing for take turns. Without a catalogue the template's own words stay.
void AdvertCard::ShowNextItem() {
  constexpr std::string_view TurnKey = "Standins.AdvertTurn";
  std::vector<WeaponDataSO*> items = ItemsRepository::GetAllFromType<WeaponDataSO>();
  std::erase_if(items, [](const WeaponDataSO* item) {
    return !item->ShopData.IsActive || !item->Icon || item->ShopData.RarityType == ItemRarityTypes::COMMON;
  });
  // Owned items go only while there is one that isn't owned; a player who has them all still sees
  // a card.
  if (!std::ranges::all_of(items, IsOwned)) std::erase_if(items, IsOwned);
  if (items.empty()) return;
  // The remainder is taken on reading because the list can shrink between cards. A stored 5 gives
  // item 0 of five, but item 2 of three.
  const size_t turn = size_t(engine::Preferences::GetInt(TurnKey)) % items.size();
  engine::Preferences::SetInt(TurnKey, int(turn + 1));
  const WeaponDataSO& item = *items[turn];
  Picture->Sprite = item.Icon;
  ItemName->SetText(item.ShopData.Name);
  About->SetText(item.ShopData.Description);
  // The rarity's colour brings its own alpha, so the template's is put back.
  const float strength = Glow->Color.a;
  Glow->Color = item.ShopData.GetRarityColor();
  Glow->Color.a = strength;
}

void AdvertCard::OnFrame() {
  if (!_ended) return;
  if (!GameTime::IsPaused()) GameTime::AddPauseRequest(&_pause);  // a new scene has come under it
  if (!_gameIsAway) engine::Frame::PauseApp(true);                // the window was hidden and shown again
  Advance(Clock::RealStep());
  if (_time >= _length) End(true);
}

void AdvertCard::Advance(float seconds) {
  _time += seconds;
  const float done = std::min(1.f, _time / _length);
  Progress->FillAmount = done;
  // Two seconds into five, the bar stands at 0.4, the number at 3 and the scale at 0.94. The
  // number doesn't fall below 1.
  Countdown->SetNumber(std::max(1, int(std::ceil(_length - _time))));
  Picture->Self()->SetLocalScale(Vec3::One * (0.9f + 0.1f * done));
}

void AdvertCard::CloseEarly() {
  if (_rewarded && _ended) End(false);
}

void AdvertCard::End(bool watched) {
  Dismiss();
  GameTime::RemovePauseRequest(&_pause);
  engine::Frame::PauseApp(false);
  engine::Frame::FocusApp(true);
  // Emptied before the call, so the card already counts as finished while the callback runs, and
  // called last, when the game has been given back.
  std::exchange(_ended, nullptr)(watched);
}
