#pragma once

#include "games/rules/CardBits.h"
#include "games/rules/TrickView.h"

namespace veloria::rules {

// The cards that a player of a trick game can't see. They can be dealt again and again as they may lie: each of the
// others gets as many as they hold, and none of a suit that they have run out of.
class HiddenCards {
 public:
  explicit HiddenCards(const TrickView& view);

  // The hands of the others, by seat.
  std::array<CardBits, 4> Deal(Random& random) const;

 private:
  // Cards that nobody holds lie aside, in a place of their own after the four seats.
  static constexpr int aside = 4, owners = 5;
  struct HiddenSuit {
    CardBits cards = 0;
    std::array<bool, owners> isVoid{};  // who has run out of the suit
  };

  bool TryToDeal(std::array<CardBits, owners>& hands, bool heedsVoids, Random& random) const;

  std::array<int, owners> sizes_{};
  std::array<HiddenSuit, suitCount> suits_;
};

}  // namespace veloria::rules
