#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Event.h"
#include "player/clans/Clans.h"

namespace veloria {

enum class SeasonStatus { active, reward, nextSeason };

// The season in which clans compete, as the services describe it.
class ClanSeason {
 public:
  struct Slide {
    std::string imageUrl;
    std::string link;
  };

  // The season's start in seconds since 1970; 0 until the services have answered.
  static inline std::int64_t startDate = 0;
  static inline std::int64_t endDate = 0;
  static inline std::vector<ClanSeasonRewards> rewards;
  static inline std::vector<Slide> slides;
  // Raised when the season of clan wars has changed, or is known for the first time.
  static inline Event<> changed;

  static void Load(std::function<void()> onError = {});
  static bool IsKnown() { return startDate >= 1 && endDate >= 1; }
  static SeasonStatus Status();
  // The seconds until the season ends or, between two seasons, until the next one begins. 0 when that time is over.
  static std::int64_t RemainedSeconds();

  // The prize that the player's own clan has won; null when the clan's rank is too low, or the prize was already
  // shared.
  static const ClanSeasonRewards* OwnReward();
};

// Tells how the prize that a clan has won in a season is divided: how many coins and tickets each member gets, and how
// many are left.
class SeasonShares {
 public:
  struct Share {
    std::string clientId;
    int coin = 0;
    int ticket = 0;
  };

  // Divides the prize equally among all members. The parts are rounded up, so the rest may be below 0.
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
