/*
 * Plays Shelem at the offline table of the main scene, stepping the world by hand and reading the
 * state from OfflineShelemHelper. One test visits the settings during the bidding and compares the
 * game before and after. The other lets the computer choose for seat 0 until one card is left, and
 * then only watches the view.
 */
#include "games/maps/MapCatalogue.h"
#include "games/shelem/rules/ComputerPlayer.h"
#include "games/shelem/table/OfflineShelemHelper.h"
#include "games/shelem/table/ShelemTableView.h"
#include "games/table/cards/Card.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

TEST_F(MainScene, LookingAwayInTheBiddingBringsNoOtherCards) {
  MapCatalogue::offlineGameModeInfo.at(0)->mapType = models::MapType::Shelem;
  OfflineStart::instance->StartNewGame(0);
  Run(1);
  const OfflineShelemHelper& table = Ui().table->Get<OfflineShelemHelper>();
  for (int i = 0; i < 400 && !table.IsMyTurn(); ++i) world.Step(0.05);
  const rules::shelem::Game before = table.GetGame();
  ASSERT_EQ(before.table.phase, rules::shelem::Phase::Obligation);
  Ui().AllowOnePage();
  Ui().OpenPanel(Ui().setting);
  Run(1);
  Ui().GoBack();
  Run(1);
  EXPECT_TRUE(table.IsMyTurn());
  EXPECT_EQ(table.GetGame(), before);
}

TEST_F(MainScene, TheLastCardOfAHandPlaysItself) {
  MapCatalogue::offlineGameModeInfo.at(0)->mapType = models::MapType::Shelem;
  OfflineStart::instance->StartNewGame(0);
  Run(1);
  OfflineShelemHelper& table = Ui().table->Get<OfflineShelemHelper>();
  // A reference, so its size follows the game as cards are played.
  const rules::Cards& hand = table.GetGame().hands[0];
  Random random;
  for (int i = 0; i < 10'000 && !(table.IsMyTurn() && hand.size() == 1); ++i) {
    if (table.IsMyTurn()) table.Choose(AiMove(table.GetGame(), 0, random));
    world.Step(0.05);
  }
  ASSERT_EQ(hand.size(), 1u);
  const ShelemTableView& view = Ui().table->Get<ShelemTableView>();
  bool isRaised = false;
  for (int i = 0; i < 100; ++i) {  // time for the others' cards, too
    world.Step(0.05);
    const std::vector<Card*> cards = view.Hand().Cards();
    // Only the steps in which the single card stands selected are checked.
    if (cards.size() != 1 || !cards.front()->isSelect) continue;
    isRaised = true;
    EXPECT_FALSE(view.yourTurn->IsActive()) << "there is nothing to tap";
  }
  EXPECT_TRUE(isRaised);
  // Nothing has called Choose since the first loop, so the card left the hand by itself.
  EXPECT_NE(hand.size(), 1u);
}

}  // namespace
}  // namespace veloria
