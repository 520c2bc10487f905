/*
 * Keeps the SDK's texts by key and then by language, fills that store from JSON or from direct
 * calls, and looks texts up with English to fall back on. JSON becomes a LocalizationModel first,
 * and its language codes turn into enum values only as its texts are added. The current language
 * starts as the device's, and a change of it is announced through OnLanguageChanged. Blank keys
 * are turned away on each way in, and a text already held for a language is not replaced.
 */
#include "sdk/texts/LocalizationManager.h"

#include "engine/data/Records.h"
#include "engine/device/Device.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {

struct Code {
  std::string_view Text;
  SystemLanguage Language;
};
// Both the device's language and the codes in JSON are compared with this table exactly, case
// included, so "zh_hans" or "en_US" finds nothing. A language without a row here can't be reached
// from either.
constexpr Code Codes[] = {{"en", SystemLanguage::English},
                          {"fr", SystemLanguage::French},
                          {"de", SystemLanguage::German},
                          {"in", SystemLanguage::Indonesian},
                          {"it", SystemLanguage::Italian},
                          {"ja", SystemLanguage::Japanese},
                          {"ko", SystemLanguage::Korean},
                          {"pt", SystemLanguage::Portuguese},
                          {"ru", SystemLanguage::Russian},
                          {"es", SystemLanguage::Spanish},
                          {"th", SystemLanguage::Thai},
                          {"tr", SystemLanguage::Turkish},
                          {"vi", SystemLanguage::Vietnamese},
                          {"zh_HANS", SystemLanguage::ChineseSimplified},
                          {"zh_HANT", SystemLanguage::ChineseTraditional},
                          {"hi", SystemLanguage::Hindi}};

bool IsBlank(std::string_view text) { return ValueUtility::Trim(text).empty(); }

// Brings the device's language into the table's spelling before the search. Chinese is split by
// the whole locale: "zh" with "zh_TW" becomes "zh_HANT", while "zh" with "zh_CN" becomes
// "zh_HANS". Unlike StringToLanguage, it gives Unknown without a line in the log.
SystemLanguage DeviceLanguage() {
  const engine::DeviceFacts& facts = engine::Device::Facts();
  bool traditional = facts.Locale == "zh_TW" || facts.Locale == "zh_HK" || facts.Locale == "zh_MO";
  std::string_view code = facts.Language == "zh"   ? (traditional ? "zh_HANT" : "zh_HANS")
                          : facts.Language == "id" ? "in"
                                                   : std::string_view(facts.Language);
  for (const Code& each : Codes)
    if (each.Text == code) return each.Language;
  return SystemLanguage::Unknown;
}

}  // namespace

SystemLanguage StringToLanguage(std::string_view code) {
  for (const Code& each : Codes)
    if (each.Text == code) return each.Language;
  Tessaro::Logger().LogInfo(format("Not supported language: {}", code));
  return SystemLanguage::Unknown;
}

// --- reading ---
void LocalizationModel::EntryModel::Describe(Type<EntryModel>& type) {
  type.Field("Key", &EntryModel::Key);
  type.Field("Texts", &EntryModel::Texts);
}

void LocalizationModel::Describe(Type<LocalizationModel>& type) {
  type.Field("Languages", &LocalizationModel::Languages);
  type.Field("Entries", &LocalizationModel::Entries);
}

// An empty result means that reading failed, and the reason is in the log. Only a
// std::runtime_error is caught; an exception of another kind reaches the caller.
std::optional<LocalizationModel> LocalizationJsonParser::Parse(std::string_view json) {
  try {
    LocalizationModel model;
    engine::FromJson(json, model);
    return model;
  } catch (const std::runtime_error& error) {
    Tessaro::Logger().LogError(format("Failed to parse JSON: {}", error.what()));
    return {};
  }
}

// --- texts ---
void TextTranslations::AddText(SystemLanguage language, const std::string& text) {
  // emplace leaves a text that is already there alone and reports that in second.
  // LocalizationManager asks Find first, so it doesn't run into this error.
  if (!_texts.emplace(language, text).second)
    Tessaro::Logger().LogError(format("Text for {} language already exists", EnumerationsUtility::GetName(language)));
}

// Null when the language has no text. The pointer leads into the map, whose entries don't move
// when others are added.
const std::string* TextTranslations::Find(SystemLanguage language) const {
  auto found = _texts.find(language);
  return found == _texts.end() ? nullptr : &found->second;
}

// _language is English by its initializer at this point, so a device in English changes nothing
// here. For another language the event is raised before a listener can have been added.
LocalizationManager::LocalizationManager() { SetLanguage(DeviceLanguage()); }

void LocalizationManager::SetLanguage(SystemLanguage language) {
  // The new language is stored before the event is raised, so a listener that calls Translate(key)
  // already gets it. Setting the same language again raises nothing.
  if (std::exchange(_language, language) != language) OnLanguageChanged.Raise(language);
}

void LocalizationManager::AddTranslation(const std::string& key, SystemLanguage language, const std::string& text) {
  // Dropping Unknown here is what skips the texts of a model's language whose code isn't
  // supported.
  if (language == SystemLanguage::Unknown || IsBlank(key) || IsBlank(text)) return;
  TextTranslations& translations = _texts[key];
  if (!translations.Find(language)) translations.AddText(language, text);
}

void LocalizationManager::AddTranslations(const std::string& key, const std::map<SystemLanguage, std::string>& texts) {
  if (IsBlank(key)) return;
  TextTranslations& translations = _texts[key];
  for (const auto& [language, text] : texts) {
    if (translations.Find(language))
      Tessaro::Logger().LogWarning(
          format("Text ({}) already presented in {}. Skipped", key, EnumerationsUtility::GetName(language)));
    else translations.AddText(language, text);
  }
}

void LocalizationManager::AddTranslations(const LocalizationModel& model) {
  for (const LocalizationModel::EntryModel& entry : model.Entries)
    for (size_t i = 0; i < entry.Texts.size() && i < model.Languages.size(); ++i)
      if (!IsBlank(entry.Key) && !IsBlank(entry.Texts[i]))
        AddTranslation(entry.Key, StringToLanguage(model.Languages[i]), entry.Texts[i]);
}

std::string LocalizationManager::Translate(const std::string& key, SystemLanguage language) {
  if (IsBlank(key)) return "";
  auto found = _texts.find(key);
  if (found == _texts.end()) {
    Tessaro::Logger().LogError("Key " + key + " is not presented.");
    return "";
  }
  auto look = [&](SystemLanguage wanted) {
    const std::string* text = found->second.Find(wanted);
    if (!text)
      Tessaro::Logger().LogWarning(
          format("Text with key:{} in not presented in {}", key, EnumerationsUtility::GetName(wanted)));
    return text;
  };
  const std::string* text = look(language);
  // With only English held and German asked for, the first look logs a warning and this second one
  // returns the English text. When English itself was asked for, a second look would only repeat
  // the warning.
  if (!text && language != DefaultLanguage) {
    Tessaro::Logger().LogInfo(
        format("Trying to get text ({}) in default language: {}", key, EnumerationsUtility::GetName(DefaultLanguage)));
    text = look(DefaultLanguage);
  }
  return text ? *text : "";
}
