#include "engine/draw/Text.h"
#include "player/clans/ClanSeason.h"
#include "social/clans/ClanSettings.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

class SeasonsTest : public WithBackend {};

TEST_F(SeasonsTest, WhatComesAfterASeasonIsAskedOnce) {
  answer = R"({"start_date":1,"end_date":3,"rewards":[],"slider":[]})";
  statuses["/serverTime/"] = 404;
  const auto isAnswered = [] { return std::exchange(ClanSeason::endDate, 2) == 3; };
  ClanSeason::startDate = 1;
  ClanSeason::endDate = 2;
  Instantiate("clans/season-banner", &Ui().GetObject());
  Run(0.1);
  ASSERT_TRUE(DrainUntil(world.queue, isAnswered));
  Run(0.1);
  // Asks the server a second time for the dates of the clans' season. If the banner that shows them had also asked
  // again by itself, the server would have counted more than two requests.
  ClanSeason::Load();
  ASSERT_TRUE(DrainUntil(world.queue, isAnswered));
  EXPECT_EQ(Count("clan_seasons"), 2);
}

TEST_F(SeasonsTest, TheLeastLevelOfANewClanIsReachedAgain) {
  // The lowest level for new members of the clan, which its leader has chosen earlier.
  Clans::data.myClanData.minLevel = 30;
  ClanSettings& settings = Panels::Page<ClanSettings>("clans/settings");
  settings.GetObject().SetActive(true);
  settings.IncreaseMinLevel();
  EXPECT_EQ(settings.newLevel->text, "40");
  for (int i = 0; i < 4; ++i) settings.DecreaseMinLevel();
  EXPECT_EQ(settings.newLevel->text, "20");
  Clans::data.myClanData = {};
}

}  // namespace
}  // namespace veloria
