/*
 * Creates windows from templates and passes the Escape key to the one that was enabled last.
 */
#include "standins/StandinWindow.h"

#include "engine/input/Input.h"

Object* StandinWindow::Instantiate(std::string_view templateKey, std::string_view name) {
  const Object* original = engine::Assets::Load<Object>(templateKey);
  if (!original) return nullptr;
  Object* copy = Object::Instantiate(original);
  copy->Name = name;
  copy->KeepAcrossScenes();
  return copy;
}

void StandinWindow::Dismiss() {
  // Switching off runs OnDisable, which takes the window out of _open, so it gets no more keys.
  Self()->SetActive(false);
  Object::Destroy(Self());
}

void StandinWindow::TakeKeys() {
  if (_open.empty()) return;
  const bool back = engine::Input::KeyDown("Escape");
  engine::Input::ClaimKeys();
  if (back) _open.back()->Back.Raise();
}
