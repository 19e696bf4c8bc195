#include "games/hokm/table/HokmRecord.h"

#include <gtest/gtest.h>

#include "games/hokm/rules/ComputerPlayer.h"

namespace veloria {

using namespace rules::hokm;

namespace {

// Restores a game from its saved record, in the same way as the game's table does.
Game Restore(const models::OfflineRoomRoundData& round) {
  SavedHokm saved = FromRecord(round, {});
  if (saved.deck.empty()) return saved.game;
  saved.game.Deal(saved.deck);
  if (saved.trump) saved.game.Apply(saved.game.table.hakem, ChooseTrump{*saved.trump});
  for (const rules::Play& play : saved.plays) saved.game.Apply(play.seat, PlayCard{play.card});
  return saved.game;
}

}  // namespace

// Checks that a game of Hokm can be saved and restored at any moment, also between two hands: plays some whole games,
// and restores each state.
TEST(HokmRecord, RestoresEveryMomentOfAGame) {
  for (std::uint64_t seed = 0; seed < 5; ++seed) {
    Random random(seed);
    Game game({.winCondition = 7}, static_cast<int>(seed) % 4);
    rules::Cards deck;
    while (game.table.phase != Phase::Over) {
      const models::OfflineRoomRoundData round = ToRecord(game, deck, {});
      if (game.table.phase == Phase::Deal) {
        // Between two hands, only the score and the next dealer are saved.
        const Game restored = Restore(round);
        ASSERT_EQ(restored.table.points, game.table.points);
        ASSERT_EQ(restored.table.hakem, game.table.hakem);
        ASSERT_EQ(restored.table.phase, Phase::Deal);
        deck = rules::ShuffledDeck(random);
        game.Deal(deck);
      } else {
        ASSERT_EQ(Restore(round), game) << ToString(game);
        game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
      }
    }
  }
}

TEST(HokmRecord, DealsAnewWhenTheSavedCardsAreNoWholeDeck) {
  Game game;
  const rules::Cards deck = rules::FullDeck();
  game.Deal(deck);
  models::OfflineRoomRoundData round = ToRecord(game, deck, {});
  round.shuffledCards[2].cardsIndexes[0] = round.shuffledCards[1].cardsIndexes[0];
  EXPECT_TRUE(FromRecord(round, {}).deck.empty());
  round.shuffledCards[2].cardsIndexes.clear();
  EXPECT_TRUE(FromRecord(round, {}).deck.empty());
}

}  // namespace veloria
