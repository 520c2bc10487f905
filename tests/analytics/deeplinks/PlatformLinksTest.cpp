/*
 * Checks how link text is parsed, how its query becomes typed, sorted data, and how links reach
 * listeners. PlatformDeepLinkData fills its members from a parsed Uri, and the service keeps one
 * such object for the launch link and one for the latest activation. The scripted platform answers
 * are set before StartSdk, so that the launch link is there to be read.
 */
#include "analytics/deeplinks/LinkParameters.h"
#include "analytics/deeplinks/PlatformDeepLinkService.h"
#include "tests/analytics/Damage.h"
#include "tests/sdk/Sdk.h"

namespace {

TEST(Uri, TakesWellFormedAbsoluteAddressesApart) {
  const std::pair<const char*, const char*> cases[] = {
      {"HTTPS://me:pw@Go.Example:443/A%20b?x=1#f?g", "https|go.example|/A b|x=1"},
      {"sector27://shop", "sector27|shop|/|"},
      {"sector27://shop?to=a/b", "sector27|shop|/|to=a/b"},
      {"http://[::1]:80/x", "http|[::1]|/x|"},
      {"mailto:a@b", "mailto||a@b|"},
      {"/shop", "none"},
      {"27://shop", "none"},
      {"https:///shop", "none"},
      {"https://a:b/", "none"},
      {"https://a/b c", "none"},
      {"https://a/%4", "none"},
      {"https://a/%4x", "none"}};
  for (const auto& [text, parts] : cases) {
    const std::optional<Uri> uri = Uri::Parse(text);
    EXPECT_EQ(uri ? format("{}|{}|{}|{}", uri->Scheme, uri->Host, uri->LocalPath(), uri->Query) : "none", parts)
        << text;
  }
}

TEST(LinkParameters, AreSortedInTwoFixedOrders) {
  // AB and ab are one key when case is ignored: the first spelling stays and takes the later value
  // 4. Word order puts the underscore first; by code, letters compare as capitals, so _ (95)
  // follows B (66).
  const Value::Members keys{{"ab", 1}, {"a_b", 2}, {"A1", 3}, {"AB", 4}};
  EXPECT_EQ(WriteJson(LinkParameters::SortedAsWords(keys)), R"({"a_b":2,"A1":3,"ab":4})");
  EXPECT_EQ(WriteJson(LinkParameters::SortedByCode(keys)), R"({"A1":3,"ab":4,"a_b":2})");
}

TEST(PlatformDeepLinks, KeepTheLaunchLinkAndTheLastOneWithTheirQueriesConverted) {
  // The parts bare and a=b=c are dropped, the second k replaces the first, and nan stays a text
  // instead of becoming a number.
  Script("Links.Launch", R"({ "link": "game://Open/a%20b?n=%20+7&x=1e3&on=TRUE&t=nan&bare&a=b=c&k=1&k=two" })");
  Script("Links.Activated", R"({ "after": 5, "link": "game://back" })");
  StartSdk();
  auto& service = Service<IPlatformDeepLinkService>();
  Value data = service.GetDeepLinkData(DeepLinkType::Startup)->Data();
  data.Remove("link");
  // PointZero prints the double 1e3 as 1000.0, which tells it apart from a whole number such as n.
  EXPECT_EQ(WriteJson(data, {.PointZero = true}),
            R"({"host":"open","k":"two","n":7,"on":true,"path":"/a b","scheme":"game","t":"nan","x":1000.0})");
  std::string text;
  int64_t whole = 0;
  EXPECT_TRUE(service.StartupDeepLinkData().TryGetTypedValue("n", whole));
  EXPECT_FALSE(service.StartupDeepLinkData().TryGetTypedValue("n", text));

  EXPECT_FALSE(service.LastForegroundDeepLinkData().IsActivated());
  service.DeepLinkDataActivated.Add(nullptr, [&](const PlatformDeepLinkData& link) { text += link.Host(); });
  RunReal(6);
  EXPECT_EQ(text, "back");
  EXPECT_EQ(Tessaro::ServiceLocator().ResolveMany<IDeepLinkService>().size(), 2u);
}

TEST(PlatformDeepLinks, CannotBeForgedByTheirQuery) {
  PlatformDeepLinkData link(DeepLinkType::Foreground);
  link.SetUrl("game://open?HOST=evil&link=evil#end");
  EXPECT_EQ(WriteJson(link.Data()),
            R"({"host":"open","link":"game://open?HOST=evil&link=evil#end","path":"/","scheme":"game"})");

  // Added after the first SetUrl, so it watches the malformed link alone, which must empty the
  // data without telling listeners.
  link.Activated.Add(nullptr, [] { ADD_FAILURE(); });
  link.SetUrl("no link");
  EXPECT_EQ(link.Data().Size(), 0u);
  EXPECT_EQ(link.Host(), "");
}

TEST(PlatformDeepLinks, SurviveDamage) {
  PlatformDeepLinkData link(DeepLinkType::Foreground);
  int wellFormed = 0;
  TryDamaged("https://me@go.example:8/a%2Fb?n=-7&x=1.5e3&t=%C3%A9&idfa=1#f", 4000, [&](const std::string& text) {
    link.SetUrl(text);
    wellFormed += link.Uri().has_value();
    ASSERT_EQ(link["host"].Text(), link.Host()) << text;
    link.ToString();
  });
  // Keeps the loop meaningful: if nearly all damaged texts were refused, the host comparison would
  // hardly meet a parsed link.
  EXPECT_GT(wellFormed, 500);
}

}  // namespace
