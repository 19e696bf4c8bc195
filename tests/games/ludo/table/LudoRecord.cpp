#include "games/ludo/table/LudoRecord.h"

#include <gmock/gmock.h>

#include "games/ludo/rules/ComputerPlayer.h"

namespace veloria {

using namespace rules::ludo;

using models::LudoGameType;

namespace {

TEST(LudoRecord, AGameThatIsReadBackStandsWhereItWasAfterEveryMove) {
  Random random(3);
  for (const Settings& settings : {Settings{.seats = 2, .winCondition = 2}, Settings{.seats = 3}, Settings{.seats = 6},
                                   Settings{.seats = 4, .winCondition = 8, .isFriendly = true}}) {
    Game game(settings, settings.seats - 1);
    while (game.table.phase != Phase::Over) {
      ASSERT_EQ(FromRecord(ToRecord(game, 1), settings), game) << ToString(game);
      game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
    }
  }
}

TEST(LudoRecord, ADamagedRecordGivesAGameThatCanGoOn) {
  Game game;
  game.table.places[0] = {0, 40, 5, -4};
  game.table.places[1] = {7, -2, -3, -4};
  models::OfflineRoomRoundData round = ToRecord(game, 0);
  models::OfflineLudoData& ludo = *round.ludoData;
  ludo.nutData[0].placeIndex = 900;
  ludo.nutData[1].placeIndex = 44;  // puts a piece on a field that only another player's pieces may enter
  ludo.nutData[4].placeIndex = 5;   // puts a piece on a field on which another piece already stands
  ludo.nutData[5].nutIndex = 17;
  ludo.nextPlayerIndex = -1;
  ludo.diceData->value = 9;
  ludo.diceData->playedAs = "Player_0";
  const Game read = FromRecord(round, {});
  EXPECT_THAT(read.table.places[0], testing::ElementsAre(-1, -2, 5, -4));
  EXPECT_THAT(read.table.places[1], testing::ElementsAre(-1, -2, -3, -4));
  EXPECT_EQ(read.table.turn, 0);
  EXPECT_EQ(read.table.phase, Phase::Roll);
  // The record still contains the last roll of the die, but it is another player's turn. So the move for that roll was
  // already made, and the next player has to roll.
  round = ToRecord(game, 0);
  round.ludoData->diceData->value = 3;
  round.ludoData->diceData->playedAs = "Player_1";
  EXPECT_EQ(FromRecord(round, {}).table.phase, Phase::Roll);
  // Impossible settings are corrected, such as teams among three players, or more pieces than a team has.
  EXPECT_FALSE(SettingsOf(3, 4, LudoGameType::Friendly).isFriendly);
  EXPECT_EQ(SettingsOf(4, 900, LudoGameType::Friendly).winCondition, 8);
}

}  // namespace

}  // namespace veloria
