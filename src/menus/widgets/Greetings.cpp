/*
 * Puts greetings into labels. The rotator walks through its list in a routine and saves the index
 * of the next entry after each change, which is where a later start picks up; the other component
 * chooses one entry by the local hour when it is created.
 */
#include "menus/widgets/Greetings.h"

#include <ctime>

#include "engine/data/Preferences.h"
#include "engine/ui/Text.h"

void GreetingRotator::Describe(Type<GreetingRotator>& type) { type.Field("greetings", &GreetingRotator::greetings); }

Routine GreetingRotator::RotateIE() {
  Ref<engine::Text> label = Get<engine::Text>();
  size_t currentIndex = size_t(engine::Preferences::GetInt(LAST_GREETING_PREF_KEY));
  if (currentIndex >= greetings.size()) currentIndex = 0;  // the list was longer once
  while (!greetings.empty()) {
    label->SetText(greetings[currentIndex]);
    currentIndex = (currentIndex + 1) % greetings.size();
    engine::Preferences::SetInt(LAST_GREETING_PREF_KEY, int(currentIndex));
    co_await Seconds(2);
  }
}

void Greeting::GreetingData::Describe(Type<GreetingData>& type) {
  type.Field("GreetingText", &GreetingData::GreetingText);
  type.Field("Start", &GreetingData::Start);
  type.Field("End", &GreetingData::End);
}

void Greeting::Describe(Type<Greeting>& type) {
  type.Field("Greetings", &Greeting::Greetings);
  type.Field("GreetingLabel", &Greeting::GreetingLabel);
}

void Greeting::OnCreate() {
  std::time_t now = std::time_t(Clock::Utc());
  std::tm local{};
  localtime_r(&now, &local);
  // The order of the entries matters where they overlap. At 23 an entry from 22 to 5 holds,
  // because its start is not below its end and 23 is at least 22.
  for (const GreetingData& greeting : Greetings)
    if (greeting.Holds(local.tm_hour)) return GreetingLabel->SetText(greeting.GreetingText);
}
