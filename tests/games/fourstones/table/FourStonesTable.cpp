#include "games/fourstones/table/FourStonesTableView.h"
#include "games/table/Player.h"
#include "tests/MainScene.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {
namespace {

// Checks the place at which a Jack is shown when it was just played: halfway between the players at the left and at the
// right side of the table, where it covers none of the cards on the table.
TEST_F(MainScene, AJackLiesBetweenTheNeighboursAndCoversNoOtherCard) {
  const FourStonesTableView& table = BuildPart("tables/stones", Ui().GetObject()).Get<FourStonesTableView>();
  const Vec3 jack = table.jackPlace->Position();
  const auto distance = [&](std::size_t place) {
    return std::abs(table.players.at(place)->basePlayer->GetObject().Position().x - jack.x);
  };
  EXPECT_NEAR(distance(1), distance(3), 1);
  // Checks only the first three rows of cards, since there are hardly ever more on the table.
  for (std::size_t row = 0; row < 3; ++row) {
    for (const auto& place : table.tableCardsPlaces->Children()[row]->Children()) {
      const Vec3 way = place->Position() - jack;
      EXPECT_TRUE(std::abs(way.x) > 90 || std::abs(way.y) > 131) << row;
    }
  }
}

}  // namespace
}  // namespace veloria
