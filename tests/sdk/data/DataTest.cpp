/*
 * Checks the small helpers beneath the SDK's modules directly, without starting it: logging, JSON,
 * typed values, stored data and its migration, show counters and translated texts. The tests don't
 * build on each other. Many of them look at the preferences a helper leaves behind or at the
 * messages it logs, since bad input is mostly answered with a default and a message rather than an
 * exception.
 */
#include <gtest/gtest.h>

#include "engine/data/Preferences.h"
#include "sdk/ads/manager/AdvertisingShowCounter.h"
#include "sdk/consent/PrivacyPolicyTexts.h"
#include "sdk/data/DataMigration.h"
#include "sdk/data/DictionaryExtensions.h"
#include "sdk/data/JsonUtility.h"
#include "sdk/data/SaveUtility.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/remoteconfig/RemoteConfigJsonHelper.h"
#include "sdk/texts/LocalizationManager.h"
#include "tests/World.h"

namespace {

TEST(SdkLogger, PrintsFromItsLevelOn) {
  LogCatcher log;
  EXPECT_EQ(Tessaro::Logger().LogLevel(), TessaroSDK::LogLevel::Warning);
  Tessaro::Logger().LogWarning("careful");
  Tessaro::Logger().LogError("broken", "red");
  int made = 0;
  // The text is made by a function, which must not run when the level keeps the message back. So
  // "made" stays 0.
  Tessaro::Logger().LogInfo([&] { return std::to_string(++made); });
  Tessaro::Logger().LogEvent("AppMetrica", "shot");
  ASSERT_EQ(log.Messages.size(), 2u);
  EXPECT_EQ(log.Messages[0].Text, "Tessaro:W: careful");
  EXPECT_EQ(log.Messages[1].Text, "<color=red>Tessaro:E: broken</color>");
  EXPECT_EQ(made, 0);
  // Events are printed at Info, which is why the same call was silent above.
  Tessaro::Logger().SetLogLevel(TessaroSDK::LogLevel::Info);
  Tessaro::Logger().LogEvent("AppMetrica", "shot", {{"level", 5}, {"place", "a/b"}});
  EXPECT_EQ(log.Messages.back().Text, R"(Tessaro:I: AppMetrica: shot: {"level":5,"place":"a\/b"})");
}

TEST(SdkLogger, ThePlayersDeviceCanAskForMore) {
  LoggingSettings& settings = LoggingSettings::Instance();
  // The stored name is read whatever its case, though it is written back as "Error" with a
  // capital.
  Preferences::SetText("TessaroSDK.Logging.LogLevel", "info");
  EXPECT_TRUE(settings.IsExternalSdkInfoLogEnabled());
  settings.SetOverridenLogLevel(TessaroSDK::LogLevel::Error);
  EXPECT_EQ(Preferences::GetText("TessaroSDK.Logging.LogLevel"), "Error");
  settings.SetOverridenLogLevel(TessaroSDK::LogLevel::Warning);  // what it is anyway
  EXPECT_FALSE(Preferences::Has("TessaroSDK.Logging.LogLevel"));
}

TEST(JsonUtility, KeepsTheTypesOfNumbers) {
  Value list = JsonUtility::Deserialize(R"([1, 2.5, "a\u00e9"])");
  ASSERT_EQ(list.Size(), 3u);
  EXPECT_TRUE(list.Items()[0].IsInteger() && list.Items()[1].IsFloat());
  // The tilde is the last character written as it is; the one after it, 0x7F, is escaped like
  // those beyond ASCII.
  EXPECT_EQ(JsonUtility::Serialize(Value("~\x7F")), R"("~\u007f")");
  EXPECT_EQ(JsonUtility::Serialize(list), R"([1,2.5,"a\u00e9"])");
  // Text that breaks off gives null instead of throwing.
  EXPECT_TRUE(JsonUtility::Deserialize("{\"a\":").IsNull());
}

TEST(ValueUtility, RoundsToEvenAndReadsTyped) {
  // Halves go to the even neighbour: 2.5 becomes 2 but 3.5 becomes 4.
  EXPECT_EQ(ValueUtility::ToStringInvariant(2.5f, 0, true), "2");
  EXPECT_EQ(ValueUtility::ToStringInvariant(3.5f, 0, true), "4");
  EXPECT_EQ(ValueUtility::ToStringInvariant(1.5f, 2), "1.50");
  // "a" comes twice and the later value wins, so the sum below is 7 + 2.5 = 9.5.
  ValueUtility::Dictionary values = ValueUtility::ToDictionary({{"a", 1}, {"b", "2.5"}, {"a", "7"}});
  ASSERT_EQ(values.size(), 2u);
  int whole = 0;
  float number = 0;
  EXPECT_TRUE(ValueUtility::TryGetTypedValue(values, "a", whole));
  EXPECT_TRUE(ValueUtility::TryGetTypedValue(values, "b", number));
  EXPECT_EQ(float(whole) + number, 9.5f);
  // "2.5" can be read as a float, but must not be cut down to a whole number.
  EXPECT_FALSE(ValueUtility::TryGetTypedValue(values, "b", whole));
  EXPECT_FALSE(ValueUtility::TryGetTypedValue(values, "c", whole));
}

TEST(DataSaver, DatesKeepTheirMomentInEveryTimeZone) {
  setenv("TZ", "Europe/Berlin", 1);
  // The C library takes up a changed TZ for certain only after this call.
  tzset();
  PreferenceDataSaver saver;
  const int64_t summer = 638'250'000'000'000'000;  // 2023-07-15
  saver.SetDate("utc", {summer, DateTime::Kinds::Utc});
  // The kind of the date sits above the ticks in the same number; for Utc that is bit 62.
  EXPECT_EQ(Preferences::GetText("utc"), std::to_string(summer + (int64_t(1) << 62)));
  DateTime local{summer, DateTime::Kinds::Local};
  saver.SetDate("local", local);
  EXPECT_EQ(saver.GetDate("utc"), (DateTime{summer, DateTime::Kinds::Utc}));
  EXPECT_EQ(saver.GetDate("local"), local);
  setenv("TZ", "UTC", 1);
  tzset();
  // Berlin is two hours ahead of UTC in summer, and an hour has 36,000,000,000 ticks. The same
  // moment read under UTC is therefore two hours less on the clock.
  EXPECT_EQ(saver.GetDate("local").Ticks, summer - 2 * 36'000'000'000);
  EXPECT_EQ(saver.GetDate("none", local), local);
}

TEST(DataSaver, ObjectsAndOldSaversComeAlong) {
  struct Old : PreferenceDataSaver {
    // GetInt answers 12 for whatever key it is given, so only this check keeps "gems" from being
    // carried over.
    bool HasKey(const std::string& key) override { return key == "coins"; }
    int GetInt(const std::string&, int) override { return 12; }
  } old;
  Tessaro::ServiceLocator().Bind<IDataSaver>().AsSingleton<PreferenceDataSaver>();
  IDataSaver& saver = *Tessaro::ServiceLocator().Resolve<IDataSaver>();
  DefaultDataServiceMigrator migrator;
  // If the old saver is the current one there is nothing to move.
  migrator.SetPreviousDataSaver(&saver);
  EXPECT_FALSE(migrator.ShouldMigrateData("2"));
  migrator.SetPreviousDataSaver(&old);
  EXPECT_TRUE(migrator.ShouldMigrateData("2"));
  migrator.MigrateData<int>("coins");
  migrator.MigrateData<int>("gems");
  // Remembers the version: "2" is then done, while "3" asks for a migration again.
  migrator.FinishedDataMigration("2");
  EXPECT_EQ(saver.GetInt("coins"), 12);
  EXPECT_FALSE(saver.HasKey("gems"));
  EXPECT_FALSE(migrator.ShouldMigrateData("2"));
  EXPECT_TRUE(migrator.ShouldMigrateData("3"));

  saver.SetObject("model", LocalizationModel{{"en"}, {{"ok", {"Fine"}}}});
  EXPECT_EQ(saver.Get<LocalizationModel>("model").Entries[0].Texts[0], "Fine");
  LogCatcher log;
  // Broken JSON must give an empty object and a single message.
  saver.SetString("model", "{");
  EXPECT_TRUE(saver.Get<LocalizationModel>("model").Entries.empty());
  EXPECT_EQ(log.Count("model"), 1);
  // A number other than 1 counts as true as well.
  saver.SetInt("flag", 2);
  EXPECT_TRUE(saver.GetBool("flag"));
}

TEST(AdvertisingShowCounter, CountsShowsAndRetries) {
  // Has to be stored before the counter is made, which takes its lifetime count from it.
  Preferences::SetInt("Tessaro.RewardedVideoCount", 7);
  AdvertisingShowCounter counter(AdType::RewardedVideo);
  EXPECT_EQ(counter.ShowInLifetimeCounter.Count, 7);
  // The session count is the number of the coming show, so it starts at 1 and is 2 after the
  // first.
  EXPECT_EQ(counter.ShowInSessionCounter.Count, 1);
  counter.AdLoadFailed();
  counter.AdLoadFailed();
  EXPECT_EQ(counter.RetryCounter.Count, 2);
  counter.AdSuccessfullyShown();
  counter.AdFullyWatched();
  AdvertisingShowCounter(AdType::Interstitial).AdFullyWatched();
  // A successful show also clears the two failed loads.
  EXPECT_EQ(counter.RetryCounter.Count, 0);
  EXPECT_EQ(counter.ShowInSessionCounter.Count, 2);
  Preferences::Open(Preferences::Folder());  // it was flushed
  EXPECT_EQ(Preferences::GetInt("Tessaro.RewardedVideoCount"), 8);
  EXPECT_EQ(Preferences::GetInt("Tessaro.InterstitialVideoCount"), 1);
}

// Stored by earlier versions, so these numbers never change.
TEST(SaveUtility, HashesLikeItAlwaysHas) {
  EXPECT_EQ(SaveUtility::HashOf(""), 371857150);
  EXPECT_EQ(SaveUtility::HashOf("abc"), 1099313834);
  // The hash ends at the first zero byte, so whatever follows "abc" there doesn't count.
  EXPECT_EQ(SaveUtility::HashOf(std::string_view("abc\0def", 7)), 1099313834);
  // The emoji lies beyond 16 bits and must still change the result.
  EXPECT_NE(SaveUtility::HashOf("a\u00e9\U0001F600"), SaveUtility::HashOf("a\u00e9"));
}

TEST(DictionaryExtensions, LeavesOutWhatIsMissing) {
  Value map;
  LogCatcher log;
  DictionaryExtensions::AddIfNotEmpty(map, "name", "");
  // The last argument keeps the helper quiet about an empty value. That leaves the one message,
  // about "name".
  DictionaryExtensions::AddIfNotEmpty(map, "note", "", true);
  DictionaryExtensions::AddIfNotEmpty(map, "level", std::optional<int>(3));
  // A missing value is written as -1 here instead of being left out.
  DictionaryExtensions::AddIfNotEmptyOrMinusOne(map, "stage", {}, true);
  EXPECT_EQ(WriteJson(map), R"({"level":3,"stage":-1})");
  ASSERT_EQ(log.Messages.size(), 1u);
  EXPECT_TRUE(log.Has("Parameter name was empty. It cannot be null or empty."));
  EXPECT_EQ(RemoteConfigJsonHelper::DeserializeListString(R"( ["a","b"])"), (std::vector<std::string>{"a", "b"}));
  EXPECT_FALSE(RemoteConfigJsonHelper::DeserializeListString("[1"));
}

TEST(Localization, FallsBackToEnglish) {
  // The messages about missing translations aren't printed at the default level.
  Tessaro::Logger().SetLogLevel(TessaroSDK::LogLevel::Info);
  LocalizationManager texts;
  LogCatcher log;
  texts.AddTranslations(*LocalizationJsonParser::Parse(
      R"({ "Languages": ["en", "xx"], "Entries": [ { "Key": "ok", "Texts": ["Fine", "?"] }, { "Key": " ", "Texts": ["no"] } ] })"));
  EXPECT_TRUE(log.Has("Not supported language: xx"));
  EXPECT_EQ(texts.Translate("ok", SystemLanguage::German), "Fine");
  EXPECT_TRUE(log.Has("Text with key:ok in not presented in German") &&
              log.Has("Trying to get text (ok) in default language: English"));
  EXPECT_EQ(texts.Translate("none"), "");
  EXPECT_TRUE(log.Has("Key none is not presented."));
  // Adding never overwrites: English keeps "Fine" and says so in the log, while German was still
  // free and is taken in.
  texts.AddTranslations("ok", {{SystemLanguage::English, "Other"}, {SystemLanguage::German, "Gut"}});
  EXPECT_TRUE(log.Has("Text (ok) already presented in English. Skipped"));
  // Sets the language for calls to Translate that name none.
  texts.SetLanguage(SystemLanguage::German);
  EXPECT_EQ(texts.Translate("ok"), "Gut");
  // An array at the top isn't a set of translations, so there is no result.
  EXPECT_FALSE(LocalizationJsonParser::Parse("[]"));
}

TEST(PrivacyPolicyTexts, NamesWhatSaysNothing) {
  LogCatcher log;
  // Two of these texts say nothing. The blank link text is reported, whereas the empty last one is
  // quietly filled with "long".
  PrivacyPolicyTexts texts("Privacy", "short", "long", " ", "terms", "Continue", "");
  EXPECT_EQ(texts.DefaultToTcfDescription, "long");
  ASSERT_EQ(log.Messages.size(), 1u);
  EXPECT_TRUE(log.Has("Invalid text! Argument: privacyPolicyLinkText"));
}

}  // namespace
