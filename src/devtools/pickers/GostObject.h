#pragma once

#include "Common.h"
#include "engine/render/resources/Texture.h"

namespace engine {
class RawImage;
}

// Lays mock-ups over the screen, to compare it with them. The left and right keys turn the pages. Only where the
// console can call operations:
//
//   Ghost.OnSelectFolder build/mock-ups
//   Ghost.OnColorChange "#FFFFFF80"
class GostObject : public Component {
 public:
  std::vector<std::unique_ptr<Texture>> Images;
  Ref<engine::RawImage> Viewport;  // made by Init

  void Init();  // once
  void OnSelectFolder(
      const std::string& path);  // shows its PNG pictures; what is no picture, or a huge one, is left out
  void NextGost() { Step(1); }
  void PreviousGost() { Step(-1); }
  void OnColorChange(Color color);
  void SetImage(int index);  // -1 shows none

  static void Describe(Type<GostObject>& type);

 protected:
  void OnCreate() override { Init(); }
  void OnFrame() override;

 private:
  void Step(int by);

  int _imageIndex = -1;
  bool _inited = false;
};
