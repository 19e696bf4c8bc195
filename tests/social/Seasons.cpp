#include "clans/ClanSeason.h"
#include "engine/draw/Text.h"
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
  // Sends a second request. If the banner had asked again by itself, that would be counted, too.
  ClanSeason::Load();
  ASSERT_TRUE(DrainUntil(world.queue, isAnswered));
  EXPECT_EQ(Count("clan_seasons"), 2);
}

TEST_F(SeasonsTest, TheLeastLevelOfANewClanIsReachedAgain) {
  Clans::data.myClanData.minLevel = 30;  // a level that the leader of the clan has set earlier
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
