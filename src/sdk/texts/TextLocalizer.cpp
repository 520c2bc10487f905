/*
 * Puts the translation of its key on its Text when enabled, and again at each change of language
 * until it is disabled.
 */
#include "sdk/texts/TextLocalizer.h"

#include "engine/ui/Text.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Tessaro.h"

void TextLocalizer::OnCreate() { _text = Get<engine::Text>(); }

void TextLocalizer::OnEnable() {
  Show({});
  Manager().OnLanguageChanged.Add(this, &TextLocalizer::Show);
}

void TextLocalizer::OnDisable() { Manager().OnLanguageChanged.Remove(this, &TextLocalizer::Show); }

ILocalizationManager& TextLocalizer::Manager() {
  if (!_manager) _manager = Tessaro::ServiceLocator().Resolve<ILocalizationManager>();
  return *_manager;
}

void TextLocalizer::Show(SystemLanguage) {
  std::string text = Manager().Translate(_textKey);
  // A blank translation leaves the canvas with the text it already shows.
  if (!ValueUtility::Trim(text).empty()) _text->SetText(text);
}
