#pragma once

#include "menus/tutorials/TutorialBasedPointer.h"

class MainMenuController;
class TutorialObject;
class WeaponShop;
namespace engine {
class Text;
}

// Activates a tutorial in every menu that comes up within a stretch of the campaign, until it is done. One that is
// switched off does so only when it is told to.
class MenuTutorialTrigger : public Component {
 public:
  Ref<TutorialObject> Tutorial;
  int FromWins = 1, UntilWins = INT32_MAX;  // levels won, both included

  void Activate();

  static void Describe(Type<MenuTutorialTrigger>& type);

 protected:
  void OnStart() override { Activate(); }
};

// What the menu's tutorials are alike in. Each stands in the Content of its TutorialObject and leads from one real
// control to the next: the screen darkens around it, a hand and a few words point there, and a tap on the pointer is
// handed on to the control. Nothing else takes a touch meanwhile, but none holds the player fast: SKIP completes it,
// and one that can't go on makes way and begins anew in the next menu. templates/tutorial/menu is their look.
class MenuTutorial : public TutorialBasedPointer {
 public:
  struct Step {
    std::string Order, Line;

    static void Describe(Type<Step>& type);
  };

  Ref<TutorialObject> Tutorial;
  Ref<MainMenuController> MainMenu;
  std::vector<Step> Steps;  // the words for each of its taps
  Ref<Object> Locker;       // takes all other touches; pointer, cutout and words stand below it
  Ref<Object> Hand;
  float HandAt = 0.5f;  // where it touches the control: 0 at its left end, 1 at its right
  Ref<engine::RectTransform> Words;
  Ref<engine::Text> OrderView, LineView;

  static void Describe(Type<MenuTutorial>& type);

 protected:
  void OnEnable() override;
  void OnLateFrame() override;

  virtual Routine Teach() = 0;  // it is done when this ends

  // --- for Teach ---
  Routine WaitForDialogs();  // until none is open
  // Does that, locks the screen and shows the missions. A tap that comes with the hand counts only where `first`, to
  // which it points then, is what he sees already.
  Routine Begin(Ref<engine::RectTransform> first);
  // Waits for the tap, and postpones the tutorial where the target is missing or goes. The light lies on the target,
  // unless another element is named.
  Routine PointAt(engine::RectTransform* target, int step, engine::RectTransform* lit = nullptr);
  Routine Press(engine::RectTransform* control, int step);  // the same, and clicks it
  Routine Postpone();                                       // ends it without being done; never returns
  // Waits for the weapon shop, then gives that weapon's tile on the shown page, scrolled into view, or null.
  Routine FindTile(std::string weaponKey, Ref<engine::RectTransform>& tile);
  void ShowInventory();  // wherever he left the equipment

  WeaponShop& Weapons() const;
  static engine::RectTransform* AreaOf(const Component& control);
  static void Click(const Component& control);

 private:
  Routine Run();

  Ref<engine::RectTransform> _lit;
  bool _tapped = false;
};
