/*
 * Plays as several signed-in players and checks which places, prizes and blocks the server reports
 * back. The leaderboard tests share helpers that upload a total, read a ranking and add up the
 * daily prizes still waiting in it. A ranking counts what a total has grown by, so the tests
 * upload a starting value before the points that shall count. Prizes show up once the day is over,
 * so the clock is moved between playing and looking. The last test needs none of this and follows
 * a block from one player to the other.
 */
#include "tests/server/Fixture.h"

namespace veloria::server {

// Tests of the leaderboards. Players upload their points, and look at the rankings.
class LeaderboardTest : public ServicesTest {
 protected:
  // `points` is the player's new total, not a gain to be added to the last one.
  static void Play(Client& client, const std::string& name, int points) {
    const Json record = Json::Record{{"score_online", std::to_string(points)}, {"gem", "50"}};
    const Json exposed = Json::Record{{"name", name}, {"boarder", "3"}};
    client.Send("PUT", "profile/",
                Json(Json::Record{{"data", record.Write()}, {"exposed_data", exposed.Write()}}).Write());
  }
  static Json Board(Client& client, const std::string& name) {
    return Json::Parse(client.Send("GET", "leaderboard/?type=" + name).Data());
  }
  // How many coins a player has won in the daily rankings of past days.
  static int OfDays(const Json& board) {
    int coins = 0;
    // Rewards with another note are skipped, so prizes of longer rankings can't distort the sum.
    // An empty list gives 0.
    for (const Json& reward : board["client_rewards"].Entries()) {
      if (reward["note"] == Json("daily")) coins += reward["reward"].As<int>();
    }
    return coins;
  }
};

TEST_F(LeaderboardTest, WhoeverHasNoPointsYetStandsBehindAllWhoHave) {
  constexpr int players = 52;  // the number of players in this test, which is more than a leaderboard can show
  for (int i = 0; i < players; ++i) {
    Client player = Api();
    player.SignIn("device " + std::to_string(i));
    // The first upload sets the level from which the gain is counted. Without it, the points of
    // the second one would count as earned earlier.
    Play(player, "player" + std::to_string(i), 0);
    Play(player, "player" + std::to_string(i), 10 + i);
  }
  Client newcomer = Api();
  newcomer.SignIn("newcomer");
  // Places count from 0: the 52 players hold 0 to 51, so the newcomer gets 52.
  EXPECT_EQ(Board(newcomer, "daily")["pos"], Json(players));
}

TEST_F(LeaderboardTest, ADayRanksWhatWasGainedInItAndRewardsItOnce) {
  Client first = Api();
  Client second = Api();
  first.SignIn("device");
  second.SignIn("other device");
  Play(first, "veteran", 5000);
  Play(second, "newcomer", 0);
  EXPECT_EQ(Board(first, "daily")["board"].Size(), 0u) << "points of earlier days don't count";
  // The gains of the day are 5010 - 5000 = 10 and 40 - 0 = 40. The newcomer's two uploads count as
  // 40, not as 30 + 40, because each one is a total.
  Play(first, "veteran", 5010);
  Play(second, "newcomer", 30);
  Play(second, "newcomer", 40);

  const Json today = Board(first, "daily");
  ASSERT_EQ(today["board"].Size(), 2u);
  EXPECT_EQ(today["board"][0]["score"], Json(40));
  EXPECT_EQ(today["board"][0]["data"]["name"], Json("newcomer"));
  EXPECT_EQ(today["pos"], Json(1));
  EXPECT_EQ(today["client"]["scores"][0]["daily"], Json(10));
  EXPECT_GE(today["reward_list"].Size(), today["board"].Size());
  EXPECT_EQ(today["client_rewards"].Size(), 0u);

  // The day passes through a restart with another clock, so this also shows that gains and prizes
  // outlast the running services.
  options.clockOffset = std::chrono::hours(24);
  Restart();
  Client winner = Api();
  winner.SignIn("other device");
  const Json tomorrow = Board(winner, "daily");
  EXPECT_EQ(tomorrow["board"].Size(), 0u);
  EXPECT_EQ(OfDays(tomorrow), today["reward_list"][0].As<int>());
  for (const char* board : {"daily", "weekly"}) {
    winner.Send("PUT", "collectReward/", Json(Json::Record{{"lb_name", board}}).Write());
    EXPECT_EQ(OfDays(Board(winner, "daily")), today["reward_list"][0].As<int>()) << "paid only after the last one";
  }
  // The request for the monthly ranking settles the daily prize too. It returns the bare status so
  // that it can be sent twice: 200 at first, then 409.
  const auto collectLast = [&] { return winner.Send("PUT", "collectReward/", R"({"lb_name":"monthly"})").status; };
  EXPECT_EQ(collectLast(), 200);
  EXPECT_EQ(OfDays(Board(winner, "daily")), 0);
  EXPECT_EQ(collectLast(), 409) << "the game pays what it read before, and would do so twice";
}

TEST_F(LeaderboardTest, ANewPrizeWaitsUntilTheOneThatThePlayerWasShownIsPaid) {
  Client client = Api();
  client.SignIn("device");
  Play(client, "winner", 0);
  Play(client, "winner", 10);
  SetClock(std::chrono::hours(24));
  const int prize = OfDays(Board(client, "daily"));
  ASSERT_GT(prize, 0);
  Play(client, "winner", 20);
  SetClock(std::chrono::hours(48));
  EXPECT_EQ(Board(client, "tournament")["client_rewards"].Size(), 0u) << "its page pays none";
  // By now two days have been won, with a gain of 10 each. Each round must show one prize and not
  // the sum of both: the first day's, and after it is collected the second day's. They are equal
  // because the player is alone in the ranking.
  for (int day = 0; day < 2; ++day) {
    EXPECT_EQ(OfDays(Board(client, "daily")), prize);
    EXPECT_EQ(client.Send("PUT", "collectReward/", R"({"lb_name":"monthly"})").status, 200);
  }
  EXPECT_EQ(OfDays(Board(client, "daily")), 0);
}

TEST_F(LeaderboardTest, ARankingMayPayInTickets) {
  // The old amounts stay in the file under the key `former`, so the text remains valid JSON while
  // `coins` becomes an empty list.
  ChangeFile(OwnData() / "leaderboards.json", "\"coins\": [", "\"coins\": [], \"former\": [");
  ChangeFile(OwnData() / "leaderboards.json", "\"tickets\": []", "\"tickets\": [7]");
  Restart();
  Client client = Api();
  client.SignIn("device");
  Play(client, "winner", 0);
  Play(client, "winner", 10);
  SetClock(std::chrono::hours(24));
  const Json prizes = Board(client, "daily")["client_rewards"];
  EXPECT_EQ(prizes[0]["reward"], Json(0));
  EXPECT_EQ(prizes[0]["tickets"], Json(7));
}

TEST_F(LeaderboardTest, PrizesWaitFortyDaysAndThePlacesStay) {
  const auto come = [&](int day, const char* device, const auto& act) {
    SetClock(std::chrono::hours(24 * day));
    Client client = Api();
    client.SignIn(device);
    act(client);
  };
  std::map<std::string, int> points;
  const auto play = [&](int day, const char* player, int gained) {
    // Uploads the raised total: a gain of 20 on days 0 and 1 sends 20 and then 40.
    come(day, player, [&](Client& client) { Play(client, player, points[player] += gained); });
  };
  for (const char* player : {"first", "second"}) play(0, player, 0);
  for (const int day : {0, 1, 2, 3, 20}) play(day, "first", 20);
  // The clock goes back from day 20 to day 0 here. On each of these days 10 stands against 20, so
  // this player comes second.
  for (const int day : {0, 1, 2}) play(day, "second", 10);
  const std::tuple<int, const char*, int> expected[] = {
      {39, "first", 5 * 5000}, {39, "second", 3 * 3750}, {42, "second", 3750}, {43, "second", 0}};
  // Looking collects nothing, so the sums shrink by age alone. A prize is still there 40 days
  // after its day and gone after 41: on day 42 the second player has just the one of day 2 left,
  // and on day 43 none.
  for (const auto& [day, player, coins] : expected) {
    come(day, player, [&](Client& client) { EXPECT_EQ(OfDays(Board(client, "daily")), coins) << "on day " << day; });
  }
}

TEST_F(ServicesTest, ABlockShowsOnTheOtherSide) {
  Client client = Api();
  const std::string player = client.SignIn("device");
  Client other = Api();
  const std::string blocked = other.SignIn("other device");
  // Asks as the other player, who is the one being blocked.
  const auto isBlocked = [&] { return Json::Parse(other.Send("GET", "check_block/?client_id=" + player).Data()); };
  const auto act = [&](const std::string& action) {
    return client.Send("PUT", "action_block/", R"({"action":")" + action + R"(","client_id":")" + blocked + "\"}")
        .status;
  };
  EXPECT_EQ(act("block"), 200);
  EXPECT_EQ(isBlocked()["is_blocked"], Json(true));
  EXPECT_EQ(Json::Parse(client.Send("GET", "get_blocks/").Data())["blocked_clients"][0]["blocked_client_id"],
            Json(blocked));
  EXPECT_EQ(act("unblock"), 200);
  EXPECT_EQ(isBlocked()["is_blocked"], Json(false));
  EXPECT_EQ(act("shout"), 400);
  EXPECT_EQ(client.Send("PUT", "action_block/", R"({"action":"block","client_id":"nobody"})").status, 404);
  // Once the player who had blocked is deleted, the question itself fails with 404 instead of
  // being answered with false.
  client.Send("DELETE", "delete_account/");
  EXPECT_EQ(other.Send("GET", "check_block/?client_id=" + player).status, 404);
}

}  // namespace veloria::server
