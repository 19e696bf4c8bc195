/*
 * Checks fixed inputs of the points calculation and of the texts about a booster's length and
 * remaining time.
 */
#include <gtest/gtest.h>

#include "player/tournament/TournamentManager.h"
#include "social/tournament/BoosterPacks.h"

namespace veloria {

TEST(Tournament, PointsAreRoundedToTheNearestEvenNumber) {
  // Half of 5 is 2.5 and half of 7 is 3.5. Ties go to the even neighbour, hence 2 and 4.
  EXPECT_EQ(TournamentManager::Points(5, 50), 2);
  EXPECT_EQ(TournamentManager::Points(7, 50), 4);
  EXPECT_EQ(TournamentManager::Points(0, 50), 0);
}

TEST(TournamentBooster, TellsHowLongItLasts) {
  const auto duration = [](float hours) { return TournamentBoosterInfo::GetBoosterDurationInString(hours, true); };
  EXPECT_EQ(duration(1.5f), "Booster for 1 h 30 min");
  EXPECT_EQ(duration(2), "2-hour booster");
  EXPECT_EQ(duration(0.25f), "15-minute booster");
  // From 3600 on, zero minutes and seconds are still written. Below that the hours vanish, and
  // below 60 the minutes too.
  EXPECT_EQ(GetRemainingBoosterTimeInString(3600, true), "You have 1 h 0 min 0 s left on your booster");
  EXPECT_EQ(GetRemainingBoosterTimeInString(3599, true), "You have 59 min 59 s left on your booster");
  EXPECT_EQ(GetRemainingBoosterTimeInString(59, true), "You have 59 s left on your booster");
}

}  // namespace veloria
