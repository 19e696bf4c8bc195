#pragma once

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "player/clans/Clans.h"

namespace veloria {

// What the clan's members are collecting tickets for, such as the clan's next level, and how many tickets they have
// given.
struct ClanGoal {
  DonateGoal kind = DonateGoal::Level;
  int donate = 0;
  int maxDonate = 0;

  static ClanGoal Of(const Stone& stone);
  // The current goal of the player's own clan.
  static ClanGoal Chosen();

  // Whether the goal is a new level, but the clan already has the highest one.
  bool IsHighestLevel() const { return kind == DonateGoal::Level && maxDonate == 0; }
  bool IsFull() const { return donate >= maxDonate; }
  int Left() const { return std::max(0, maxDonate - donate); }
  float Part() const;
  // How many tickets the clan's members have given, and how many the goal needs, such as "300 / 600".
  std::string Progress() const;
  Picture Icon() const;
  const Words& Name() const;
};

}  // namespace veloria
