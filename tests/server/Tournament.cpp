/*
 * Tests the weekly tournament through the requests that players send to the server: scores go in,
 * and rankings, letters with gifts and boosters are read back. The tests move the server's clock
 * and count days from the coming Monday, so the weekday on which they run doesn't matter. Scores
 * have to be sent while the tournament is open, and its gifts arrive after it has closed. Two
 * tests let the town live, which puts scores on the board that no player of the test has sent.
 */
#include <chrono>

#include "server/configuration/Records.h"
#include "server/leaderboards/Scores.h"
#include "tests/server/Player.h"

namespace veloria::server {

class TournamentTest : public ServicesTest {
 protected:
  // Sets the server's clock to so many days after next Monday, when a tournament begins.
  void GoTo(double daysAfterMonday) {
    const std::int64_t now =
        std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
    const std::int64_t monday = leaderboards::PeriodOf("weekly", now).end;
    // What is set is a distance from the machine's time, so a second GoTo counts from the same
    // Monday and not from where the first one has led. GoTo(2.5) leads to Wednesday noon.
    SetClock(std::chrono::seconds(monday - now + std::llround(daysAfterMonday * 86400)));
  }
  static int Score(Player& player, const std::string& points, const std::string& board = "tournament") {
    return player.Put("leaderboard_score/", {{"leaderboard_name", board}, {"score", points}}).status;
  }
  static Json Board(Player& player) { return player.Read("leaderboard/?type=tournament"); }
  // Letters without a gift hold an empty string there and are left out, so the size of the list is
  // the number of gifts.
  static Json Gifts(Player& player) {
    Json gifts = Json::List();
    for (const Json& letter : player.Read("getMessages/").Entries()) {
      if (letter["gift"] != Json("")) gifts.Add(letter["gift"]);
    }
    return gifts;
  }
  static Client::Answer Claim(Player& player, const Json& gift) {
    return player.Put("gift/", {{"gift_id", gift}, {"invited", "false"}});
  }
};

TEST_F(TournamentTest, RunsFromMondayToSundayEveningAndPaysItsWinnersOnce) {
  Player first(*services, "device"), second(*services, "other device");
  GoTo(2.5);
  EXPECT_EQ(Score(first, "30"), 200);
  EXPECT_EQ(Score(first, "12"), 200);
  EXPECT_EQ(Score(second, "40"), 200);
  EXPECT_EQ(Score(first, "0"), 400);
  EXPECT_EQ(Score(first, "100001"), 400);
  EXPECT_EQ(Score(first, "5", "daily"), 400);
  const Json running = Board(first);
  // Scores add up: 30 + 12 = 42, which puts this player before the other one's 40. The three
  // refused scores leave no trace.
  EXPECT_EQ(running["board"][0]["score"], Json(42));
  EXPECT_EQ(running["pos"], Json(0));
  EXPECT_GE(running["reward_list"].Size(), running["board"].Size());
  // The tournament closes on Sunday at 20:00. At 2.5 days, 4.33 days or 374,400 s are left, and
  // the 60 s allow for the time that the test itself takes.
  EXPECT_NEAR(running["expire"].As<double>(), (6 + 20.0 / 24 - 2.5) * 86400, 60);
  EXPECT_EQ(Gifts(first).Size(), 0u);

  // Sunday, 20:24: no more scores are taken, but the board is still that of the closed tournament.
  GoTo(6.85);
  EXPECT_EQ(Score(first, "5"), 409);
  const Json over = Board(second);
  EXPECT_EQ(over["expire"], Json(0));
  EXPECT_EQ(over["started_at"], running["started_at"]);
  EXPECT_EQ(Gifts(first).Size(), 1u);
  // Sunday, 22:48: the board already belongs to the next tournament, which takes no scores before
  // it begins.
  GoTo(6.95);
  const Json next = Board(first);
  EXPECT_NE(next["started_at"], running["started_at"]);
  EXPECT_EQ(next["board"].Size(), 0u);
  EXPECT_EQ(Score(first, "5"), 409);
  const Json gifts = Gifts(first);
  ASSERT_EQ(gifts.Size(), 1u) << "who looks again wins nothing more";
  // A gift belongs to the player who got the letter, so knowing its id is not enough to claim it.
  EXPECT_NE(Claim(second, gifts[0]).status, 200);
  EXPECT_EQ(Json::Parse(Claim(first, gifts[0]).Data())["data"]["chamber_cup"], Json(9));
}

TEST_F(TournamentTest, APlaceMayWinCoinsTwiceOrWhatComesByPost) {
  // The new text ends by opening a list named "former", which takes up the entries that stood in
  // the old one, so the file stays valid JSON.
  ChangeFile(OwnData() / "leaderboards.json", "\"special\": [",
             R"("notes": ["تخته نرد_A backgammon board"],
                "special": [{"type": "none"}, {"type": "coin", "value": "500"}], "former": [)");
  Restart();
  Player first(*services, "device"), second(*services, "other device");
  GoTo(2.5);
  Score(first, "40");
  Score(second, "30");
  EXPECT_EQ(Board(first)["reward_notes"][0], Json("تخته نرد_A backgammon board"));
  GoTo(6.85);
  Board(first);
  const auto won = [](Player& player) { return Json::Parse(Claim(player, Gifts(player)[0]).Data())["data"]; };
  // The entry of type "none" adds nothing for the first place. The 500 coins of the second come in
  // the same gift as its other coins, 50500 in all.
  EXPECT_EQ(won(first), Json(Json::Record{{"coin", 100000}, {"diamond", 100}}));
  EXPECT_EQ(won(second)["coin"], Json(50500));
}

TEST_F(TournamentTest, TheTownPlaysOnWhileNobodyIsThere) {
  options.isLivedIn = true;
  Restart();
  GoTo(5.5);
  Player late(*services, "device");
  // Nobody in this test sends a score. More than 2 * 57 = 114 points are worth over two days of
  // play, so the town must have gone on through the days that GoTo skipped.
  constexpr int mostOfADay = 57;
  EXPECT_GT(Board(late)["board"][0]["score"].As<int>(), 2 * mostOfADay);
}

// Checks that the rankings are fair: a player who has played thirty games and won a third of them must end in the
// middle of the tournament's ranking and of the weekly one.
TEST_F(TournamentTest, AnOrdinaryWeekEndsInTheMiddleOfBothBoards) {
  options.isLivedIn = true;
  Restart();
  GoTo(0.5);
  Player player(*services, "device");
  const Json maps = configuration::ReadFile(configuration::Folder() / "game_data/online_maps_data_v2/1-hokm.json");
  const Json::List& steps = maps["steps"].Entries();
  const Json& map = *std::ranges::find_if(steps, [](const Json& step) { return step["name"] == Json("Sabalan"); });
  const int points = map["price"].As<int>() * map["rewards"]["tournament_point"].As<int>() / 100;
  int cups = 0;
  // Tournament scores are added up by the server, but this one is a total, so each upload holds
  // all cups won so far.
  const auto upload = [&] { player.Upload({{"score_online", std::to_string(cups)}}, {{"boarder", "12"}}); };
  upload();
  for (int day = 0; day < 5; ++day) {
    GoTo(day + 0.6);
    // Two wins a day for five days make ten, a third of the thirty games. Lost games send nothing.
    Score(player, std::to_string(2 * points));
    cups += 2 * map["rewards"]["cup"].As<int>();
    upload();
  }
  // Sunday, 19:12, shortly before closing time, so both boards are still those of this week.
  GoTo(6.8);
  for (const char* board : {"tournament", "weekly"}) {
    const int place = player.Read(std::string("leaderboard/?type=") + board)["pos"].As<int>() + 1;
    EXPECT_THAT(place, testing::AllOf(testing::Ge(14), testing::Le(27))) << "of 40, " << board;
  }
}

TEST_F(TournamentTest, ANewBoosterKeepsWhatIsLeftOfTheOldOne) {
  Player player(*services, "device"), other(*services, "other device");
  const auto act = [&](const std::string& action, const std::string& hours = "0", const std::string& by = "0") {
    return player.Put("action_tournament_booster/", {{"action", action}, {"duration", hours}, {"multiplier", by}});
  };
  EXPECT_EQ(act("get").status, 404);
  // One value of each pair is out of bounds. The last is not a number, which a plain comparison
  // with the bounds could let through.
  for (const auto& [hours, by] : {std::pair("0", "2"), {"721", "2"}, {"2", "1"}, {"2", "10.5"}, {"nan", "2"}}) {
    EXPECT_EQ(act("set", hours, by).status, 400) << hours << " hours by " << by;
  }
  EXPECT_EQ(act("set", "4", "1.5").status, 200);
  const Json booster = Json::Parse(act("set", "6", "2").Data());
  // The rest of the old booster is converted by its gain above 1: 4 * 0.5 / 1 = 2 hours, and 6 + 2
  // = 8.
  EXPECT_NEAR(booster["remaining_hours"].As<double>(), 8, 0.01) << "four hours by half are two by one";
  EXPECT_EQ(booster["multiplier"].As<double>(), 2);

  // The player's own upload claims a multiplier of 9, but others still see the 2 of the real
  // booster.
  player.Upload({{"name", "me"}}, {{"name", "me"}, {"tournament_booster_multiplier", "9"}});
  const Json profile = other.Read("profile/?client_id=" + player.id);
  EXPECT_EQ(profile["tournament_booster"]["multiplier"].As<double>(), 2);
  const auto ranked = [&] {
    return other.Read("leaderboard/?type=level")["board"][0]["data"]["tournament_booster_multiplier"].As<double>();
  };
  EXPECT_EQ(ranked(), 2);
  // Nine hours are past the booster's eight. Asking for it still gives 200, unlike the 404 before
  // the first one was set, but others no longer see it.
  SetClock(std::chrono::hours(9));
  EXPECT_EQ(act("get").status, 200);
  EXPECT_EQ(other.Read("profile/?client_id=" + player.id)["tournament_booster"], Json());
  EXPECT_EQ(ranked(), 0);
}

}  // namespace veloria::server
