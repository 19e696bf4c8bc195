#include "clans/ClanSeason.h"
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
  // What the banner had asked again would have come before this.
  ClanSeason::Load();
  ASSERT_TRUE(DrainUntil(world.queue, isAnswered));
  EXPECT_EQ(Count("clan_seasons"), 2);
}

}  // namespace
}  // namespace veloria
