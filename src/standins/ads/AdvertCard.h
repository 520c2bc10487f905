#pragma once

#include "core/time/GameTime.h"
#include "standins/StandinWindow.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// What is shown in the place of a full-screen advert: an item of the game's own catalogue, for a few seconds. Meanwhile
// the game is in the background, as it would be on a phone, and its time stands.
class AdvertCard : public StandinWindow {
 public:
  Ref<engine::Image> Picture, Glow, Progress;
  Ref<engine::Text> ItemName, About, Countdown;
  Ref<Object> RewardedOnly;  // what tells of the reward, and the button that gives it up

  // Only a rewarded one can be closed before its end.
  void Play(float seconds, bool rewarded, std::function<void(bool watched)> ended);
  void CloseEarly();

  static void Describe(Type<AdvertCard>& type);

 protected:
  void OnFrame() override;
  void OnAppPause(bool paused) override { _gameIsAway = paused; }

 private:
  void ShowNextItem();
  void Advance(float seconds);
  void End(bool watched);

  float _length = 1, _time = 0;
  bool _rewarded = false, _gameIsAway = false;
  std::function<void(bool)> _ended;
  GameTimePauseRequest _pause;
};
