#include "games/fourstones/table/FourStonesRecord.h"

#include <gtest/gtest.h>

#include "games/fourstones/rules/ComputerPlayer.h"

namespace veloria {

using namespace rules::fourstones;

namespace {

// Removes those won cards from a game that bring no points, because the game doesn't save them.
Game Reduced(Game game) {
  for (Won& won : game.table.won) {
    std::erase_if(won.cards, [](rules::Card card) {
      const Kind kind = KindOf(card);
      return StoneOf(card) != Stone::Ruby && (kind == Kind::Normal || kind == Kind::Picture);
    });
    std::ranges::sort(won.cards);
  }
  return game;
}

}  // namespace

// Checks that a game of Four Stones which was killed continues exactly where it was, even if a player was just choosing
// cards, or between two rounds.
TEST(FourStonesRecord, RestoresEveryMomentOfAGame) {
  for (std::uint64_t seed = 0; seed < 12; ++seed) {
    Random random(seed);
    const Settings settings{.seats = seed % 2 ? 2 : 4, .rounds = 3};
    Game game(settings, static_cast<int>(seed) % settings.seats);
    while (game.table.phase != Phase::Over) {
      const Game restored = FromRecord(ToRecord(game), settings);
      if (game.table.phase == Phase::Deal) {
        ASSERT_EQ(restored.table.phase, Phase::Deal);
        ASSERT_EQ(restored.table.points, game.table.points);
        ASSERT_EQ(restored.table.hakem, game.table.hakem);
        ASSERT_EQ(restored.table.round, game.table.round);
        game = restored;
        game.Deal(game.NewDeck(random));
      } else {
        ASSERT_EQ(Reduced(restored), Reduced(game)) << ToString(game) << ToString(restored);
        game.Apply(game.table.turn, AiMove(game, game.table.turn, random));
      }
    }
  }
}

TEST(FourStonesRecord, DealsTheRoundAnewWhenItsCardsCannotBeRight) {
  const Settings settings;
  Game game(settings, 1);
  game.table.points = {12, 7};
  Random random(2);
  game.Deal(game.NewDeck(random));
  const models::OfflineRoomRoundData round = ToRecord(game);
  const auto expectDeal = [&](auto spoil) {
    models::OfflineRoomRoundData spoilt = round;
    spoil(*spoilt.fourStoneData);
    const Game restored = FromRecord(spoilt, settings);
    EXPECT_EQ(restored.table.phase, Phase::Deal);
    EXPECT_EQ(restored.table.points, game.table.points);
  };
  expectDeal([](models::FourStoneData& stones) { stones.playersData[1].hand.clear(); });
  expectDeal([](models::FourStoneData& stones) { stones.shuffleStack.pop_back(); });
  expectDeal([](models::FourStoneData& stones) { stones.tableCards[0] = stones.tableCards[1]; });
  expectDeal([](models::FourStoneData& stones) { stones.playCards.emplace_back(); });
}

}  // namespace veloria
