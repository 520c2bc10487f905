/*
 * Declares the languages, the form that texts have in JSON, and the manager that stores and
 * translates them. A caller parses JSON into a LocalizationModel and hands it to AddTranslations,
 * or adds texts one at a time; Translate then returns them by key. Code that shows texts works
 * through ILocalizationManager and listens to OnLanguageChanged, since a string it got earlier
 * doesn't follow a change of language.
 */
#pragma once

#include <map>
#include <optional>

#include "Common.h"

enum class SystemLanguage {
  English = 10,
  French = 14,
  German = 15,
  Indonesian = 20,
  Italian = 21,
  Japanese = 22,
  Korean = 23,
  Portuguese = 28,
  Russian = 30,
  Spanish = 34,
  Thai = 36,
  Turkish = 37,
  Vietnamese = 39,
  ChineseSimplified = 40,
  ChineseTraditional = 41,
  Hindi = 42,
  Unknown = 43
};
// Repeats each number of the enum by hand, so a language that is added or renumbered above has to
// be changed here too, and needs a row in the table of codes in LocalizationManager.cpp.
constexpr auto EnumNames(SystemLanguage) {
  return std::to_array<EnumName>({{"English", 10},
                                  {"French", 14},
                                  {"German", 15},
                                  {"Indonesian", 20},
                                  {"Italian", 21},
                                  {"Japanese", 22},
                                  {"Korean", 23},
                                  {"Portuguese", 28},
                                  {"Russian", 30},
                                  {"Spanish", 34},
                                  {"Thai", 36},
                                  {"Turkish", 37},
                                  {"Vietnamese", 39},
                                  {"ChineseSimplified", 40},
                                  {"ChineseTraditional", 41},
                                  {"Hindi", 42},
                                  {"Unknown", 43}});
}
SystemLanguage StringToLanguage(std::string_view code);  // "en", "zh_HANS"; Unknown for others

// Texts in several languages, as JSON has them. Each entry's texts stand in the order of the languages:
//
//   { "Languages": ["en", "de"], "Entries": [ { "Key": "ok", "Texts": ["Fine", "Gut"] } ] }
struct LocalizationModel {
  struct EntryModel {
    std::string Key;
    std::vector<std::string> Texts;

    static void Describe(Type<EntryModel>& type);
  };
  std::vector<std::string> Languages;
  std::vector<EntryModel> Entries;

  static void Describe(Type<LocalizationModel>& type);
};

class LocalizationJsonParser {
 public:
  // Gives nothing, after logging an error, when the text can't be read as a model.
  static std::optional<LocalizationModel> Parse(std::string_view json);
};

// One text in each language. The first that is added for a language stays.
class TextTranslations {
 public:
  void AddText(SystemLanguage language, const std::string& text);
  // Null when there is none. The pointer belongs to this object and must not outlive it.
  const std::string* Find(SystemLanguage language) const;

 private:
  std::map<SystemLanguage, std::string> _texts;
};

// The SDK's own texts in the player's language, or in English where that lacks them.
class ILocalizationManager {
 public:
  virtual ~ILocalizationManager() = default;
  // Raised with the new language once it is the current one, and not when the same language is set
  // again.
  Event<SystemLanguage> OnLanguageChanged;

  virtual void SetLanguage(SystemLanguage language) = 0;
  // Ignored without a message when the language is Unknown, when the key or text is blank, or when
  // the language already has a text for this key.
  virtual void AddTranslation(const std::string& key, SystemLanguage language, const std::string& text) = 0;
  virtual void AddTranslations(const std::string& key, const std::map<SystemLanguage, std::string>& texts) = 0;
  virtual void AddTranslations(const LocalizationModel& model) = 0;
  virtual std::string Translate(const std::string& key) = 0;  // "" when there is none
  virtual std::string Translate(const std::string& key, SystemLanguage language) = 0;
};

class LocalizationManager : public ILocalizationManager {
 public:
  static constexpr SystemLanguage DefaultLanguage = SystemLanguage::English;

  LocalizationManager();
  void SetLanguage(SystemLanguage language) override;
  void AddTranslation(const std::string& key, SystemLanguage language, const std::string& text) override;
  void AddTranslations(const std::string& key, const std::map<SystemLanguage, std::string>& texts) override;
  void AddTranslations(const LocalizationModel& model) override;
  // Reads the current language at the time of the call, so the same key can give another text
  // after SetLanguage.
  std::string Translate(const std::string& key) override { return Translate(key, _language); }
  std::string Translate(const std::string& key, SystemLanguage language) override;

 private:
  std::map<std::string, TextTranslations> _texts;
  // Needs its value before the constructor's body runs, because SetLanguage compares the new
  // language with it.
  SystemLanguage _language = DefaultLanguage;
};
