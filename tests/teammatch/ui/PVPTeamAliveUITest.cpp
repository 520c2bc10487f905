/*
 * Counts the living of both sides through a death, then switches to a free-for-all, where the
 * count must vanish.
 */
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, TheTeamsAreCounted) {
  // The empty team in the middle must be skipped: Foe and Rival have index 2, yet the text reads 2
  // vs 2.
  Open(R"("Teams": [ { "ParticipantCount": 2, "SpawnPoints": ["/Alpha/0", "/Alpha/1"] }, { "ParticipantCount": 0 },
                     { "ParticipantCount": 2, "SpawnPoints": ["/Bravo/0", "/Bravo/1"] } ],
          "Participants": [
            { "Controller": "/Player", "PreferredTeamIndex": 0 }, { "Controller": "/Friend", "PreferredTeamIndex": 0 },
            { "Controller": "/Foe", "PreferredTeamIndex": 2 }, { "Controller": "/Rival", "PreferredTeamIndex": 2 } ])");
  RunFor(0.3f);
  EXPECT_EQ(TextOf("*Teams/Count"), "2 vs 2");
  Kill(Foe);
  RunFor(0.3f);
  EXPECT_EQ(TextOf("*Teams/Count"), "2 vs 1");
  Manager->Mode = PVPmanager::MatchMode::Deathmatch;
  RunFor(0.3f);
  EXPECT_FALSE(In("*Teams/Count")->Active());
}
