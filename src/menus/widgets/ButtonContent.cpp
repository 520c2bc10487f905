/*
 * Passes a picture and a text on to the two views bound to it, and looks up the button on the same
 * object at the first request, keeping it for later calls.
 */
#include "menus/widgets/ButtonContent.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"

void ButtonContent::Describe(Type<ButtonContent>& type) {
  type.Field("IconView", &ButtonContent::IconView);
  type.Field("TextView", &ButtonContent::TextView);
  type.Operation("SetIcon", &ButtonContent::SetIcon);
  type.Operation("SetText", &ButtonContent::SetText);
}

engine::Button* ButtonContent::GetButton() {
  if (!_button) _button = Get<engine::Button>();
  return _button.Get();
}

void ButtonContent::SetIcon(Texture* sprite) { IconView->SetSprite(sprite); }
void ButtonContent::SetText(std::string_view text) { TextView->SetText(text); }
