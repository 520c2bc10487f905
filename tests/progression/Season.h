#pragma once

#include "core/attention/AppNotifications.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/daily/DailyMissionsManager.h"
#include "tests/shop/Outfitting.h"

// The real menu with a player who has reached the depot, with 450 money and 40 gold. He has seen the pass's
// introduction and the yard's offer, so that nothing comes up by itself.
class Season : public Outfitting {
 protected:
  void SetUp() override {
    Become("depot");
    Preferences::SetInt("Tutorial_BattlePass", 1);
    Preferences::SetInt("SpecialOffer_Yard_OfferCaller_MissionComplete0", 1);
    Preferences::Flush();
    Preferences::Finish();
    Outfitting::SetUp();
  }

  static BattlePassModule::BattlePass& Pass() {
    return *BattlePassModule::BattlePassManager::OfPlayer()->ActiveBattlePass;
  }
  static DailyMissionsManager& Daily() { return *DailyMissionsManager::OfPlayer(); }
  static bool Lit(std::string_view badge) { return AppNotifications::Instance->IsActive(badge); }
  static void ComeBack() { Scenes::Load("MainMenu"), RunFor(1.5f); }

  static Value StoredPreferences() {
    Preferences::Finish();
    return ReadJson(ReadFile(Preferences::Folder() / "preferences.json"));
  }
  static int StoredMoney() {
    const AppData data = OnDisk();
    for (const auto& currency : data.Wallet->Currencies)
      if (currency.Id == "money") return int(currency.Value);
    return 0;
  }

  // Taps it in two frames running. Were the program killed after any frame, the disk would hold the claim and its pay
  // or neither; in the end it holds both.
  static void ClaimAtOnce(const std::string& button, const std::function<bool()>& claimed,
                          const std::function<bool()>& paidOnce) {
    const Ui::Reach reach = Ui::CenterOf(At(button));
    ASSERT_TRUE(reach.Tappable) << button << ": " << reach.Why;
    ASSERT_FALSE(claimed());
    for (int frame = 0; frame < 8; ++frame) {
      if (frame < 4) frame % 2 ? Input::Release(0) : Input::Press(0, reach.Pixel);
      Frame::Run();
      ASSERT_EQ(claimed(), paidOnce()) << "after frame " << frame;
    }
    EXPECT_TRUE(claimed());
    Rest();
  }

  const std::string Extras = "/Menu/Safe/Pages/Missions/Extras/";
};
