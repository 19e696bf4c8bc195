/*
 * Checks the prices and limits of clan stones and the calendar of clan seasons. The calendar is
 * asked for moments before, during and after a season, counted in days from its first start.
 */
#include "models/clans/ClanRules.h"

#include <gmock/gmock.h>

namespace veloria {

TEST(ClanRules, StonesCostMoreWithLevelAndUse) {
  // The prices fit level squared times the second number times a tenth of the third: 9 * 3000 *
  // 0.7 = 18900.
  EXPECT_EQ(StonePrice(1, 1000, 5), 500);
  EXPECT_EQ(StonePrice(2, 1000, 5), 2000);
  EXPECT_EQ(StonePrice(3, 3000, 7), 18900);
  EXPECT_EQ(StonePrice(1, 0, 100), 0);
  constexpr std::pair<int, int> limits[] = {{1, 20}, {10, 20}, {11, 19}, {45, 15}, {90, 6}, {91, 5}, {100, 5}, {0, 5}};
  for (const auto& [level, limit] : limits) EXPECT_EQ(StoneCountLimit(level), limit) << level;
}

TEST(ClanRules, SeasonsArePlayedSharedAndAwaited) {
  using enum SeasonTime::Stage;
  constexpr std::int64_t day = 24 * 3600;
  // A round takes 14 + 4 + 3 = 21 days, and the games alternate with the seasons.
  const ClanRules::SeasonRule rule{
      .playDays = 14, .shareDays = 4, .waitDays = 3, .games = {models::MapType::Duel, models::MapType::FourBarg}};
  const auto at = [&](double days) { return SeasonTime::At(rule, 1000, 1000 + static_cast<std::int64_t>(days * day)); };
  const SeasonTime before = at(-0.5);
  EXPECT_EQ(before.number, -1);
  EXPECT_TRUE(before.stage == Wait && before.start == 1000);
  EXPECT_TRUE(at(0).stage == Play && at(13.9).stage == Play && at(14).stage == Share && at(17.9).stage == Share);
  EXPECT_EQ(at(16).end, 1000 + 14 * day) << "while its prizes are shared it is still that season";
  // In the pause the number is still that of the past season, but start and game already belong to
  // the next one.
  const SeasonTime pause = at(18);
  EXPECT_TRUE(pause.stage == Wait && pause.number == 0);
  EXPECT_EQ(pause.start, 1000 + 21 * day);
  EXPECT_EQ(pause.game, models::MapType::FourBarg);
  // Day 42 opens the third season, number 2, and two games bring the first one round again.
  EXPECT_EQ(at(42).game, models::MapType::Duel);
}

}  // namespace veloria
