#include <cstdio>
#include <ctime>
#include <stdexcept>

#include "bench/Bench.h"
#include "core/startup/GameConfigSO.h"
#include "engine/data/Assets.h"
#include "engine/render/Window.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Ui.h"

using namespace engine;

namespace {

// Seconds of all the program's threads: where there is no graphics card, they do its work.
double TimeOfAFrame(Object* tapped = nullptr) {
  const std::clock_t start = std::clock();
  if (tapped) Ui::Send(tapped, PointerKind::Click);
  uint8_t pixel[4];
  Frame::Run();
  Gpu::ReadPixels({1, 1}, pixel);  // waits for the picture
  return double(std::clock() - start) / CLOCKS_PER_SEC;
}

}  // namespace

// The slowest frame of a page's first opening, in frames of that page when it stands still. Prints each page's.
double OpeningAPage() {
  if (!Window::Open({.Size = {540, 1200}, .Offscreen = true})) throw std::runtime_error("nothing can be drawn here");
  Assets::Load<GameConfigSO>("config/game")->LevelCountForUnlockMenu = 1;
  Scenes::Load(0);
  for (int i = 0; i < 500 && !Scenes::FindObject("/Menu"); ++i) Frame::Run();
  Frame::Run(20);
  TimeOfAFrame();  // their pictures are finished, too

  double worst = 0;
  for (const char* button : {"Tabs/Store", "Tabs/Outfit", "*Inventory/*Body", "*Outfits/Back", "Tabs/Armoury",
                             "*Weapons/*Supplies", "*Weapons/*Buy/Upgrade", "Tabs/Missions"}) {
    Object* tapped = Scenes::FindObject(std::string("/Menu/Safe/") + button);
    if (!tapped) throw std::runtime_error(std::string("the menu has no ") + button);
    double slowest = TimeOfAFrame(tapped);
    for (int i = 0; i < 15; ++i) slowest = std::max(slowest, TimeOfAFrame());
    const double still = std::min({TimeOfAFrame(), TimeOfAFrame(), TimeOfAFrame()});
    std::printf("  %-45s %6.2f\n", button, slowest / still);
    worst = std::max(worst, slowest / still);
  }
  Scenes::Close();
  Window::Close();
  return worst;
}
