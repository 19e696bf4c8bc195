/*
 * Tests a weekly challenge from its beginning to the draw: players get chances in its steps, the
 * draw gives cups to some of them, and the winners stay the same afterwards. The fixture moves the
 * clock to the beginning of a week and remembers that challenge's id, which Act puts into its
 * requests. Time in the tests is counted from `monday`, which is an offset to the real clock in
 * seconds rather than a date.
 */
#include "server/configuration/Configuration.h"
#include "tests/server/Player.h"

namespace veloria::server {

class ChallengeTest : public ServicesTest {
 protected:
  // Sets the server's clock to next Monday, when a new weekly challenge begins.
  ChallengeTest() {
    constexpr std::int64_t week = 7 * day;
    const std::int64_t now = services->Shared().Now();
    // Day 0 of Unix time was a Thursday, so Mondays are the days 4, 11, 18 and so on. On day 10,
    // (10 - 4) / 7 + 1 is 1, which gives day 11, and the offset is one day and 60 seconds. On a
    // Monday the result is the Monday after, so it is never in the past.
    monday = 4 * day + ((now - 4 * day) / week + 1) * week - now + 60;
    SetClock(std::chrono::seconds(monday));
    id = services->Shared().configuration.Challenges(services->Shared().Now())[0]["uid"].As<std::string>();
  }

  Client::Answer Act(Player& player, const char* action, int step = 0, int page = 0) {
    return player.Put("action_challenge_progress/", {{"action", action},
                                                     {"challenge_id", id},
                                                     {"step", std::to_string(step)},
                                                     {"cup_id", "77"},
                                                     {"winner_page", std::to_string(page)},
                                                     {"participant_page", std::to_string(page)}});
  }
  Json Winners(Player& player, int page = 0) { return Json::Parse(Act(player, "GetWinners", 0, page).Data()); }

  static constexpr std::int64_t day = 24 * 3600;
  std::int64_t monday = 0;
  std::string id;
};

TEST_F(ChallengeTest, AStepGivesItsFreeChanceAndThreeBoughtOnes) {
  Player player(*services, "device");
  EXPECT_EQ(Winners(player)["current_player"]["challenge_rewards_with_chance"], Json(Json::Record()))
      << "the player reads how to get chances";
  for (int i = 0; i < 4; ++i) EXPECT_EQ(Act(player, "Chance", 0).status, 200);
  EXPECT_EQ(Act(player, "Chance", 0).Data(), "no_more_chances");
  EXPECT_EQ(Act(player, "Chance", 1).status, 200);
  EXPECT_EQ(Act(player, "Chance", 2).Data(), "no_raffle");
  EXPECT_EQ(Act(player, "SetStep", 6).status, 400);
  EXPECT_EQ(Act(player, "Start").status, 200);
  // The keys count steps from 1, whereas requests count them from 0: four chances in step 0 and
  // one in step 1. Start, which comes after them, leaves them as they are.
  EXPECT_EQ(Winners(player)["current_player"]["challenge_rewards_with_chance"], Json(Json::Record{{"1", 4}, {"2", 1}}));
  // An int holds 1 << 30 but not twice that, so a page this high shows whether the server copes
  // with positions beyond an int.
  for (const int page : {1, 1 << 30}) EXPECT_EQ(Winners(player, page)["participants"].Size(), 0u) << page;
}

TEST_F(ChallengeTest, AfterTheEndOneWinnerIsDrawnForEachCupAndKept) {
  Player shirin(*services, "one"), farhad(*services, "two"), khosrow(*services, "three"), stranger(*services, "four");
  Act(shirin, "Chance", 0);
  Act(farhad, "Chance", 0);
  Act(farhad, "Chance", 1);
  Act(khosrow, "Start");
  Json result = Winners(khosrow);
  EXPECT_EQ(result["winners"].Size(), 0u);
  // Only those with a chance are participants of the lottery, and Farhad counts once for his two.
  // Khosrow has just started, so he is in the total alone.
  EXPECT_EQ(result["participants"].Size(), 2u);
  EXPECT_EQ(result["total_lottery_participants"], Json(2));
  EXPECT_EQ(result["total_participants"], Json(3));

  SetClock(std::chrono::seconds(monday + 6 * day));
  EXPECT_EQ(Act(khosrow, "SetStep", 2).Data(), "challenge_not_running");
  EXPECT_EQ(Act(shirin, "Chance", 0).status, 200) << "she had no link when she earned it";
  // The order matters: Chance is still accepted before the winners are read, and refused after.
  const Json winners = Winners(khosrow)["winners"];
  EXPECT_EQ(Act(shirin, "Chance", 0).Data(), "challenge_not_running");
  EXPECT_EQ(Winners(stranger)["current_player"], Json()) << "there is nothing left to win";
  std::size_t cups = 0;
  // One player may win both cups, so the rewards are counted and not the winners.
  for (const Json& winner : winners.Entries()) cups += winner["challenge_rewards"].Size();
  EXPECT_EQ(cups, 2u);
  // Eight days after its beginning this challenge is over, and the next one is running.
  SetClock(std::chrono::seconds(monday + 8 * day));
  EXPECT_EQ(Winners(farhad)["winners"], winners);
  std::size_t gifts = 0;
  for (Player* player : {&shirin, &farhad, &khosrow}) {
    for (const Json& letter : player->Read("getMessages/").Entries()) gifts += letter["gift"] == Json("") ? 0 : 1;
  }
  EXPECT_EQ(gifts, cups);
}

TEST_F(ChallengeTest, AnUpdateLeavesTheWeeksChallengeAsItIs) {
  const auto running = [this] {
    Client anybody = Api();
    anybody.token = services->Shared().configuration.ProductToken();
    const Json sent = Json::Parse(anybody.Send("GET", "sync/").Data());
    return Json::Parse(sent["game_event_challenge_data"].As<std::string>())[0];
  };
  const Json begun = running();
  options.clockOffset = std::chrono::seconds(monday);
  for (const auto& file : std::filesystem::directory_iterator(OwnData() / "challenges")) {
    const Json challenge = Json::Parse(ReadText(file));
    // After this the server can't read the running challenge from the files any more, so it has to
    // remember it by itself.
    if (challenge["name"] == begun["name"]) std::filesystem::remove(file);
  }
  Restart();
  EXPECT_EQ(running(), begun);
  SetClock(std::chrono::seconds(monday + 7 * day));
  EXPECT_NE(running()["name"], begun["name"]);
}

TEST_F(ChallengeTest, APlaceThatBeginsOnTheDayOfTheDrawHasItsWinners) {
  options.isLivedIn = true;
  options.clockOffset = std::chrono::seconds(monday + 6 * day);
  Restart();
  Player player(*services, "device");
  EXPECT_GT(Winners(player)["winners"].Size(), 0u);
}

TEST_F(ChallengeTest, ChancesAreDrawnHoweverLateSomebodyComesBack) {
  options.isLivedIn = true;
  options.clockOffset = std::chrono::seconds(monday);
  Restart();
  {
    Player player(*services, "device");
    EXPECT_EQ(Act(player, "Chance", 0).status, 200);
  }
  options.clockOffset = std::chrono::seconds(monday + 60 * day);
  Restart();
  // Nobody has asked for the winners here, so the draw can't depend on such a request.
  const Json drawn =
      services->Shared().database.First("SELECT count(*) AS cups FROM challenge_winners WHERE challenge = ?", {id});
  EXPECT_GT(drawn["cups"].As<int>(), 0);
}

}  // namespace veloria::server
