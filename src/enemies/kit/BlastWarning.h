#pragma once

#include "Common.h"

class BotBase;
namespace engine {
class Image;
}

// Gives away who is about to throw or launch something that no cover keeps off: a sign above him, for as long as
// killing him still prevents it.
class BlastWarning : public Component {
 public:
  Ref<BotBase> Bot;
  Ref<Object> Sign;          // switched on meanwhile
  Ref<engine::Image> Gauge;  // fills up
  float Duration = 2.5f;     // seconds that he takes

  bool IsShown() const { return Sign->Active(); }

  static void Describe(Type<BlastWarning>& type);

 protected:
  void OnFrame() override;
};
