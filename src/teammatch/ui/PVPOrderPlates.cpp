/*
 * Decides each late frame whether the plate behind the orders is up and which notice, if any,
 * takes the place of the ground. It reads the state that PVPPlayerUI has settled earlier in the
 * frame. A second component marks a single order as leading to the flag or off it.
 */
#include "teammatch/ui/PVPOrderPlates.h"

#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPPlayerUI.h"

// Used twice: how long the plates keep their look once the state is Hidden, and how long a notice
// must be wanted before it appears.
static constexpr double Patience = 0.4;  // seconds

void PVPOrderPlates::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
}

void PVPOrderPlates::OnLateFrame() {
  using State = PVPPlayerUI::ControlState;
  const State state = Orders->CurrentState();
  Plate->SetActive(Orders->IsMatchRunning());
  const bool isWarned = Warning && Warning->ActiveSelf();
  if (state != State::Hidden) _knownAt = Clock::Real();
  else if (!isWarned && (!Plate->ActiveSelf() || Clock::Real() - _knownAt < Patience)) return;  // he looks about him

  auto isOffered = [](const Ref<engine::Button>& order) { return order->Self()->ActiveSelf(); };
  // None while the plate is down, and the flanker and the cover with it, so Controller is used
  // only while the match runs.
  const PlayerPlacement* place = Plate->ActiveSelf() ? Orders->Controller->Placement.get() : nullptr;
  PVPPlayerController* flanker = place && place->IsFlanked() ? place->Shooter() : nullptr;
  const uint32_t cover = place ? Orders->Controller->CurrentNavigation.SourcePointId : 0;
  // True just for the frame in which the point changes. That empties _text, and the Moving case
  // below then keeps it empty for the whole run, while a turn at the same point keeps its notice.
  const bool isOnHisWay = std::exchange(_cover, cover) != cover;
  std::string_view text;
  if (isOnHisWay || state == State::GrenadeCover || isOffered(Orders->CoverButton) || Orders->OffersWayAhead() ||
      isWarned)
    text = "";
  else if (state == State::Moving) text = _text;  // he only turns round, or hasn't arrived yet
  else if (flanker) text = place->CouldFight(flanker) ? "FLANKED! FIRE BACK" : "FLANKED!";
  else if (Orders->IsAtFlag()) text = "HOLD THE FLAG";
  else if (state == State::ChooseTarget) text = "TAP AN ENEMY";
  else if (!isOffered(Orders->LeftButton) && !isOffered(Orders->RightButton)) text = "FIGHT HERE";
  // An order may be missing for a moment while the match looks whether it is still possible.
  if (std::exchange(_text, text).empty()) _textSince = Clock::Real();
  // A notice first wanted at 10.0 appears at 10.4. One that directly follows another appears at
  // once, as the time restarts only after an empty text.
  if (Clock::Real() - _textSince < Patience) text = "";
  Instead->SetText(text);
  Instead->Self()->SetActive(!text.empty());
  Ground->SetActive(text.empty());
}

void PVPOrderPlates::Describe(Type<PVPOrderPlates>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the orders are settled
  type.Field("Orders", &PVPOrderPlates::Orders);
  type.Field("Plate", &PVPOrderPlates::Plate);
  type.Field("Ground", &PVPOrderPlates::Ground);
  type.Field("Instead", &PVPOrderPlates::Instead);
  type.Field("Warning", &PVPOrderPlates::Warning);
}

// --- PVPOrderToFlag ---
void PVPOrderToFlag::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
  // Kept before OnLateFrame first overwrites it, so that the label can return to it.
  if (Label) _moves = Label->Value;
}

void PVPOrderToFlag::OnLateFrame() {
  const bool staysThere = Label && Orders->StaysAtFlag(Side);
  Sign->SetActive(staysThere || Orders->LeadsToFlag(Side));
  Against->SetActive(Orders->LeadsOffFlag(Side));
  if (Label) Label->SetText(staysThere ? "OTHER COVER" : std::string_view(_moves));
}

void PVPOrderToFlag::Describe(Type<PVPOrderToFlag>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the orders are settled
  type.Field("Orders", &PVPOrderToFlag::Orders);
  type.Field("Side", &PVPOrderToFlag::Side);
  type.Field("Sign", &PVPOrderToFlag::Sign);
  type.Field("Against", &PVPOrderToFlag::Against);
  type.Field("Label", &PVPOrderToFlag::Label);
}
