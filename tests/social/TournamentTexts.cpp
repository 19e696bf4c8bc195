#include <gtest/gtest.h>

#include "social/tournament/BoosterPacks.h"
#include "tournament/TournamentManager.h"

namespace veloria {

TEST(Tournament, PointsAreRoundedToTheNearestEvenNumber) {
  EXPECT_EQ(TournamentManager::Points(5, 50), 2);
  EXPECT_EQ(TournamentManager::Points(7, 50), 4);
  EXPECT_EQ(TournamentManager::Points(0, 50), 0);
}

TEST(TournamentBooster, TellsHowLongItLasts) {
  const auto duration = [](float hours) { return TournamentBoosterInfo::GetBoosterDurationInString(hours, true); };
  EXPECT_EQ(duration(1.5f), "1 Hours and 30 Minutes Booster");
  EXPECT_EQ(duration(2), "2 Hours Booster");
  EXPECT_EQ(duration(0.25f), "15 Minutes Booster");
  EXPECT_EQ(GetRemainingBoosterTimeInString(3600, true),
            "You have 1 hours and 0 minutes and 0 seconds on your booster left");
  EXPECT_EQ(GetRemainingBoosterTimeInString(3599, true), "You have 59 minutes and 59 seconds on your booster left");
  EXPECT_EQ(GetRemainingBoosterTimeInString(59, true), "You have 59 seconds left on your booster left");
}

}  // namespace veloria
