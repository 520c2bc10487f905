#pragma once

#include "Common.h"
#include "engine/render/pipeline/Preloader.h"

class Humanoid;

// Thins a comrade out, up to invisible, who would hide the player or fill the picture. The shadow stays.
class ComradeFader : public Component, public engine::IChangesLooks {
 public:
  Ref<Humanoid> Comrade;
  float Near = 1.8f;       // metres from the camera, within which a comrade goes
  float Between = 0.5f;    // the same from the line between the camera and the player
  float FadeTime = 0.25f;  // seconds

  void NameLooks(const Foresee& foresee) const override;

  static void Describe(Type<ComradeFader>& type);

 protected:
  void OnLateFrame() override;

 private:
  std::vector<Ref<engine::Renderer>> FindRenderers() const;  // that can be thinned out
  bool IsInTheWay() const;
  void Show() const;

  std::vector<Ref<engine::Renderer>> _renderers;  // all that was worn and carried as the fading began
  float _gone = 0;                                // share
};
