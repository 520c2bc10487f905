#pragma once

#include <span>

#include "missions/difficulty/LevelDifficultyConfigSO.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// One of the marks in a row that says how hard a level is.
class DifficultyPointView : public Component {
 public:
  Ref<engine::Image> IconView;
  Color NormalColor;

  void SetNormalColor() { SetColor(NormalColor); }
  void SetColor(Color color);

  // Writes a band's name, and paints that and the points up to its index in its colour, which it returns. A band that
  // the table lacks has no name and no point.
  static Color ShowBand(const LevelDifficultyConfigSO& config, int index, engine::Text& name,
                        std::span<const Ref<DifficultyPointView>> points);

  static void Describe(Type<DifficultyPointView>& type);
};
