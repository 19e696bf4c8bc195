/*
 * Checks in the main scene that the message about counted points waits while a game notification
 * is open, and that both tournament pages fall back to a stock picture.
 */
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "pictures/RemoteImage.h"
#include "social/push/NotifPanel.h"
#include "tests/MainScene.h"
#include "tournament/TournamentManager.h"

namespace veloria {

using TournamentNews = MainScene;

TEST_F(TournamentNews, PointsAreToldOnceAFriendWhoCallsHasHisAnswer) {
  NotifPanel::IngameNotif("", "", NotifPanel::type::Game, false, {});
  TournamentManager::counted.Invoke(5, false);
  Run(5);
  // The points have already been announced by Invoke, so a panel shown here would mean the message
  // did not wait.
  EXPECT_FALSE(Ui().errorPanel->IsShown());
  NotifPanel::instance->OnSubmit(false);
  Run(1.2);
  EXPECT_TRUE(Ui().errorPanel->IsShown());
}

TEST_F(TournamentNews, APictureThatIsMissingLeavesItsMark) {
  for (const char* const page : {"main/tournament", "main/tournament-info"}) {
    RemoteImage& picture = *Panels::Page(page).FindBelow<RemoteImage>();
    picture.Show("");
    EXPECT_EQ(picture.img->picture, Picture::Named("missing/news")) << page;
  }
}

}  // namespace veloria
