/*
 * Opens the upgrade dialog from the armoury and compares its rows as one line of text, then
 * follows a purchase from the tap to the charge, the event, the analytics report and the saved
 * data. The rows are drawn from the upgrade table of one rifle, which the first test edits in
 * place before the dialog opens. The last test builds two dialogs by hand instead, to give them
 * items that are not being worn.
 */
#include "core/events/GameEvents.h"
#include "core/startup/GameConfig.h"
#include "items/catalogue/OutfitDataSO.h"
#include "sdk/remoteconfig/TessaroRemoteConfig.h"
#include "shop/upgrades/UpgradeDialogs.h"
#include "shop/upgrades/UpgradeParameterView.h"
#include "tests/analytics/Providers.h"
#include "tests/shop/Armoury.h"

namespace {

struct UpgradeDialogsTest : Armoury {
  void SetUp() override {
    Armoury::SetUp();
    Enter();
  }
  // Takes the first dialog in the scene, so no other may be open. The reference is good only while
  // that dialog exists.
  UpgradeWeaponDialog& OpenDialog() {
    Touch(Controls + "Purchased/Upgrade");
    return *Scenes::FindFirst<UpgradeWeaponDialog>();
  }
  // Runs a frame first, so that a level changed just before is already in the rows. One row reads
  // like "*DAMAGE 20 > 22; ", with the value now and the value after the next upgrade.
  std::string Rows() {  // a star marks the striped ones
    Frame::Run();
    std::string rows;
    for (auto* row : At(Dialog + "Rows")->GetAllInChildren<UpgradeParameterView>())
      rows += format("{}{} {} > {}; ", row->SelectionFrame->Active() ? "*" : "", row->NameView->Value,
                     row->ValueView->Value, row->NextValueView->Value);
    return rows;
  }
  static UpgradeTableSO& Table() { return *Item("Weapon_Heron")->Upgrades.UpgradeTable; }
  // The result of the search is dereferenced as it is, so the key must be in the table, and the
  // table must still be set.
  static UpgradeableParameter& Parameter(std::string_view key) {
    return *std::ranges::find(Table().Parameters, key, &UpgradeableParameter::PPKey);
  }
};

TEST_F(UpgradeDialogsTest, RowsShowThisLevelAndTheNext) {
  // A third is cut to 0.3333. Spread has only two entries here, so a level beyond them keeps the
  // last one: at level 4 it still reads 1.5.
  Parameter("Spread").Items = {{0, 0.33333334f, ""}, {0, 1.5f, ""}};
  Parameter("Damage").Name = "";
  // A reserve of -1 stands for no limit and is shown as ∞. Level 1 meets it, while level 4 takes
  // the last entry and shows 5 again.
  Parameter("AmmoReserve").Items = {{5, 0, ""}, {-1, 0, ""}, {5, 0, ""}};
  UpgradeWeaponDialog& dialog = OpenDialog();
  EXPECT_EQ(Rows(), "*DAMAGE 20 > 22; FIRE RATE 480 > 490; *AMMO 30 x 5 > 31 x ∞; SPREAD 0.3333 > 1.5; ");

  // Level 4 is the last, so there is no next value in a row and a click may not charge.
  ItemsRepository::Availability->SetUpgradeLevel(Item("Weapon_Heron"), 4);
  EXPECT_EQ(Rows(), "*DAMAGE 28 > MAX; FIRE RATE 530 > MAX; *AMMO 34 x 5 > MAX; SPREAD 1.5 > MAX; ");
  EXPECT_EQ(dialog.UpgradeMainStatView->Value, "MAX");
  dialog.UpgradeClick();
  EXPECT_EQ(Charges, "");

  // Without a table the dialog must empty its rows and hide the button. The click handler is still
  // called directly, and has to answer with a logged error.
  Item("Weapon_Heron")->Upgrades.UpgradeTable = nullptr;
  dialog.UpdateView();
  EXPECT_EQ(Rows(), "");
  EXPECT_FALSE(Shows(UpgradeButton));
  dialog.UpgradeClick();
  EXPECT_EQ(TakeErrors("UpgradeTable is null"), 1u);
  TakeErrors("Not upgradeable");
}

TEST_F(UpgradeDialogsTest, WhereAmmunitionNeverRunsOutItsRowShowsTheMagazineAlone) {
  struct : TessaroRemoteConfig {
    bool GetBool(const std::string& key) override { return key == GameConfig::InfinitePlayerReserveKey; }
  } endless;
  IRemoteConfig*& remote = AppContext::Instance->GameConfigModule->RemoteConfig;
  // The module keeps a bare pointer, and endless lives only as long as this test, so the real
  // configuration is put back at the end. The checks between are of the kind that continue after a
  // failure, so that line is reached.
  IRemoteConfig* const real = std::exchange(remote, &endless);
  OpenDialog();
  // The same row reads "AMMO 30 x 5" when the reserve is limited.
  EXPECT_NE(Rows().find("AMMO 30 > 31; "), std::string::npos) << Rows();
  ItemsRepository::Availability->SetUpgradeLevel(Item("Weapon_Heron"), 4);
  EXPECT_NE(Rows().find("AMMO 34 > MAX; "), std::string::npos) << Rows();
  remote = real;
}

TEST_F(UpgradeDialogsTest, TheLastCoinBuysALevelWhichIsReportedAndNothingLessDoes) {
  Handed reports("Velotrace");
  int upgrades = 0;
  GameEvents::ItemUpgraded.Add(nullptr, [&] { ++upgrades; });
  // A negative earning takes money out without a purchase and leaves exactly the price of the
  // first level.
  Till::Wallet().Earn(-350, TransactionData::CreateEarn("money", "test"));
  OpenDialog();
  Pay(UpgradeButton);
  EXPECT_EQ(Purse().first, 0);
  // The pause keeps the next tap from being dropped as a double tap, so it is refused for want of
  // money and counted as a shortage.
  Rest();
  Touch(UpgradeButton);
  EXPECT_EQ(Shortages, 1);
  EXPECT_EQ(upgrades, 1);
  Ledger.Compare(OnDisk());
  EXPECT_EQ(std::ranges::count_if(reports.Take(),
                                  [](const std::string& line) {
                                    return line.starts_with(
                                        R"(update_weapon {"name":"Weapon_Heron","update":"upgrade","level":1,)"
                                        R"("level_before":0,"how":"buy","source":"weapon_dialog")");
                                  }),
            1);
}

TEST_F(UpgradeDialogsTest, ADoubleTapBuysNoLevelAtAPriceThatHeHasNotRead) {
  MakeRich();
  OpenDialog();
  Pay(UpgradeButton);
  const std::string first = Charges;
  // A tap 0.42 seconds after the purchase is ignored, and one 0.2 seconds later is accepted. An
  // ignored tap therefore must not start the wait anew.
  RunFor(0.42f), Tap(UpgradeButton);
  EXPECT_EQ(Charges, first);
  RunFor(0.2f), Tap(UpgradeButton);
  EXPECT_NE(Charges, first);
}

TEST_F(UpgradeDialogsTest, ItEmptiesItsSlotOnlyOfItsOwnItem) {
  auto* outfits =
      Object::Instantiate(Assets::Load<Object>("shop/upgrade-outfit"), At("/Popups"))->Get<UpgradeOutfitDialog>();
  outfits->SetData(Assets::Load<OutfitDataSO>("items/outfits/yard-vest"), OutfitTypes::BodyArmor);
  auto* weapons =
      Object::Instantiate(Assets::Load<Object>("shop/upgrade-weapon"), At("/Popups"))->Get<UpgradeWeaponDialog>();
  weapons->SetData(Assets::Load<WeaponDataSO>("items/weapons/swift"), EquipmentSlotTypes::Main);
  // The whole character is compared as JSON, so a change in any other slot would show as well.
  auto loadout = [] { return ToJson(Till::Equipment().SelectedCharacter()); };
  for (UpgradeItemDialog* dialog : std::initializer_list<UpgradeItemDialog*>{outfits, weapons}) {
    const std::string before = loadout();
    // The slot holds something else at this point, so taking off this dialog's item must change
    // nothing. After EquipClick the same call has to empty it.
    dialog->UnEquipClick();
    EXPECT_EQ(loadout(), before);
    dialog->EquipClick();
    EXPECT_TRUE(dialog->IsEquipped());
    dialog->UnEquipClick();
    EXPECT_FALSE(dialog->IsEquipped());
  }
}

}  // namespace
