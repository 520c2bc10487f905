#pragma once

#include "sdk/review/RateUsPlatform.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

// One star of the popup. Its object must take touches.
class RateUsStar : public Component {
 public:
  int Index = 0;  // from 1

  void Setup(int index) { Index = index; }
  void SetSprite(Texture* sprite);

  static void Describe(Type<RateUsStar>& type);

 private:
  Ref<engine::Image> _starImage;
};

// Follows a finger over the stars: the first that goes down while they show, for one that was busy with something else
// doesn't count.
class RateUsInputHandler : public Component {
 public:
  Event<RateUsStar*> OnStarHovered;   // null when it has left them
  Event<RateUsStar*> OnStarSelected;  // it was lifted there

 protected:
  void OnFrame() override;
  void OnDisable() override;

 private:
  void FindHoveredStar(Vec2 pixel);

  std::optional<int> _finger;  // that it follows
  Ref<RateUsStar> _currentHoveredStar;
};

// Asks the player to rate the game, once its object is switched on, and switches that off again. Four stars or more
// lead on to the store's review. It stores nothing.
class RateUsPopup : public Component {
 public:
  static constexpr int LeastStarsForReview = 4;

  Event<int> OnRated;      // with the stars, after it has closed
  Event<> OnClose;         // only by its close button
  bool IsEnabled = false;  // as its config said when it was last switched on

  // What is null comes from its own asset. The host runs the review, which outlasts the popup; without one the SDK
  // does.
  void Initialize(const IRateUsConfig* config, const IRateUsSettings* settings, Component* host);
  virtual void Close() { Self()->SetActive(false); }

  static void Describe(Type<RateUsPopup>& type);

 protected:
  virtual void Setup();
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnStarHovered(RateUsStar* star);
  void OnStarSelected(RateUsStar* star);
  void OnCloseButton();
  Routine Rate(int stars);

  Ref<RateUsConfig> _config;
  Ref<engine::Button> _rateUsButton, _closeButton;
  Ref<Texture> _starsInactiveSprite, _starsActiveSprite;
  std::vector<Ref<RateUsStar>> _stars;  // from the left
  Ref<RateUsInputHandler> _inputHandler;

  std::shared_ptr<RateUsPlatformHandler> _platformHandler;
  const IRateUsConfig* _rateUsConfig = nullptr;
  const IRateUsSettings* _rateUsSettings = nullptr;
  RoutineHandle _rating;
};
