#pragma once

#include "Common.h"

class FlagTally;
namespace engine {
class Image;
}

// How often each side has raised the match's flag: one mark for each time that it needs, faint until it has done so. It
// stands on an object with a CanvasGroup, and is away where nothing is counted.
class FlagTallyUI : public Component {
 public:
  std::vector<Ref<engine::Image>> Ours, Theirs;  // in their order; spare ones are off
  float Faint = 0.3f;

  static void Describe(Type<FlagTallyUI>& type);

 protected:
  void OnStart() override;

 private:
  void Show(const FlagTally& tally);
};
