/*
 * Follows events from SendEvent to a service: the wait for its initialization, the filter, the
 * merging of parameters and the handling of a refusal. Waiting events are completed when the
 * service answers, not when they are sent, so the order of sending, setting and answering is what
 * the first test is about. The last test covers the separate rule that picks which counts are
 * reported.
 */
#include "analytics/framework/AnalyticsSettings.h"
#include "sdk/abtests/EventFilter.h"
#include "tests/analytics/Recorder.h"

using Mask = AnalyticsServicesMask;
using SendPath = FamiliesTest;

TEST_F(SendPath, EventsWaitForTheirServiceAndThenMeetTheFilterAndParametersOfThatMoment) {
  Recorder slow("Velotrace", false), broken("AppMetrica", false);
  // Only last begins with l, so it alone is sent with the final flag set, which the recorder shows
  // as an exclamation mark.
  for (Recorder* service : {&slow, &broken})
    for (const char* name : {"first", "noisy", "last"}) service->SendEvent(name, ReadJson(R"({"a":1})"), *name == 'l');
  EXPECT_EQ(slow.Take(), Lines{});

  // Set after the events were sent, yet player_level appears in them and noisy is filtered out.
  // The service that failed to start never receives its events.
  Get<IAnalyticsGlobalParametersRegistry>().Set("player_level", 3, Mask::Minimal);
  Get<IAnalyticsFilter>().SetVelotraceFilter(std::make_shared<EventFilter>(EventConfig{Lines{"noisy"}}));
  slow.Answer(InitializationStatus::Success);
  broken.Answer(InitializationStatus::Failed);
  EXPECT_EQ(slow.Take(), (Lines{R"(first {"a":1,"player_level":3})", R"(last! {"a":1,"player_level":3})"}));
  EXPECT_EQ(broken.Take(), Lines{});
}

TEST_F(SendPath, AnEventThatItsServiceRefusesCostsNoOther) {
  Recorder service("Velotrace", false);
  service.Refused = "second";
  for (const char* name : {"first", "second", "last"}) service.SendEvent(name, {}, false);
  LogCatcher log;
  EXPECT_NO_THROW(service.Answer(InitializationStatus::Success));
  EXPECT_EQ(service.Take(), (Lines{"first", "last"}));
  EXPECT_NO_THROW(service.SendEvent("second", {}, false));
  // One refusal comes from the waiting events and one from the direct call; both are logged and
  // neither throws to the caller.
  EXPECT_EQ(log.Count("refused"), 2);
}

TEST_F(SendPath, AnEventsOwnPropertiesStandAboveCustomAndGlobalOnes) {
  Recorder chosen("AppMetrica"), other("Firebase");
  Get<IAnalyticsGlobalParametersRegistry>().Set("b", "global", Mask::Minimal);
  AnalyticsEventCustomParameters custom;
  // Minimal covers AppMetrica but not Firebase, so c is 2 for the one and stays 1 for the other.
  // The parameter without a name is dropped.
  custom.Set("a", "custom", Mask::Minimal).Set("c", 1, Mask::All).Set("c", 2, Mask::Minimal).Set("", 0, Mask::All);
  LogCatcher log;
  for (Recorder* service : {&chosen, &other}) service->SendEvent("e", ReadJson(R"({"a":1,"b":2})"), custom, false);
  EXPECT_EQ(chosen.Take(), Lines{R"(e {"a":1,"b":2,"c":2})"});
  EXPECT_EQ(other.Take(), Lines{R"(e {"a":1,"b":2,"c":1})"});
  // Counted once, because a is masked away from Firebase and so collides with the event's own
  // value in AppMetrica alone.
  EXPECT_EQ(log.Count("keep system value '1'. Rejected custom source value 'custom'"), 1);
  EXPECT_EQ(log.Count("keep event value '2'. Rejected global value 'global'"), 1);

  chosen.SendEvent(" ", {}, false);
  EXPECT_EQ(chosen.Take(), Lines{});
  EXPECT_TRUE(log.Has("AppMetrica : has empty event name"));
}

TEST(EventCounts, FollowTheFormulaOrTheList) {
  // The formula arguments 1 and 100 would report all counts up to 30, so the result shows that the
  // List type ignores them. For {5, 20} the multiples of 5 up to 20 are told, and a step of 0
  // tells nothing.
  EventsSequenceLogicSettings list(1, 100);
  list.LogicType = ESequenceType::List;
  list.Sequence = {3, 22};
  const std::pair<EventsSequenceLogicSettings, std::vector<int>> cases[] = {
      {{5, 20}, {5, 10, 15, 20}}, {{0, 20}, {}}, {list, {3, 22}}};
  for (const auto& [settings, wanted] : cases) {
    std::vector<int> told;
    for (int count = 1; count <= 30; ++count)
      if (settings.IsShouldNotify(count)) told.push_back(count);
    EXPECT_EQ(told, wanted);
  }
}
