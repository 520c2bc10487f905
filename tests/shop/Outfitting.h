/*
 * Starts the real main menu for a new player and gives tests the means to tap, look, pay and read
 * the save. SetUp plays the menu, then listens to the wallet, and TearDown judges what was logged
 * since. Touch is the usual step: it checks that the finger can reach a control, taps it and waits
 * for the screens to rest.
 */
#pragma once

#include "core/save/AppData.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "missions/campaign/LocationsService.h"
#include "shop/equipment/EquipmentScreen.h"
#include "shop/pages/Till.h"
#include "tests/StartUp.h"
#include "tests/engine/ui/UiTest.h"

using GamePurchases::TransactionData;

// The real menu with a new player, who has 500 money and 10 gold. Nothing may log a warning or an error.
class Outfitting : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    Play("MainMenu");
    Frame::Run(60);
    Till::Wallet().UpdateEvent.Add(nullptr, [this](TransactionData record) {
      // Earnings are left out, so Charges lists purchases alone, one after the other until a test
      // clears it.
      if (record.TransactionType == TransactionData::TransactionTypes::spend)
        Charges += format("{} {} for {} at {}; ", record.Value, record.CurrencyType, record.Product, record.Source);
    });
    Till::Wallet().NotEnoughEvent.Add(nullptr, [this](int, int, std::string) { ++Shortages; });
    // Comes last, so messages from the menu's start don't count against the test.
    Logged.Messages.clear();
  }
  void TearDown() override {
    for (const LogMessage& message : Logged.Messages)
      EXPECT_EQ(message.Level, LogLevel::Info) << message.Text << " " << message.Context;
  }

  // The key has to be in the repository, since the result is dereferenced without a check.
  static ItemDataSO* Item(std::string_view key) {
    Ref<ItemDataSO> item;
    ItemsRepository::GetFromKey(key, item);
    return &*item;
  }
  static bool Owns(std::string_view key) { return ItemsRepository::Availability->IsPurchased(Item(key)); }
  static void SetPurse(int money, int gold) {
    Till::Wallet().SetSystem("money", money);
    Till::Wallet().SetSystem("gold", gold);
  }
  static std::pair<int, int> Purse() { return {Till::Wallet().GetCount("money"), Till::Wallet().GetCount("gold")}; }

  // Up to that one, from 0. Pages notice when they are shown next.
  static void OpenLocations(int last) {
    for (const char* offer : {"Yard", "Depot", "Harbour"})  // he has seen them
      Preferences::SetInt(format("SpecialOffer_{}_OfferCaller_MissionComplete0", offer), 1);
    auto& locations = LocationsService::GetLocationsData()->Items;
    // Locations before the last are unlocked and completed; the last is only unlocked.
    // OpenLocations(1) opens 0 and 1 and completes 0.
    for (int i = 0; i <= last; ++i) {
      LocationSO& location = *locations[size_t(i)].Location;
      location.AlwaysLocked = false;
      if (i == last) break;
      // A location without missions borrows those of the first, so that there is something to
      // complete.
      if (location.Missions.empty()) location.Missions = locations[0].Location->Missions;
      for (auto& entry : location.Missions) LocationsService::CompleteAllMissionLevels(&location, entry.Mission.Get());
      LocationsService::SetLocationCompletionHandled(&location, true);
    }
  }

  // What the writes so far have put on the disk.
  static AppData OnDisk() {
    // Waits for pending writes, or the file could be older than the state under test.
    Preferences::Finish();
    Value file = ReadJson(ReadFile(Preferences::Folder() / "preferences.json"));
    AppData data;
    // The save is JSON kept as a text inside the JSON of the preferences, so it is parsed twice.
    FromJson(file["user_data"].Text(), data);
    return data;
  }

  // With a finger, which must reach it; then the screens come to rest.
  static void Touch(const std::string& path, int times = 1) {
    // The point is worked out once and serves for the repeated taps, even if the control moves
    // meanwhile. A failed assertion leaves Touch, but the test itself goes on.
    const Ui::Reach reach = Ui::CenterOf(At(path));
    ASSERT_TRUE(reach.Tappable) << path << ": " << reach.Why;
    while (times--) Tap(reach.Pixel);
    Rest();
  }
  static void Rest() { RunFor(0.6f); }
  static bool Shows(const std::string& path) { return At(path)->Active(); }
  static std::string Words(const std::string& path) { return Part<Text>(path).Value; }
  static size_t Dialogs() { return At("/Popups")->Children().size(); }
  // The frame between press and release lets the game see the key down.
  static void GoBack() { Input::PressKey("Escape", true), Frame::Run(), Input::PressKey("Escape", false); }
  static void CloseDialogs() {
    // Presses Escape at most as often as there were dialogs at the start, so one that won't close
    // fails the check below instead of looping for ever.
    for (size_t left = Dialogs(); left > 0 && Dialogs(); --left) GoBack(), Rest();
    EXPECT_EQ(Dialogs(), 0u);
  }
  static EquipmentScreen& Equipment() { return Part<EquipmentScreen>("/Menu/Safe/Pages/Equipment"); }

  const std::string Tabs = "/Menu/Safe/Tabs/", Sections = "/Menu/Safe/Pages/Equipment/Sections/";
  const std::string Inventory = Sections + "Inventory/", Outfits = Sections + "Outfits/", Skins = Sections + "Skins/";
  std::string Charges;
  int Shortages = 0;
  LogCatcher Logged;
};
