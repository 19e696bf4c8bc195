#include "games/online/room/Predictions.h"

#include "tests/games/online/Fixture.h"

namespace veloria {
namespace {

using Answer = Predictions::Answer;
using models::MapType;
using models::TeamType;

// Tests of spectators' predictions of who wins a game, at a table in its second round. The spectator has the id "me".
class PredictionsTest : public OnlineTest {
 protected:
  template <typename Question>
  auto Look(Question question) {
    RoomMoment now;
    now.localPlayerId = "me";
    now.records = RoomRecords({{"category_type", std::to_string(static_cast<int>(game))},
                               {"room_meta_data", models::Serialize(meta)},
                               {"room_round_data", models::Serialize(round)},
                               {"room_dynamic_data", models::Serialize(board)},
                               {"room_players_data", models::Serialize(models::RoomPlayersData())},
                               {"room_players_prediction_data", models::Serialize(guesses)},
                               {"room_players_donation_data", models::Serialize(models::RoomPlayerDonationData())}});
    const RoomView room(now);
    return question(Predictions(room));
  }
  Answer Ask() {
    return Look([](const Predictions& all) { return all.Ask(); });
  }
  int Reward(TeamType team, const OnlineGameModeInfo& map = {}, int fee = 0) {
    return Look([&](const Predictions& all) { return all.Reward(team, map, fee); });
  }

  MapType game = MapType::Hokm;
  models::RoomMetaData meta{.roomState = models::RoomState::Started,
                            .roomFee = 50,
                            .haveVisitor = true,
                            .playersCount = 4,
                            .roomCondition = 7,
                            .lastPredictRound = 7,
                            .orderedRoomOnlinePlayers = {{{.playerId = "a"}, {.playerId = "b"}}},
                            .predictionFactor = 10,
                            .predictAmount = 20};
  models::RoomRoundData round{.round = 6, .currentSymbol = "Del", .teamARoundScore = 2, .teamBRoundScore = 4};
  models::ludo::RoomDynamicData board{.playersNuts = {{{.ownerId = "b", .nutPlacePosition = 34}}}};
  models::RoomPlayerPredictionData guesses;
};

TEST_F(PredictionsTest, WhoIsBehindBringsMore) {
  EXPECT_EQ(Reward(TeamType::TeamA), 90);
  EXPECT_EQ(Reward(TeamType::TeamB), 50);
  OnlineGameModeInfo custom;
  custom.customOnlineGameModeInfos = {{.rounds = 3, .minFee = 5}, {.rounds = 7, .minFee = 25}};
  EXPECT_EQ(Reward(TeamType::TeamB, custom), 100);
  EXPECT_EQ(Reward(TeamType::TeamB, {}, 60), 60) << "who is right never loses by it";
  EXPECT_EQ(Reward(TeamType::TeamA, {}, 10), 21) << "nobody gains by guessing at every game";
  meta.roomFee = 0;
  EXPECT_EQ(Reward(TeamType::TeamA), 0);
  game = MapType::Shelem;
  EXPECT_EQ(Reward(TeamType::TeamA), 20);
}

TEST_F(PredictionsTest, HokmIsOpenWhileNobodyKnowsWhoWins) {
  EXPECT_EQ(Ask(), Answer::Open);
  const auto with = [&](auto change) {
    const auto before = std::tuple(meta, round);
    change();
    const Answer answer = Ask();
    std::tie(meta, round) = before;
    return answer;
  };
  EXPECT_EQ(with([&] { round.currentSymbol = "WaitingForHokm"; }), Answer::NotNow);
  EXPECT_EQ(with([&] { round.teamASetScore = round.teamBSetScore = 2; }), Answer::Open);
  EXPECT_EQ(with([&] { round.teamBSetScore = 3; }), Answer::NotNow);
  EXPECT_EQ(with([&] { round.teamBRoundScore = 6; }), Answer::NotNow);
  EXPECT_EQ(with([&] { round.round = 8; }), Answer::NotNow);
  EXPECT_EQ(with([&] { meta.roomState = models::RoomState::Ended; }), Answer::NotNow);
  EXPECT_EQ(with([&] { meta.orderedRoomOnlinePlayers[1].playerId = "me"; }), Answer::NotNow);
  EXPECT_EQ(with([&] { meta.lastPredictRound = 0; }), Answer::NotAvailable);
  EXPECT_EQ(with([&] { meta.haveVisitor = false; }), Answer::NotAvailable);
  // Checks that a spectator who has predicted the winner can look at this prediction at any time.
  guesses.roomPlayerPredictions = {{{.playerId = "me", .prediction = TeamType::TeamA}}};
  EXPECT_EQ(with([&] { round.round = 8; }), Answer::Open);
}

TEST_F(PredictionsTest, EachGameHasItsOwnEnd) {
  game = MapType::FourBarg;
  round.currentSymbol = "Undefined1";
  // In Four Stones a score of 60 means 60 points, and not 60 won rounds. So the game isn't nearly over, and spectators
  // can still predict who wins.
  round.teamBRoundScore = 60;
  round.fourStoneData = {.fourStoneRoundScores = {{TeamType::TeamA, {}}}};
  EXPECT_EQ(Ask(), Answer::Open);
  round.fourStoneData->fourStoneRoundScores[TeamType::TeamA].clearTableCount = 1;
  EXPECT_EQ(Ask(), Answer::NotNow) << "a sweep decides many games";
  round.fourStoneData = {};
  round.teamASetScore = 2;
  EXPECT_EQ(Ask(), Answer::NotNow);
  game = MapType::Mench;
  EXPECT_EQ(Ask(), Answer::Open);
  board.playersNuts[0].nutPlacePosition = 35;  // 15 steps from where the second of two players begins
  EXPECT_EQ(Ask(), Answer::NotNow);
  game = MapType::Duel;
  EXPECT_EQ(Ask(), Answer::NotAvailable);
  game = MapType::Shelem;
  EXPECT_EQ(Ask(), Answer::Open);
  round.playCards.resize(16);
  EXPECT_EQ(Ask(), Answer::NotNow) << "a third of the round is played";
  round.playCards.clear();
  round.round = 7;  // the eighth round, since the first one is 0; it may be the last, which is too late for a bet
  EXPECT_EQ(Ask(), Answer::NotNow);
}

}  // namespace
}  // namespace veloria
