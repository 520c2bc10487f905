/*
 * Fills one dropdown for each outfit type and one for skins from the catalogue, and writes what is
 * picked there into the saved equipment. OnCreate finds the player and hooks up the handlers.
 * OnStart then runs GetOutfits, which builds the lists and sets each dropdown to what is worn. A
 * pick comes back as a row number into the same list, so list and dropdown must keep the same
 * order.
 */
#include "devtools/pickers/Dev_PlayerOutfitChanger.h"

#include "items/catalogue/ClothSkinDataSO.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerOutfitController.h"
#include "player/loadout/PlayerSkinLoader.h"
#include "player/loadout/SavedEquipment.h"

void Dev_PlayerOutfitChanger::OnCreate() {
  using Me = Dev_PlayerOutfitChanger;
  _player = Scenes::FindFirst<PlayerHumanoid>();
  DropdownHead->Changed.Add(this, &Me::OnHeadSelect);
  DropdownBody->Changed.Add(this, &Me::OnBodySelect);
  DropdownLegs->Changed.Add(this, &Me::OnLegsSelect);
  DropdownFoot->Changed.Add(this, &Me::OnFootSelect);
  DropdownSkins->Changed.Add(this, &Me::OnSkinSelect);
}

void Dev_PlayerOutfitChanger::GetOutfits() {
  _outfits.clear();
  // Row 0 of the four outfit lists is NONE, and PutOn hands that text to SetOutfit like any other
  // key. The skin list has no such row.
  for (Options* list : {&_heads, &_bodys, &_legs, &_foots}) *list = {{"NONE", {}}};
  for (OutfitDataSO* outfit : ItemsRepository::GetAllFromType<OutfitDataSO>()) {
    _outfits.push_back(outfit);
    Options* list = outfit->OutfitType == OutfitTypes::Headgear    ? &_heads
                    : outfit->OutfitType == OutfitTypes::BodyArmor ? &_bodys
                    : outfit->OutfitType == OutfitTypes::Pants     ? &_legs
                    : outfit->OutfitType == OutfitTypes::Boots     ? &_foots
                                                                   : nullptr;
    // An outfit of any other type gets no row, but stays in _outfits and so is still printed by
    // PrintOutfits.
    if (list) list->push_back({outfit->Key, outfit->Icon});
  }
  _skins.clear();
  for (const ClothSkinDataSO* skin : ItemsRepository::GetAllFromType<ClothSkinDataSO>())
    _skins.push_back({skin->Key, skin->Icon});

  const PlayerEquipment* saved = SavedEquipment();
  auto fill = [&](engine::Dropdown& dropdown, const Options& options, const std::string& worn) {
    dropdown.Options = options;
    auto found = std::find_if(options.begin(), options.end(), [&](const auto& option) { return option.Text == worn; });
    // Set without notifying, since a change event would run PutOn or OnSkinSelect and write to the
    // save while the lists are still being filled. With NONE, A and B in the list and B worn, the
    // row is 2; a key that isn't found gives row 0.
    dropdown.SetValueWithoutNotify(found == options.end() ? 0 : int(found - options.begin()));
  };
  auto outfit = [&](OutfitTypes type) { return saved ? saved->GetOutfit(type) : ""; };
  fill(*DropdownHead, _heads, outfit(OutfitTypes::Headgear));
  fill(*DropdownBody, _bodys, outfit(OutfitTypes::BodyArmor));
  fill(*DropdownLegs, _legs, outfit(OutfitTypes::Pants));
  fill(*DropdownFoot, _foots, outfit(OutfitTypes::Boots));
  fill(*DropdownSkins, _skins, saved ? saved->GetSkin() : "");
}

// The key is stored first, because Load is given none and has to find the choice in the saved
// equipment. A row outside the list makes at() throw before anything is stored.
void Dev_PlayerOutfitChanger::PutOn(const Options& options, int index, OutfitTypes type) {
  PlayerEquipment* saved = SavedEquipment();
  if (!_player || !saved) return;
  saved->SetOutfit(options.at(size_t(index)).Text, type);
  _player->OutfitController->Load();
}

void Dev_PlayerOutfitChanger::OnSkinSelect(int index) {
  PlayerEquipment* saved = SavedEquipment();
  if (!_player || !saved) return;
  saved->SetSkin(_skins.at(size_t(index)).Text);
  _player->SkinLoader->Load();
}

void Dev_PlayerOutfitChanger::PrintOutfits() {
  for (const Ref<OutfitDataSO>& outfit : _outfits) Log::Info(outfit->Key);
}

void Dev_PlayerOutfitChanger::Describe(Type<Dev_PlayerOutfitChanger>& type) {
  using Me = Dev_PlayerOutfitChanger;
  type.Field("DropdownHead", &Me::DropdownHead);
  type.Field("DropdownBody", &Me::DropdownBody);
  type.Field("DropdownLegs", &Me::DropdownLegs);
  type.Field("DropdownFoot", &Me::DropdownFoot);
  type.Field("DropdownHand", &Me::DropdownHand);
  type.Field("DropdownWrist", &Me::DropdownWrist);
  type.Field("DropdownSkins", &Me::DropdownSkins);
  type.Operation("PrintOutfits", &Me::PrintOutfits);
}
