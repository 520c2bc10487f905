#include "teammatch/ui/PVPOrderPlates.h"

#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPPlayerUI.h"

static constexpr double Patience = 0.4;  // seconds

void PVPOrderPlates::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
}

// An order may be missing for a moment while the match looks whether it is still possible.
void PVPOrderPlates::Say(engine::Text& label, Reason& reason, std::string_view text) {
  if (reason.Text != text) reason = {text, Clock::Real()};
  label.SetText(Clock::Real() - reason.Since < Patience ? "" : text);
}

void PVPOrderPlates::OnLateFrame() {
  using State = PVPPlayerUI::ControlState;
  const State state = Orders->CurrentState();
  Plate->SetActive(Orders->IsMatchRunning());
  if (state != State::Hidden) _knownAt = Clock::Real();
  else if (!Plate->ActiveSelf() || Clock::Real() - _knownAt < Patience) return;  // he looks about him

  auto unless = [](bool offered, std::string_view reason) { return offered ? "" : reason; };
  auto isOffered = [](const Ref<engine::Button>& order) { return order->Self()->ActiveSelf(); };
  std::string_view side, ahead;
  switch (state) {
    case State::Hidden:
      if (Orders->Controller->Placement->HasPendingPlayerTargetReposition()) ahead = "YOUR ENEMY IS MOVING";
      break;
    case State::Moving: ahead = "ON THE MOVE"; break;
    case State::ChooseTarget: ahead = "TAP AN ENEMY TO FIGHT HIM"; break;
    case State::Cover: ahead = unless(isOffered(Orders->CoverButton), "NO SAFER COVER IS NEAR"); break;
    case State::GrenadeCover: break;
    default:
      const bool canGoOn = isOffered(Orders->AdvanceButton) || isOffered(Orders->ApproachButton) ||
                           isOffered(Orders->WayOutButton),
                 canMove = canGoOn || isOffered(Orders->LeftButton) || isOffered(Orders->RightButton);
      side = canMove ? "NO\nCOVER" : "";
      ahead = unless(canGoOn, Orders->IsAtFlag() ? "HOLD\nTHE FLAG"
                              : canMove          ? "NO COVER\nAHEAD"
                                                 : "NO FREE COVER NEARBY:\nFIGHT FROM HERE");
  }
  Say(*WhyNotLeft, _left, unless(isOffered(Orders->LeftButton), side));
  Say(*WhyNotForward, _forward, ahead);
  Say(*WhyNotRight, _right, unless(isOffered(Orders->RightButton), side));
}

void PVPOrderPlates::Describe(Type<PVPOrderPlates>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the orders are settled
  type.Field("Orders", &PVPOrderPlates::Orders);
  type.Field("Plate", &PVPOrderPlates::Plate);
  type.Field("WhyNotLeft", &PVPOrderPlates::WhyNotLeft);
  type.Field("WhyNotForward", &PVPOrderPlates::WhyNotForward);
  type.Field("WhyNotRight", &PVPOrderPlates::WhyNotRight);
}

// --- PVPOrderToFlag ---
void PVPOrderToFlag::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
}

void PVPOrderToFlag::Describe(Type<PVPOrderToFlag>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the orders are settled
  type.Field("Orders", &PVPOrderToFlag::Orders);
  type.Field("Side", &PVPOrderToFlag::Side);
  type.Field("Sign", &PVPOrderToFlag::Sign);
}
