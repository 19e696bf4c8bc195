/*
 * Loads the clans' rules and computes from them what a clan pays, how often it may activate a
 * stone and which season it is. Read fills a ClanRules once from the file, and the other functions
 * keep no state. SeasonTime::At takes the time as an argument and relies on a check that Read
 * makes on the season.
 */
#include "models/clans/ClanRules.h"

#include <algorithm>

#include "base/FindBy.h"

namespace veloria {

ClanRules ClanRules::Read(const Json& file) {
  const auto number = [&](const char* key) { return file[key].As<int>(); };
  ClanRules rules;
  for (const Json& row : file["levels"].Entries()) {
    rules.levels.push_back({.level = row["level"].As<int>(),
                            .ticketGift = row.GetChecked("ticketGift", 0),
                            .newBorder = row.GetChecked("newBorder", false),
                            .borderIndex = row["borderIndex"].As<int>(),
                            .ticketForNextLevel = row["ticketForNextLevel"].As<int>(),
                            .maxMember = row["max_member"].As<int>()});
  }
  // Stones are matched by position: entry i of "stones" belongs to the DonateGoal with the value
  // i.
  for (std::size_t i = 0; i < rules.stones.size(); ++i) {
    const Json& stone = file["stones"][i];
    rules.stones[i] = {stone["base_price"].As<int>(), stone["min_stone_lvl"].As<int>()};
  }
  rules.stoneHours = number("stone_hours");
  for (const Json& reward : file["rewards"].Entries()) {
    rules.rewards.push_back({reward["coin"].As<int>(), reward["gem"].As<int>(), reward["cup"].As<int>()});
  }
  const Json& season = file["season"];
  rules.season = {season["play_days"].As<int>(), season["share_days"].As<int>(), season["wait_days"].As<int>()};
  for (const Json& game : season["games"].Entries()) {
    rules.season.games.push_back(static_cast<models::MapType>(game.As<int>()));
  }
  // SeasonTime::At divides by the number of games and by the length of a cycle, so neither may be
  // 0.
  if (rules.season.games.empty() || rules.season.playDays < 1) throw Error("A clan season needs games and days");
  rules.slides = file["slider"];
  rules.minimumDuelLevel = number("minimumDuelLevel");
  rules.minimumChatLevel = number("minimumlChatLevel");
  rules.minLevelStep = number("defaultMinLvl");
  rules.minDonateCap = number("minDonateCap");
  rules.createFee = number("ClanCreateFee");
  rules.flagCount = number("flags");
  rules.longestName = number("longest_name");
  rules.longestBio = number("longest_bio");
  rules.longestRules = number("longest_rules");
  return rules;
}

// Gives null for a level that has no row; TicketsFrom uses this to recognize the last level.
const ClanLevels* ClanRules::Level(int level) const { return FindBy(levels, &ClanLevels::level, level); }

// Gives 0 for an unknown level too, and for the last level whatever its row says.
int ClanRules::TicketsFrom(int level) const {
  const ClanLevels* row = Level(level);
  return row && Level(level + 1) ? row->ticketForNextLevel : 0;
}

// The price grows with the square of `count`. For the third time, a base price of 50 and level 4,
// the factor is 20 and the price 9 * 20 = 180.
int StonePrice(int count, int basePrice, int clanLevel) {
  const float factor = static_cast<float>(basePrice) * static_cast<float>(clanLevel) / 10;
  // The limit of 2e9 keeps the result within the range of int, and the multiplication is done in
  // double so that it can't overflow before.
  return static_cast<int>(std::min(static_cast<double>(count) * count * static_cast<double>(factor), 2e9));
}

int StoneCountLimit(int clanLevel) {
  constexpr int limits[] = {20, 19, 18, 17, 15, 13, 11, 9, 6};
  // Each entry covers ten levels: level 10 gives 20, level 11 gives 19 and level 90 gives 6. Other
  // levels get 5.
  if (clanLevel < 1 || clanLevel > 90) return 5;
  return limits[(clanLevel - 1) / 10];
}

SeasonTime SeasonTime::At(const ClanRules::SeasonRule& rule, std::int64_t first, std::int64_t now) {
  constexpr std::int64_t day = 24 * 3600;
  const std::int64_t cycle = (rule.playDays + rule.shareDays + rule.waitDays) * day;
  const auto games = static_cast<std::int64_t>(rule.games.size());
  // `shown` is the season whose dates and game are reported. It differs from `number` in a pause.
  const auto season = [&](std::int64_t number, Stage stage, std::int64_t shown) {
    const std::int64_t start = first + shown * cycle;
    return SeasonTime{.number = number,
                      .stage = stage,
                      .start = start,
                      .end = start + rule.playDays * day,
                      .game = rule.games[static_cast<std::size_t>(shown % games)]};
  };
  if (now < first) return season(-1, Stage::Wait, 0);
  const std::int64_t number = (now - first) / cycle;
  // With 20 days of play, 3 of sharing and 5 of waiting, a cycle has 28 days. Day 50 is then in
  // season 1 with 22 days passed, which is the Share stage.
  const std::int64_t passed = (now - first) % cycle;
  if (passed < rule.playDays * day) return season(number, Stage::Play, number);
  if (passed < (rule.playDays + rule.shareDays) * day) return season(number, Stage::Share, number);
  // In the pause, the number is still that of the finished season, but the dates and the game are
  // those of the next one.
  return season(number, Stage::Wait, number + 1);
}

}  // namespace veloria
