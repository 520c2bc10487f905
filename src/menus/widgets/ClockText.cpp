/*
 * Turns Unix seconds into hours and minutes of the UTC day: 67320 seconds are 1122 minutes, or
 * 18:42.
 */
#include "menus/widgets/ClockText.h"

#include "engine/ui/Text.h"

void ClockText::Describe(Type<ClockText>& type) {
  type.Field("View", &ClockText::View);
  type.Operation("Show", &ClockText::Show);
}

void ClockText::Show(int64_t unixSeconds) {
  int64_t minutes = unixSeconds / 60;
  View->SetText(format("{:02}:{:02} UTC", minutes / 60 % 24, minutes % 60));
}
