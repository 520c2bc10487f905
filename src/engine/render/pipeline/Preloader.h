#pragma once

#include "engine/scene/Component.h"

namespace engine {

class Material;
class PropertyBlock;
class Renderer;

// Pictures and shapes reach the graphics card, and shaders are compiled, when they are first drawn. A scene that can't
// afford that hitch has one of these: in its first frame it does it all at once, for everything that the scene's
// components name, switched on or off, with the templates and assets that those name in turn. A first frame that isn't
// drawn costs nothing.
class Preloader : public Component {
 public:
  static void ReadPictures();  // for the frame loop: before the frame is drawn,
  static void Rehearse();      // and after it

  static void Describe(Type<Preloader>&) {}

 protected:
  void OnStart() override;
};

// A component whose code will switch on a part of a shader that no material uses yet.
class IChangesLooks {
 public:
  using Foresee = std::function<void(const Renderer& renderer, const PropertyBlock& values)>;
  virtual void NameLooks(const Foresee& foresee) const = 0;  // may be asked of a template

 protected:
  ~IChangesLooks() = default;
};

}  // namespace engine
