/*
 * Each enabling puts the alpha at the far end, 1 for Unfade and else 0. OnFrame then moves it
 * evenly, so a whole fade takes FadeTime.
 */
#include "menus/effects/FadeCanvasGroupOnEnable.h"

#include "engine/ui/Canvas.h"

void FadeCanvasGroupOnEnable::Describe(Type<FadeCanvasGroupOnEnable>& type) {
  type.Field("Group", &FadeCanvasGroupOnEnable::Group);
  type.Field("Unfade", &FadeCanvasGroupOnEnable::Unfade);
  type.Field("FadeTime", &FadeCanvasGroupOnEnable::FadeTime);
}

void FadeCanvasGroupOnEnable::OnEnable() { Group->Alpha = Unfade ? 1 : 0; }

void FadeCanvasGroupOnEnable::OnFrame() {
  Group->Alpha = engine::MoveTowards(Group->Alpha, Unfade ? 0 : 1, engine::Advance(0, Clock::GameStep(), FadeTime));
}
