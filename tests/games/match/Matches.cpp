/*
 * Runs the match client against a real match server in the same process, and checks that leaving
 * online play ends the connection for good, whether or not the network is there at that moment.
 * The test moves the game's clock by hand, while the real sleeps give the server time to answer.
 */
#include "games/match/Matches.h"

#include <thread>

#include "games/maps/OnlineDoor.h"
#include "server/matches/MatchServer.h"
#include "tests/games/online/Fixture.h"

namespace veloria::matches {
namespace {

class MatchesLink : public OnlineTest {};

TEST_F(MatchesLink, EndsWhenThePlayerGoesAndIsBackWithThem) {
  const server::MatchServer server{{}};
  ScreenNotes screens;
  Online online(screens);
  online.core.settings.velorNetPort = server.Port();
  Matches matches(online);
  // Whether the device has lost its network when the player leaves online play.
  for (const bool isNetworkAway : {false, true, false}) {
    Application::SetReachable(true);
    matches.VelorNetConnect();
    EXPECT_TRUE(matches.IsAwaited());
    // All 5000 rounds together move the game's clock by just half a second.
    for (int i = 0; i < 5000 && !OnlineDoor::hasMatches; ++i) {
      world.Step(0.0001);
      matches.Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(OnlineDoor::hasMatches);
    Application::SetReachable(!isNetworkAway);
    matches.Step();
    matches.Disconnect();
    EXPECT_FALSE(OnlineDoor::hasMatches);
    for (int i = 0; i < 40; ++i) {  // lets four seconds pass without a connection
      world.Step(0.1);
      matches.Step();
    }
    EXPECT_FALSE(OnlineDoor::hasMatches);
  }
}

}  // namespace
}  // namespace veloria::matches
