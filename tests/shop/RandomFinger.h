/*
 * Makes random but repeatable moves on the menu: taps, double taps, drags, two fingers at once and
 * the back key. DoSomething makes one move and then lets up to seven frames pass.
 */
#pragma once

#include <random>

#include "engine/ui/widgets/Button.h"
#include "tests/shop/Outfitting.h"

// A finger that doesn't know what it does.
class RandomFinger : public Outfitting {
 protected:
  int Roll(size_t sides) { return int(_dice() % sides); }
  Vec2 Anywhere() { return {float(Roll(1080)), float(Roll(1920))}; }
  // Shuffles the buttons and takes the first that a finger can reach, or a random point if none
  // can be.
  Vec2 OnAButton() {
    std::vector<Button*> buttons = Scenes::FindAll<Button>();
    std::ranges::shuffle(buttons, _dice);
    for (const Button* button : buttons)
      if (Ui::Reach reach = Ui::CenterOf(button->Self()); reach.Tappable) return reach.Pixel;
    return Anywhere();
  }

  void DoSomething() {
    const int roll = Roll(20);
    const Vec2 at = roll < 4 ? Anywhere() : OnAButton();
    const Object* deploy = Scenes::FindObject("/Menu/Safe/Pages/Missions/Info/Card/Play");
    if (deploy && Ui::At(at) == deploy) return Frame::Run();  // he stays in the menu
    // Of 20 rolls, 2 drag, 13 tap, 2 tap twice, 2 use two fingers and 1 goes back.
    if (roll < 2) Press(at), Move(Anywhere()), Release();
    else if (roll < 15) Tap(at);
    else if (roll < 17) Tap(at), Tap(at);
    else if (roll < 19) Press(at), Press(OnAButton(), 1), Input::Release(0), Release(1);
    else GoBack();
    Frame::Run(Roll(8));
  }

 private:
  std::mt19937 _dice{27};
};
