#pragma once

// Developers' panels above everything else, drawn with Dear ImGui. A panel is a function that calls it, once a frame
// while the panel is there. What a finger or a key does there, canvases and the game don't see.
//
//   Panels::Add([] { return showFrameTimes; }, [] { ImGui::Text("%d frames", frames); });
class Panels {
 public:
  static void Add(bool (*isThere)(), void (*draw)());
  static float Unit();  // pixels of a line of text: panels measure themselves in it

  // For the frame loop.
  static void Update();  // takes input and runs the panels
  static void Draw();
};
