/*
 * Checks that a shedding game survives the way into a saved record and back, and that damaged
 * records are refused. Both tests run for Seven Devils and for Uno: they deal a game, turn it into
 * a record with ToRecord and read that into a fresh game with FromRecord.
 */
#include "games/shedding/table/SheddingRecord.h"

#include <gtest/gtest.h>

#include "games/sevendevils/rules/ComputerPlayer.h"
#include "games/uno/rules/ComputerPlayer.h"

namespace veloria {
namespace {

// One name for each seat of the largest table, since the seeds below give 2 to 6 seats.
const std::vector<std::string> ids = {"me", "bot_1", "bot_2", "bot_3", "bot_4", "bot_5"};

template <typename Game>
class SheddingRecord : public testing::Test {
 protected:
  static Game Dealt(int seats, Random& random) {
    Game game({.seats = seats});
    game.Deal(game.NewDeck(random), random.Range(0, seats), rules::shedding::Direction::UnClockwise);
    return game;
  }
};
using Games = testing::Types<rules::sevendevils::Game, rules::uno::Game>;
TYPED_TEST_SUITE(SheddingRecord, Games);

// Checks that a card game such as Uno can be saved and restored at any moment: also while a player is choosing, after a
// penalty was passed on round the table, and after the draw pile was shuffled anew.
TYPED_TEST(SheddingRecord, RestoresEveryMomentOfAGame) {
  int choices = 0, renewals = 0;
  for (int seed = 0; seed < 60; ++seed) {
    Random random(static_cast<std::uint64_t>(seed));
    const int seats = 2 + seed % 5;
    TypeParam game = this->Dealt(seats, random);
    while (game.table.phase != rules::shedding::Phase::Over) {
      // The number of seats has to be right beforehand, as FromRecord refuses a record for another
      // number.
      TypeParam restored({.seats = seats});
      ASSERT_TRUE(FromRecord(ToRecord(game, ids), restored));
      ASSERT_EQ(restored, game) << ToString(game);
      choices += game.table.phase != rules::shedding::Phase::Play;
      const std::size_t pile = game.pile.size();
      game.Apply(game.table.turn, AiMove(game, game.table.turn, random), random);
      // Moves only take cards from the pile, so it can grow only by being renewed.
      renewals += game.pile.size() > pile;
    }
  }
  // Without these two checks the test could pass and never have met a choice or a renewed pile.
  EXPECT_GT(choices, 0);
  EXPECT_GT(renewals, 0);
}

TYPED_TEST(SheddingRecord, RefusesWhatCannotBeAGame) {
  Random random(1);
  const models::OfflineRoomRoundData whole = ToRecord(this->Dealt(4, random), ids);
  const auto isRefused = [](const models::OfflineRoomRoundData& round, int seats) {
    TypeParam game({.seats = seats});
    return !FromRecord(round, game);
  };
  EXPECT_FALSE(isRefused(whole, 4));
  EXPECT_TRUE(isRefused(whole, 5));
  EXPECT_TRUE(isRefused({}, 4));
  models::OfflineRoomRoundData broken = whole;
  broken.playCards.emplace_back().cardIndex = 52;
  EXPECT_TRUE(isRefused(broken, 4));
  // Starts from the whole record again, so that each refusal has a single cause.
  broken = whole;
  broken.hakemPlayerIndex = 4;
  EXPECT_TRUE(isRefused(broken, 4));
  broken = whole;
  broken.khalType = models::KhalType::None;
  broken.currentSymbol = "Purple";
  EXPECT_TRUE(isRefused(broken, 4));
  broken = whole;
  // Only a record with unoData can hold the last fault; for the other game the test ends here.
  if (!broken.unoData) return;
  broken.unoData->behaviourData->customBehaviourType = models::CustomBehaviourType::PassCard;
  EXPECT_TRUE(isRefused(broken, 4)) << "nobody names another player in Uno";
}

}  // namespace
}  // namespace veloria
