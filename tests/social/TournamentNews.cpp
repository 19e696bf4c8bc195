/*
 * Plays tournament results, news pictures and the booster page inside the main scene, and reads
 * from the panels what the player would see. The tests set the tournament's static state directly.
 */
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "player/tournament/TournamentManager.h"
#include "social/notices/NotifPanel.h"
#include "social/tournament/TournamentBoosterUIHelper.h"
#include "tests/MainScene.h"
#include "ui/pictures/RemoteImage.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

using TournamentNews = MainScene;

TEST_F(TournamentNews, PointsAreToldOnceAFriendWhoCallsHasTheirAnswer) {
  NotifPanel::IngameNotif("", {}, NotifPanel::type::Game, false, {});
  // The points come while the friend's notice still waits for an answer. The error panel has to
  // stay hidden for these five seconds and appear after OnSubmit(false).
  TournamentManager::counted.Invoke(5, false);
  Run(5);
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

TEST_F(TournamentNews, TheBadgeThatABoosterPromisesIsOneThatIsSold) {
  TournamentManager::isTournamentRunning = true;
  auto& page = Panels::Page<TournamentBoosterPage>("main/boosters");
  page.Fill({{.enable = true, .id = "booster_1", .multiplier = 1.5f}, {.id = "booster_3", .multiplier = 3}});
  // The second booster has the larger multiplier, 3, but its entry doesn't set enable, so the
  // badge must show 1.5.
  EXPECT_EQ(page.me->tournamentBoosterMultiplierText->text, "1.5×");
  // The flag is static and would outlast this test.
  TournamentManager::isTournamentRunning = false;
}

}  // namespace veloria
