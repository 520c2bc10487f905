#pragma once

#include "teammatch/ui/PVPPlayerUI.h"

namespace engine {
class Text;
}

// What lies behind the fighter's orders. Where one of them is missing, a tap that comes too late ends there, in place
// of sending him out into the fire. When nothing leads ahead, a notice says what he can do instead.
class PVPOrderPlates : public Component {
 public:
  Ref<PVPPlayerUI> Orders;    // none: the one above
  Ref<Object> Plate;          // takes the taps
  Ref<Object> Ground;         // shows where the orders are, while there is no notice
  Ref<engine::Text> Instead;  // the notice
  Ref<Object> Warning;        // while it is there, he shouldn't stay: no notice

  static void Describe(Type<PVPOrderPlates>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  uint32_t _cover = 0;  // the point that he stands at, or runs to
  std::string_view _text;
  double _textSince = 0;  // Clock::Real()
  double _knownAt = 0;    // Clock::Real(): when it was last clear what he could do
};

// On an order to step aside or ahead: a sign that it leads to the flag, or off it. At the flag, the one ahead may also
// lead only to another cover there, and says so.
class PVPOrderToFlag : public Component {
 public:
  Ref<PVPPlayerUI> Orders;    // none: the one above
  int Side = 0;               // -1 left, 0 ahead, 1 right
  Ref<Object> Sign, Against;  // that it leads there; off it
  Ref<engine::Text> Label;    // may be none

  static void Describe(Type<PVPOrderToFlag>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  std::string _moves;  // what the label says else
};
