#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "base/Json.h"
#include "models/room/Types.h"

namespace veloria {

// What the members of a clan give their tickets to: its next level or one of its stones.
enum class DonateGoal { Level, InfiniteDuel, DonateBooster, DoubleScore, NoDuelPenalty, five };
constexpr int goalCount = 6;

// One row of the table of clan levels.
struct ClanLevels {
  int level = 0;
  int ticketGift = 0;
  bool newBorder = false;
  int borderIndex = 0;
  int ticketForNextLevel = 0;
  int maxMember = 0;
};

// What the best clans of a season get, by their place.
struct ClanSeasonRewards {
  int coin = 0;
  int gem = 0;   // tickets
  int cup = -1;  // an honour cup

  bool operator==(const ClanSeasonRewards&) const = default;
};

// The rules by which clans live, from `clans.json`: the game shows them, the services keep to them.
struct ClanRules {
  struct StoneRule {
    int basePrice = 0;
    int minLevel = 1;  // of the clan
  };
  struct SeasonRule {
    int playDays = 0;
    int shareDays = 0;
    int waitDays = 0;
    std::vector<models::MapType> games;  // the seasons take them in turn
  };

  std::vector<ClanLevels> levels;
  std::array<StoneRule, goalCount> stones;
  int stoneHours = 0;
  std::vector<ClanSeasonRewards> rewards;
  SeasonRule season;
  Json slides;  // each with `id`, `image_url` and `image_link`
  int minimumDuelLevel = 0;
  int minimumChatLevel = 0;
  int minLevelStep = 0;
  int minDonateCap = 0;
  int createFee = 0;
  int flagCount = 0;
  int longestName = 0;
  int longestBio = 0;
  int longestRules = 0;

  // Throws Error when something is missing.
  static ClanRules Read(const Json& file);
  const ClanLevels* Level(int level) const;
  // The tickets that lead from a level to the next one; 0 from the last.
  int TicketsFrom(int level) const;
};

// What a stone costs after so many uses, counted from 1.
int StonePrice(int count, int basePrice, int clanLevel);
// How often a clan of that level may use one stone.
int StoneCountLimit(int clanLevel);

// Where the clan seasons stand: play, then days in which creators share what their clans have won, then a pause.
struct SeasonTime {
  enum class Stage { Play, Share, Wait };
  std::int64_t number = -1;  // of the season; -1 before the first
  Stage stage = Stage::Wait;
  std::int64_t start = 0;  // of the season that runs or was shared last; while waiting, of the next one
  std::int64_t end = 0;
  models::MapType game = models::MapType::None;  // that the season plays

  // By the start of the first season; all in seconds since 1970.
  static SeasonTime At(const ClanRules::SeasonRule& rule, std::int64_t first, std::int64_t now);
};

}  // namespace veloria
