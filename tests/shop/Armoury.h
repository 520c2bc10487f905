/*
 * Adds to the menu fixture what tests of the weapon shop need: ways to its tabs, cards and
 * buttons, and a ledger that follows the wallet. A test usually enters the armoury, chooses a card
 * and pays; Pay then compares the ledger with the save on disk.
 */
#pragma once

#include "characters/humanoid/HumanoidParts.h"
#include "core/attention/AppNotifications.h"
#include "core/startup/AppContext.h"
#include "engine/ui/Inspection.h"
#include "engine/ui/widgets/ScrollView.h"
#include "menus/preview/PlayerPreview.h"
#include "shop/weapons/WeaponShop.h"
#include "tests/items/Books.h"
#include "tests/shop/Outfitting.h"
#include "weapons/base/WeaponDataSO.h"

// The menu, for what is sold in the armoury. Every transaction is entered into books of the test's own.
class Armoury : public Outfitting {
 protected:
  void SetUp() override {
    // The base comes first, because it starts the menu whose wallet is listened to here.
    Outfitting::SetUp();
    Till::Wallet().UpdateEvent.Add(nullptr, [this](TransactionData record) { Ledger.Enter(record); });
  }

  // The money is earned and not set, so it passes through the wallet's event and into the ledger.
  void MakeRich() {
    for (const char* currency : {"money", "gold"})
      Till::Wallet().Earn(900000, TransactionData::CreateEarn(currency, "test"));
    OpenLocations(3);
  }
  void Enter(const std::string& tab = "Main") {
    Touch(Tabs + "Armoury");
    Touch(Panel + "Tabs/" + tab);
  }
  static WeaponShop& Shop() { return *Scenes::FindFirst<WeaponShop>(true); }
  std::string Card(std::string_view tab, std::string_view key) const {
    return format("{}Pages/{}/Content/{}", Panel, tab, key);
  }
  static void Choose(const std::string& card) {
    // Touch insists that the finger can reach its target, so the card is scrolled into view first
    // and a frame lets the list move.
    At(card)->GetInParents<ScrollView>()->ScrollTo(At(card)->Get<RectTransform>());
    Frame::Run();
    Touch(card);
  }
  static Weapon* Held() { return Scenes::FindFirst<PlayerPreview>()->Humanoid->EquipController->SelectedWeapon(); }
  static std::string HeldKey() { return Held() ? Held()->WeaponData->Key : ""; }
  static void Inspect() { EXPECT_EQ(Inspection::Faults(), std::vector<std::string>{}); }

  // The write of the tap's own frame holds both the charge and the goods.
  void Pay(const std::string& button) {
    ASSERT_TRUE(Ui::CenterOf(At(button)).Tappable) << button;
    // Emptied so that what is in it afterwards comes from this tap. Tap is used instead of Touch
    // because Touch would let more time pass before the disk is read.
    Charges.clear();
    Tap(button);
    EXPECT_NE(Charges, "");
    Ledger.Compare(OnDisk());
  }
  std::string BuyButton(const std::string& controls, const ItemDataSO& item) const {
    return controls + (item.ShopData.Price.Type == GamePurchases::CurrencyTypes::Gold ? "Buy/Gold" : "Buy/Money");
  }
  // Takes back the errors that hold this text, and says how many they were.
  size_t TakeErrors(std::string_view part) {
    // Messages left behind are judged in TearDown, where anything above Info fails, so a test that
    // provokes errors has to take them out here.
    return std::erase_if(Logged.Messages,
                         [&](const LogMessage& said) { return said.Text.find(part) != said.Text.npos; });
  }

  const std::string Panel = Sections + "Weapons/Panel/", Controls = Panel + "Controls/";
  const std::string Dialog = "/Popups/upgrade-weapon(Clone)/View/Window/",
                    UpgradeButton = Dialog + "Front/Foot/Upgrade";
  // The books open with what a new player owns; if that stock changes, this has to follow.
  Books Ledger{{{"Weapon_Grenade_FR1", 3}, {"UsageItem_AIDKit", 2}}};
};
