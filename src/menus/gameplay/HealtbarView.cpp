/*
 * Follows the health of one target with two bars. A change event updates the main bar at once,
 * notes the time and shows or hides the whole; the frame step then lets the second bar catch up
 * after a delay. Without an IAlive nothing is subscribed and the frame step returns at its start.
 */
#include "menus/gameplay/HealtbarView.h"

#include "characters/damage/IAlive.h"
#include "engine/ui/Image.h"
#include "menus/widgets/CanvasGroupFader.h"

void HealtbarView::OnCreate() { Fader->HideForce(); }

void HealtbarView::OnStart() {
  _iHealth = IHealthTarget ? IHealthTarget->Get<IAlive>() : nullptr;
  if (!_iHealth) return;
  _iHealth->IHealthChangedEvent.Add(this, &HealtbarView::OnHealthChanged);
  Refresh();
}

void HealtbarView::Refresh() {
  // Guards the division: without a maximum the bar keeps its last fill.
  if (_iHealth->MaxHealth() <= 0) return;
  const float share = engine::Clamp01(_iHealth->Health() / _iHealth->MaxHealth());
  // With LeastShown at 0.08, 3 health of 100 fills 0.08 of the bar and not 0.03, while 0 stays
  // empty.
  BarMain->FillAmount = share > 0 ? std::max(share, LeastShown) : 0;
}

void HealtbarView::OnHealthChanged(float value) {
  Refresh();
  bool wounded = _iHealth->Health() < _iHealth->MaxHealth();
  if (value != 0 && wounded) {
    _isChanged = true;
    _lastChangeTime = Clock::Game();
  }
  if (!_iHealth->IsAlive() || value <= 0) Hide();  // some tell of their last health before they count as dead
  else if (wounded) Show();
}

void HealtbarView::Show() {
  if (Fader->SetShowed(true)) DropTrail();
}

void HealtbarView::Hide() {
  if (Fader->SetShowed(false)) DropTrail();
}

void HealtbarView::DropTrail() {
  BarDelayed->SetEnabled(false);
  BarDelayed->FillAmount = BarMain->FillAmount;
}

void HealtbarView::OnFrame() {
  if (!_iHealth) return;
  Refresh();
  if (UpdateAlways) _iHealth->IsAlive() ? Show() : Hide();
  if (!_isChanged) return;
  // Each new change puts the wait off again. With the default values a loss of half the bar stands
  // for 1 second and then shrinks for 0.5 / 0.2 = 2.5 seconds.
  if (Clock::Game() > _lastChangeTime + UpdateDelay) {
    float& trail = BarDelayed->FillAmount;
    trail = engine::MoveTowards(trail, BarMain->FillAmount, UpdateSpeed * Clock::GameStep());
    _isChanged = trail != BarMain->FillAmount;
  }
  BarDelayed->SetEnabled(_isChanged);
}

void HealtbarView::Describe(Type<HealtbarView>& type) {
  type.Field("IHealthTarget", &HealtbarView::IHealthTarget);
  type.Field("Fader", &HealtbarView::Fader);
  type.Field("BarMain", &HealtbarView::BarMain);
  type.Field("BarDelayed", &HealtbarView::BarDelayed);
  type.Field("UpdateDelay", &HealtbarView::UpdateDelay);
  type.Field("UpdateSpeed", &HealtbarView::UpdateSpeed);
  type.Field("UpdateAlways", &HealtbarView::UpdateAlways);
  type.Field("LeastShown", &HealtbarView::LeastShown);
  type.Operation("Show", &HealtbarView::Show);
  type.Operation("Hide", &HealtbarView::Hide);
}
