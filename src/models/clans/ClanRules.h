#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "base/Json.h"
#include "models/room/Types.h"

namespace veloria {

// The goals for which a clan's members can collect tickets: the clan's next level, or one of its stones. A stone gives
// the whole clan an advantage for some time.
enum class DonateGoal { Level, InfiniteDuel, DonateBooster, DoubleScore, NoDuelPenalty, five };
constexpr int goalCount = 6;

// What a clan gets when it reaches a certain level, such as tickets and places for more members.
struct ClanLevels {
  int level = 0;
  int ticketGift = 0;
  bool newBorder = false;
  int borderIndex = 0;
  int ticketForNextLevel = 0;
  int maxMember = 0;
};

// The prize that a clan wins by its rank at the end of a season.
struct ClanSeasonRewards {
  int coin = 0;
  int gem = 0;   // the number of tickets that a clan wins by its rank at the end of a season
  int cup = -1;  // which honour cup a clan wins at the end of a season, by the cup's number; -1 for none

  bool operator==(const ClanSeasonRewards&) const = default;
};

// The rules of clans, from `clans.json`. The game shows them, and the services enforce them.
struct ClanRules {
  struct StoneRule {
    int basePrice = 0;
    int minLevel = 1;  // the clan level from which this stone can be activated; it gives all members an advantage
  };
  struct SeasonRule {
    int playDays = 0;
    int shareDays = 0;
    int waitDays = 0;
    // The games at which the clans compete, one for each season; after the last one it is the turn of the first one
    // again.
    std::vector<models::MapType> games;
  };

  std::vector<ClanLevels> levels;
  std::array<StoneRule, goalCount> stones;
  int stoneHours = 0;
  std::vector<ClanSeasonRewards> rewards;
  SeasonRule season;
  Json slides;  // the pictures that are shown on the clan page, each with its address and the link that it opens
  int minimumDuelLevel = 0;
  int minimumChatLevel = 0;
  int minLevelStep = 0;
  int minDonateCap = 0;
  int createFee = 0;
  int flagCount = 0;
  int longestName = 0;
  int longestBio = 0;
  int longestRules = 0;

  // Reads the rules from the content of `clans.json`. Throws Error if a rule is missing.
  static ClanRules Read(const Json& file);
  const ClanLevels* Level(int level) const;
  // How many tickets a clan's members must give to reach the next level. The last level needs none.
  int TicketsFrom(int level) const;
};

// The price in tickets for activating one of the clan's stones, which give all members an advantage for some time. It
// rises each time; `count` is 1 for the first time.
int StonePrice(int count, int basePrice, int clanLevel);
// How many times a clan of this level may activate the same stone, an advantage for all its members.
int StoneCountLimit(int clanLevel);

// The present stage of the clans' seasons. First the clans play, then their creators have some days to share the
// prizes, and then follows a pause.
struct SeasonTime {
  enum class Stage { Play, Share, Wait };
  std::int64_t number = -1;  // the number of the clans' present season, or -1 before the first season
  Stage stage = Stage::Wait;
  // When the clans' present season has started or, in the pause after a season, when the next one starts.
  std::int64_t start = 0;
  std::int64_t end = 0;
  models::MapType game = models::MapType::None;  // the card or board game that the clans play in this season

  // Finds out which season it is at the time `now`. `first` is the time when the very first season started. All times
  // are in seconds since 1970.
  static SeasonTime At(const ClanRules::SeasonRule& rule, std::int64_t first, std::int64_t now);
};

}  // namespace veloria
