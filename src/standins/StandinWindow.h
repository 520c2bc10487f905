#pragma once

#include "Common.h"

// What a stand-in shows over the whole game, through changes of scene. It stands on the root of its template. As on a
// phone, keys go to the foremost one and not to the game.
class StandinWindow : public Component {
 public:
  SceneEvent<> Back;  // the Escape key

  // A copy of the template under that name. Null, with a message, when the template can't be read.
  template <class T>
  static T* Open(std::string_view templateKey, std::string_view name) {
    Object* copy = Instantiate(templateKey, name);
    return copy ? copy->Get<T>() : nullptr;
  }
  void Dismiss();  // at once

  static void TakeKeys();  // for the frame loop
  static void Describe(Type<StandinWindow>& type) { type.Field("Back", &StandinWindow::Back); }

 protected:
  void OnEnable() override { _open.push_back(this); }
  void OnDisable() override { std::erase(_open, Ref<StandinWindow>(this)); }

 private:
  static Object* Instantiate(std::string_view templateKey, std::string_view name);
  static inline std::vector<Ref<StandinWindow>> _open;
};
