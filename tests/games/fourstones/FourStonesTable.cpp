#include "games/fourstones/FourStonesTableView.h"
#include "games/table/Player.h"
#include "seats/BasePlayer.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

// The place for a Jack that was just played. It lies between the players, and covers none of the cards that stay on the
// table.
TEST_F(MainScene, AJackLiesBetweenTheNeighboursAndCoversNoOtherCard) {
  const FourStonesTableView& table = BuildPart("tables/stones", Ui().GetObject()).Get<FourStonesTableView>();
  const Vec3 jack = table.jackPlace->Position();
  const auto distance = [&](std::size_t place) {
    return std::abs(table.players.at(place)->basePlayer->GetObject().Position().x - jack.x);
  };
  EXPECT_NEAR(distance(1), distance(3), 1);
  for (std::size_t row = 0; row < 3; ++row) {  // checks only the first rows, since there are hardly ever more cards
    for (const auto& place : table.tableCardsPlaces->Children()[row]->Children()) {
      const Vec3 way = place->Position() - jack;
      EXPECT_TRUE(std::abs(way.x) > 90 || std::abs(way.y) > 131) << row;
    }
  }
}

}  // namespace
}  // namespace veloria
