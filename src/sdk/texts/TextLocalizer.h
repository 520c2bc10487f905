#pragma once

#include "Common.h"
#include "sdk/texts/LocalizationManager.h"

namespace engine {
class Text;
}

// Shows one of the SDK's texts on a canvas, in the player's language.
class TextLocalizer : public Component {
 public:
  static void Describe(Type<TextLocalizer>& type) { type.Field("_textKey", &TextLocalizer::_textKey); }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  ILocalizationManager& Manager();
  void Show(SystemLanguage);

  std::string _textKey;
  Ref<engine::Text> _text;
  ILocalizationManager* _manager = nullptr;
};
