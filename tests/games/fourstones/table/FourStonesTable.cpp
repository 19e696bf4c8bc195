#include "games/fourstones/table/FourStonesTableView.h"
#include "games/table/Player.h"
#include "games/table/cards/Card.h"
#include "tests/MainScene.h"
#include "tests/games/rules/Fixture.h"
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

// On the player's turn the cards that a raised card wouldn't take are dark, until it is lowered again.
TEST_F(MainScene, ARaisedCardShowsWhatItWouldTake) {
  FourStonesTableView& table = BuildPart("tables/stones", Ui().GetObject()).Get<FourStonesTableView>();
  table.GetObject().SetActive(true);
  std::vector<Card*> lying;
  for (const rules::Card card : rules::ReadCards("D3 P9 K7 GA")) {
    lying.push_back(&table.NewCard(*table.tableCards, card.Index(), true));
  }
  const auto lit = [&] {
    Run(0.1);
    std::string marks;
    for (const Card* card : lying) marks += card->GetMark() == Card::Mark::Dark ? '-' : '+';
    return marks;
  };
  Card& eight = table.NewCard(table.Hand().GetObject(), rules::ReadCard("P8").Index(), true);
  eight.isSelect = true;
  EXPECT_EQ(lit(), "++++") << "it isn't their turn";
  table.yourTurn->SetActive(true);
  EXPECT_EQ(lit(), "+---");
  eight.isSelect = false;
  EXPECT_EQ(lit(), "++++");
}

}  // namespace
}  // namespace veloria
