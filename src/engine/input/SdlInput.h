#pragma once

union SDL_Event;

namespace engine {

// Hands the window's events on to Input: touches, the mouse's left button as one finger, wheel, keys and typed text.
// Positions are scaled from the window's units to the pixels of Screen. Other events are left alone.
void TakeSdlEvent(const SDL_Event& event);

// After a frame's events: a press of the mouse that SDL has missed, because the window had been away.
void TakeHeldMouse();

}  // namespace engine
