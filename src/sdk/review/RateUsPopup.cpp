/*
 * Lets a player rate the game by sliding a finger over a row of stars. The input handler follows
 * one finger and raises an event when the star under it changes and when it lifts over one. The
 * popup listens while enabled: it lights the stars, and a choice starts the Rate routine, which
 * waits, sends high ratings on to the platform handler and closes.
 */
#include "sdk/review/RateUsPopup.h"

#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/TapGuard.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

// --- RateUsStar ------------------------------------------------------------------------------------------------------
void RateUsStar::Describe(Type<RateUsStar>& type) { type.Field("_starImage", &RateUsStar::_starImage); }
void RateUsStar::SetSprite(Texture* sprite) { _starImage->Sprite = sprite; }

// --- RateUsInputHandler ----------------------------------------------------------------------------------------------
void RateUsInputHandler::OnFrame() {
  // Only one finger counts: others that go down are ignored until the followed one is released.
  for (const engine::Finger& finger : engine::Input::Fingers())
    if (!_finger && finger.WentDown && engine::TapGuard::HoldsFor(Self()) <= 0) _finger = finger.Id;
  const engine::Finger* followed = _finger ? engine::Input::Find(*_finger) : nullptr;
  // A finger that is no longer listed is let go without selecting a star.
  if (!followed) return _finger.reset();
  const engine::Finger finger = *followed;
  FindHoveredStar(finger.Position);
  if (!finger.WentUp) return;
  // Released before the event, so the handler is ready for a new finger whatever the listeners do.
  _finger.reset();
  if (_currentHoveredStar) OnStarSelected.Raise(_currentHoveredStar.Get());
}

void RateUsInputHandler::OnDisable() {
  _finger.reset();
  _currentHoveredStar = nullptr;
}

void RateUsInputHandler::FindHoveredStar(Vec2 pixel) {
  RateUsStar* star = nullptr;
  // The first object with a RateUsStar wins; if none has one, star ends up null.
  for (Object* hit : engine::Ui::AllAt(pixel))
    if ((star = hit->Get<RateUsStar>())) break;
  // Listeners hear of changes only, and null tells them that the finger has left the stars.
  if (star == _currentHoveredStar.Get()) return;
  _currentHoveredStar = star;
  OnStarHovered.Raise(star);
}

// --- RateUsPopup -----------------------------------------------------------------------------------------------------
void RateUsPopup::Describe(Type<RateUsPopup>& type) {
  type.Field("_config", &RateUsPopup::_config);
  type.Field("_rateUsButton", &RateUsPopup::_rateUsButton);
  type.Field("_closeButton", &RateUsPopup::_closeButton);
  type.Field("_starsInactiveSprite", &RateUsPopup::_starsInactiveSprite);
  type.Field("_starsActiveSprite", &RateUsPopup::_starsActiveSprite);
  type.Field("_stars", &RateUsPopup::_stars);
  type.Field("_inputHandler", &RateUsPopup::_inputHandler);
  type.Operation("Close", &RateUsPopup::Close);
}

void RateUsPopup::Initialize(const IRateUsConfig* config, const IRateUsSettings* settings, Component* host) {
  // Whatever the caller leaves null is taken from the popup's own _config.
  _rateUsConfig = config ? config : &*_config;
  _rateUsSettings = settings ? settings : &*_config;
  // The popup can't be the host: Rate closes it right after RequestReview, whose routines still
  // have to run.
  if (!host || host == this) host = Tessaro::HostObject()->Get<RoutineRunner>();
  _platformHandler = std::make_shared<RateUsPlatformHandler>(*_rateUsConfig, *_rateUsSettings, host);
}

void RateUsPopup::OnEnable() {
  _inputHandler->OnStarHovered.Add(this, &RateUsPopup::OnStarHovered);
  _inputHandler->OnStarSelected.Add(this, &RateUsPopup::OnStarSelected);
  _closeButton->Click.Add(this, &RateUsPopup::OnCloseButton);
  _closeButton->Self()->SetActive(true);
  Setup();
  // Must follow Setup, which reads IsEnabled from the config.
  if (!IsEnabled) Close();
}

void RateUsPopup::OnDisable() {
  if (_closeButton) _closeButton->Click.Remove(this, &RateUsPopup::OnCloseButton);
  if (!_inputHandler) return;
  _inputHandler->OnStarHovered.Remove(this, &RateUsPopup::OnStarHovered);
  _inputHandler->OnStarSelected.Remove(this, &RateUsPopup::OnStarSelected);
}

void RateUsPopup::Setup() {
  // Covers a popup that is enabled without Initialize having been called.
  if (!_platformHandler) Initialize(nullptr, nullptr, nullptr);
  IsEnabled = _rateUsConfig->IsEnabled();
  _rateUsButton->Interactable = false;
  // Indexes start at 1 in the order of _stars, so a star's index is also its rating.
  for (int index = 0; const Ref<RateUsStar>& star : _stars) star->Setup(++index);
  OnStarHovered(nullptr);
}

void RateUsPopup::OnStarHovered(RateUsStar* hovered) {
  if (_rating) return;  // what he has chosen stays lit
  // With the third star hovered, stars 1 to 3 get the active sprite and the rest the inactive one;
  // null makes them all inactive.
  for (const Ref<RateUsStar>& star : _stars)
    star->SetSprite((hovered && star->Index <= hovered->Index ? _starsActiveSprite : _starsInactiveSprite).Get());
}

void RateUsPopup::OnStarSelected(RateUsStar* star) {
  // The first choice stands: while its routine runs, later ones are ignored.
  if (!_rating) _rating = StartRoutine(Rate(star->Index));
}

Routine RateUsPopup::Rate(int stars) {
  _rateUsButton->Interactable = true;
  // Hidden during the wait, so the player can't close the popup and raise OnClose after choosing.
  _closeButton->Self()->SetActive(false);
  co_await Seconds(_rateUsSettings->HideDelay());
  if (stars >= LeastStarsForReview) _platformHandler->RequestReview();
  Close();
  // Nothing is awaited after Close, so the routine reaches this line without giving up control.
  OnRated.Raise(stars);
}

void RateUsPopup::OnCloseButton() {
  // Closing by the button tells OnClose only, as no rating was given.
  OnClose.Raise();
  Close();
}
