#pragma once

#include "Common.h"

class ItemDataSO;
class WeaponDataSO;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// Shows the charm that an offer has drawn.
class SpecialOfferRandomCharmDialog : public Component {
 public:
  Ref<engine::Image> IconView;
  Ref<engine::Text> NameView, PriceView;

  void SetData(ItemDataSO* charm);
  ItemDataSO* Charm() const;

  static void Describe(Type<SpecialOfferRandomCharmDialog>& type);

 private:
  Ref<ItemDataSO> _charm;
};

// Shows a weapon's name, and its firepower as the player has upgraded it, whenever it is enabled.
class SpecialOfferWeaponItem : public Component {
 public:
  Ref<WeaponDataSO> WeaponData;
  Ref<engine::Text> NameView, DamageView;

  static void Describe(Type<SpecialOfferWeaponItem>& type);

 protected:
  void OnEnable() override;
};

// Keeps an offer's close button back for a moment of game time, while a loader fills.
class SpecialOfferCloseButtonController : public Component {
 public:
  Ref<Object> OfferDialogRoot;  // dialogs of one name share the memory of having been shown
  Ref<engine::Button> CloseButton;
  Ref<engine::Image> Loader;  // needed with ShowDelay
  bool ShowDelay = false;
  float ShowDelayTime = 3;          // seconds
  bool DelayOnlyFirstShow = false;  // only until this dialog has once shown its button

  void ResetAll();  // as if it never had

  static void Describe(Type<SpecialOfferCloseButtonController>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override { StopAllRoutines(); }

 private:
  std::string Key() const;
  Routine DelayIE();
  void Reveal();

  bool _isShowed = false;
};
