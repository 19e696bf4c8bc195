#include "engine/animation/Animation.h"
#include "social/push/NotifPanel.h"
#include "tests/MainScene.h"
#include "tournament/TournamentManager.h"

namespace veloria {

using TournamentNews = MainScene;

TEST_F(TournamentNews, PointsAreToldOnceAFriendWhoCallsHasHisAnswer) {
  NotifPanel::IngameNotif("", "", NotifPanel::type::Game, false, {});
  TournamentManager::counted.Invoke(5, false);
  Run(5);
  EXPECT_FALSE(Ui().errorPanel->IsShown());
  NotifPanel::instance->OnSubmit(false);
  Run(1.2);
  EXPECT_TRUE(Ui().errorPanel->IsShown());
}

}  // namespace veloria
