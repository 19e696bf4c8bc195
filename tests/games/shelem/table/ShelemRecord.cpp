#include "games/shelem/table/ShelemRecord.h"

#include <gtest/gtest.h>

#include "games/shelem/rules/ComputerPlayer.h"

namespace veloria {

using namespace rules::shelem;

namespace {

constexpr Settings settings{.winCondition = 500, .haveYasa = true, .haveScoreDifference = true};

// Restores a game from its saved record, in the same way as the game's table does.
Game Restore(const models::OfflineRoomRoundData& round) {
  SavedShelem saved = FromRecord(round, settings);
  if (saved.deck.empty()) return saved.game;
  saved.game.Deal(saved.deck, saved.hakem);
  for (const auto& [seat, move] : saved.moves) {
    if (saved.game.IsLegal(seat, move)) saved.game.Apply(seat, move);
  }
  return saved.game;
}

// Chooses a random move that the rules allow. During the bidding it can be any bid, including the highest one, which is
// called Shelem.
Move AnyMove(const Game& game, Random& random) {
  const int seat = game.table.turn;
  if (game.table.phase != Phase::Obligation || random.Range(0, 3) > 0) return AiMove(game, seat, random);
  const std::vector<Move> moves = game.LegalMoves(seat);
  return moves[static_cast<std::size_t>(random.Range(0, static_cast<int>(moves.size())))];
}

}  // namespace

// Checks that a game of Shelem can be saved and restored at any moment. If it is killed during the bidding, the cards
// are dealt anew.
TEST(ShelemRecord, RestoresEveryMomentOfAGame) {
  for (std::uint64_t seed = 0; seed < 8; ++seed) {
    Random random(seed);
    Game game(settings);
    ShelemPast past;
    while (game.table.phase != Phase::Over) {
      const models::OfflineRoomRoundData round = ToRecord(game, past);
      const std::vector<HandEnded> hands = FromRecord(round, settings).past.hands;
      ASSERT_EQ(hands.size(), past.hands.size());
      if (!hands.empty()) {
        ASSERT_EQ(hands.back().results, past.hands.back().results);
        ASSERT_EQ(hands.back().taken, past.hands.back().taken);
        ASSERT_EQ(hands.back().type, past.hands.back().type);
      }
      const Game restored = Restore(round);
      if (game.table.phase == Phase::Deal || game.table.phase == Phase::Obligation) {
        ASSERT_EQ(restored.table.phase, Phase::Deal);
        ASSERT_EQ(restored.table.totalScores, game.table.totalScores);
      } else {
        ASSERT_EQ(restored, game) << ToString(game);
      }
      if (game.table.phase == Phase::Deal) {
        game.Deal(rules::ShuffledDeck(random), random.Range(0, 4));
        continue;
      }
      for (const rules::shelem::Event& event : game.Apply(game.table.turn, AnyMove(game, random))) {
        if (std::holds_alternative<TableCardsTaken>(event)) past.dealt = game.hands;
        if (const auto* hand = std::get_if<HandEnded>(&event)) past.hands.push_back(*hand);
      }
    }
  }
}

TEST(ShelemRecord, DealsAnewWhenTheSavedCardsAreNoWholeDeck) {
  Game game(settings);
  Random random(1);
  game.Deal(rules::FullDeck(), 0);
  game.Apply(0, Obligate{shelemBid});
  models::OfflineRoomRoundData round = ToRecord(game, {.dealt = game.hands});
  ASSERT_FALSE(FromRecord(round, settings).deck.empty());
  round.playerCards[2].front().cardIndex = 700;
  EXPECT_TRUE(FromRecord(round, settings).deck.empty());
  round.playerCards[2].clear();
  EXPECT_TRUE(FromRecord(round, settings).deck.empty());
}

}  // namespace veloria
