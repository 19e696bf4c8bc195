/*
 * Drives the leaderboards and their screen against the scripted server. A test puts the text of
 * the next answer in `answer` before it asks, because the server reads it while it handles the
 * request. Answers reach the game through world.queue, so the tests drain the queue until the
 * board has changed, and let the scene's own time pass with Run.
 */
#include "base/DateTime.h"
#include "engine/platform/Reminders.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "social/boards/LeaderBoard.h"
#include "social/boards/LeaderBoardScreen.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

class BoardsTest : public WithBackend {
 protected:
  // Opens the daily leaderboard, on which the player has the third place.
  bool Open(const std::string& rewards = "") {
    // The stored level 5 is enough to open the board. The stored level 4 is refused with a text
    // that asks for level 6, so the screen counts one higher.
    Preferences::SetInt("level", 5);
    answer =
        R"({"board":[],"reward_list":[],"client":{"scores":[],"data":{}},"pos":3,"expire":10001,"client_rewards":[)" +
        rewards + "]}";
    LeaderBoard::instance->StartLeaderboard();
    return DrainUntil(world.queue, [] { return LeaderBoard::instance->HasCurrent(); });
  }
};

TEST_F(BoardsTest, BeginnersAreToldWhatLevelItNeeds) {
  Preferences::SetInt("level", 4);
  LeaderBoard::instance->StartLeaderboard();
  EXPECT_EQ(LeaderBoardScreen::instance->comingSoonLabel->en, "Requires level 6");
  Run(1.9);
  EXPECT_FALSE(Ui().mainMenu->IsShown());
  Run(0.2);
  EXPECT_TRUE(Ui().mainMenu->IsShown());
}

TEST_F(BoardsTest, PrizesInTicketsArePaid) {
  const int before = Economy::Ticket();
  ASSERT_TRUE(Open(R"({"reward":0,"tickets":7,"place":0})"));
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Economy::Ticket() == before + 7; }));
}

TEST_F(BoardsTest, ARankingThatDoesntComeLeavesTheOneThatIsRead) {
  LeaderBoard& boards = *LeaderBoard::instance;
  ASSERT_TRUE(Open());
  LeaderBoardScreen& screen = *LeaderBoardScreen::instance;
  const auto isWaiting = [&] { return screen.loading->IsActive(); };
  // The server still answers with status 200, but its data is no ranking. The waiting sign must go
  // away, and the daily board must stay the current one.
  answer = "refused";
  boards.Leaderboard("cups");
  EXPECT_TRUE(isWaiting());
  ASSERT_TRUE(DrainUntil(world.queue, [&] { return !isWaiting(); }));
  EXPECT_EQ(boards.currentBoard, "daily");
  screen.Select(0);
}

TEST_F(BoardsTest, WhoeverStandsBelowARankingSeesWhatTheyHaveAchieved) {
  ASSERT_TRUE(Open());
  answer = R"({"board":[{"data":{}}],"reward_list":[9],"client":{"scores":[],"data":{"achievements":[3,2]}},"pos":30,
               "client_rewards":[]})";
  LeaderBoard::instance->Leaderboard("level");
  LeaderBoardScreen& screen = *LeaderBoardScreen::instance;
  ASSERT_TRUE(DrainUntil(world.queue, [&] { return LeaderBoard::instance->currentBoard == "level"; }));
  // The page shows the achievements of the leaderboard's first player. They have none, so a text says that.
  EXPECT_TRUE(screen.noAchievements->IsActive());
  screen.userLeaderBoardItem->GetProfile();
  EXPECT_FALSE(screen.noAchievements->IsActive());
}

TEST_F(BoardsTest, TheTimeOfARankingGoesOnWhileOneWithoutTimeIsRead) {
  LeaderBoard& boards = *LeaderBoard::instance;
  ASSERT_TRUE(Open());
  const int seconds = boards.Current().seconds;
  answer = R"({"board":[],"reward_list":[],"client":{"scores":[],"data":{}},"pos":3,"client_rewards":[]})";
  boards.Leaderboard("cups");
  ASSERT_TRUE(DrainUntil(world.queue, [&] { return boards.currentBoard == "cups"; }));
  Run(2.5);
  boards.Leaderboard("daily");
  Run(2.5);
  // The two runs take 5 seconds, the first of them while the board without a time is open. A
  // decrease of 4 allows for rounding.
  EXPECT_LE(boards.Current().seconds, seconds - 4);
}

TEST_F(BoardsTest, WhoStandsHighIsRemindedTwoHoursBeforeTheDayEnds) {
  LeaderBoard& boards = *LeaderBoard::instance;
  ASSERT_TRUE(Open());
  Run(0.1);
  EXPECT_EQ(boards.Current().seconds, 10000);
  std::vector<std::int64_t> times;
  // Collects the reminders that are shown once. Daily reminders are left out, because one may come during the test by
  // chance.
  const auto usual = std::exchange(Reminders::shower, [&](const Reminders::Reminder& one) {
    if (one.repeatSeconds == 0) times.push_back(one.time);
  });
  const auto now = static_cast<std::int64_t>(DateTime::Now().UnixSeconds());
  boards.OnPause(true);
  // 10000 seconds are left, and two hours are 7200, so the reminder is due 2800 seconds from now.
  // The moments 2799 and 2801 lie on either side of it.
  Reminders::ShowDue(now + 2799);
  EXPECT_TRUE(times.empty());
  Reminders::ShowDue(now + 2801);
  EXPECT_EQ(times.size(), 1u);
  // The replacement refers to the local list of times, so it mustn't outlive the test.
  Reminders::shower = usual;
}

}  // namespace
}  // namespace veloria
