/*
 * Follows its listener only while enabled and passes each text to the items with that key. Without
 * a listener it does nothing.
 */
#include "characters/animation/AnimatorEventsReader.h"

void AnimatorEventsReader::Item::Describe(Type<Item>& type) {
  type.Field("Key", &Item::Key);
  type.Field("Event", &Item::Event);
}

void AnimatorEventsReader::Describe(Type<AnimatorEventsReader>& type) {
  type.Field("Listener", &AnimatorEventsReader::Listener);
  type.Field("Items", &AnimatorEventsReader::Items);
}

void AnimatorEventsReader::OnEnable() {
  if (Listener) Listener->Event.Add(this, &AnimatorEventsReader::Read);
}

void AnimatorEventsReader::OnDisable() {
  if (Listener) Listener->Event.Remove(this, &AnimatorEventsReader::Read);
}

void AnimatorEventsReader::Read(std::string key) {
  // Going by index, with the size read anew each time, allows for a handler that adds items.
  for (size_t i = 0; i < Items.size(); ++i)
    if (Items[i].Key == key) Items[i].Event.Raise(key);
}
