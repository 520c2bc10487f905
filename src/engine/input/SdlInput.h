#pragma once

union SDL_Event;

namespace engine {

// Hands the window's events on to Input: touches, the mouse's left button as one finger, wheel, keys and typed text.
// Positions are scaled from the window's units to the pixels of Screen. Other events are left alone.
void TakeSdlEvent(const SDL_Event& event);

}  // namespace engine
