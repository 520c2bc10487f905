#pragma once

#include "engine/ui/widgets/Dropdown.h"
#include "items/catalogue/OutfitTypes.h"

class OutfitDataSO;
class PlayerHumanoid;

// Dresses the player in anything that the catalogue has, owned or not, and saves it.
class Dev_PlayerOutfitChanger : public Component {
 public:
  Ref<engine::Dropdown> DropdownHead, DropdownBody, DropdownLegs, DropdownFoot;
  Ref<engine::Dropdown> DropdownHand, DropdownWrist;  // without effect: nothing is worn there
  Ref<engine::Dropdown> DropdownSkins;

  void PrintOutfits();  // all keys, to the log

  static void Describe(Type<Dev_PlayerOutfitChanger>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { GetOutfits(); }

 private:
  using Options = std::vector<engine::DropdownOption>;

  void GetOutfits();
  void OnHeadSelect(int index) { PutOn(_heads, index, OutfitTypes::Headgear); }
  void OnBodySelect(int index) { PutOn(_bodys, index, OutfitTypes::BodyArmor); }
  void OnLegsSelect(int index) { PutOn(_legs, index, OutfitTypes::Pants); }
  void OnFootSelect(int index) { PutOn(_foots, index, OutfitTypes::Boots); }
  void OnSkinSelect(int index);
  void PutOn(const Options& options, int index, OutfitTypes type);

  Ref<PlayerHumanoid> _player;
  Options _heads, _bodys, _legs, _foots, _skins;
  std::vector<Ref<OutfitDataSO>> _outfits;
};
