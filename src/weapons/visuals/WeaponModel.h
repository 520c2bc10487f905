#pragma once

#include "Common.h"

// Lets a template that is made from another weapon's show a model of its own. Parts and places that both models name
// take the new one's mesh and materials, and move as far as they lie apart in the two. It happens once, as the file is
// read.
class WeaponModel : public Component {
 public:
  Ref<Object> From, To;  // the model that the other weapon is built on, and this one's

  static void Describe(Type<WeaponModel>& type);

 protected:
  void OnValidate() override;
};
