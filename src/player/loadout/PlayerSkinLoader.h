#pragma once

#include "Common.h"

namespace engine {
class Renderer;
}
class ClothSkinDataSO;

// Gives a soldier's uniform the skin that the player has chosen.
class PlayerSkinLoader : public Component {
 public:
  Ref<ClothSkinDataSO> OverrideSkin;  // in place of the chosen one; may be none

  void Init() {}
  void Load();  // a skin that the catalogue lacks changes nothing
  void SetSkin(Material* skin);
  void Add(engine::Renderer* renderer);  // wears it too, from now on

  static void Describe(Type<PlayerSkinLoader>& type);

 private:
  std::vector<Ref<engine::Renderer>> _renderers;  // authored: each wears it as its first material
  Ref<Material> _skin;
};

// Stands beside the renderer of something to wear whose first material is the uniform's cloth: it takes the skin of
// whoever puts it on.
class UniformCloth : public Component {
 protected:
  void OnCreate() override;
};
