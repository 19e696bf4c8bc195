#pragma once

#include <functional>
#include <string>
#include <vector>

#include "clans/Clans.h"
#include "engine/ui/Event.h"

namespace veloria {

enum class SeasonStatus { active, reward, nextSeason };

// The season in which clans compete, as the services tell of it.
class ClanSeason {
 public:
  struct Slide {
    std::string imageUrl;
    std::string link;
  };

  static inline std::int64_t startDate = 0;  // seconds since 1970; 0 until the services have answered
  static inline std::int64_t endDate = 0;
  static inline std::vector<ClanSeasonRewards> rewards;
  static inline std::vector<Slide> slides;
  // Another season, or none was known before.
  static inline Event<> changed;

  static void Load(std::function<void()> onError = {});
  static bool IsKnown() { return startDate >= 1 && endDate >= 1; }
  static SeasonStatus Status();
  // Until the season ends, or the next one begins; 0 when that is over.
  static std::int64_t RemainedSeconds();

  // What the player's own clan has won; null when it stands too low, or its prize was shared.
  static const ClanSeasonRewards* OwnReward();
};

// How much of a prize each member has, and what is left of it.
class SeasonShares {
 public:
  struct Share {
    std::string clientId;
    int coin = 0;
    int ticket = 0;
  };

  // All get the same, rounded up, so that the rest may lie below 0.
  SeasonShares(const ClanSeasonRewards& reward, const std::vector<MemberData>& members);
  SeasonShares() = default;

  int RemainCoin() const;
  int RemainTicket() const;
  bool IsWhole() const { return RemainCoin() == 0 && RemainTicket() == 0; }
  bool AreOf(const ClanSeasonRewards& reward) const { return reward_ == reward; }
  Json Write() const;

  std::vector<Share> shares;

 private:
  ClanSeasonRewards reward_;
};

}  // namespace veloria
