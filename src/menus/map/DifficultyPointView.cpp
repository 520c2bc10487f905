/*
 * Colours a row of marks, and the name beside it, by the band that an index picks from the
 * difficulty table.
 */
#include "menus/map/DifficultyPointView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

void DifficultyPointView::Describe(Type<DifficultyPointView>& type) {
  type.Field("IconView", &DifficultyPointView::IconView);
  type.Field("NormalColor", &DifficultyPointView::NormalColor);
}

void DifficultyPointView::SetColor(Color color) { IconView->Color = color; }

Color DifficultyPointView::ShowBand(const LevelDifficultyConfigSO& config, int index, engine::Text& name,
                                    std::span<const Ref<DifficultyPointView>> points) {
  // An index outside the table, such as -1, gives null: an empty name, white text and unlit
  // points.
  const auto* band = index >= 0 && index < int(config.Entries.size()) ? &config.Entries[size_t(index)] : nullptr;
  name.SetText(band ? band->Name : "");
  name.Color = band ? band->Color : Color::White;
  // With index 1 and five points, points 0 and 1 take the band's colour and 2 to 4 their own
  // normal one.
  for (size_t k = 0; k < points.size(); ++k)
    if (points[k]) points[k]->SetColor(band && int(k) <= index ? band->Color : points[k]->NormalColor);
  return name.Color;
}
