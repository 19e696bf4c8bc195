/*
 * Starts an offline game of Shelem, opens and leaves the settings once the bidding has reached the
 * player, and expects the turn and the whole game state to be as they were.
 */
#include "games/shelem/OfflineShelemHelper.h"
#include "maps/MapCatalogue.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

TEST_F(MainScene, LookingAwayInTheBiddingBringsNoOtherCards) {
  MapCatalogue::offlineGameModeInfo.at(0)->mapType = models::MapType::Shelem;
  OfflineStart::instance->StartNewGame(0);
  Run(1);
  const OfflineShelemHelper& table = Ui().table->Get<OfflineShelemHelper>();
  // Gives up after 400 steps if the turn never comes.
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

}  // namespace
}  // namespace veloria
