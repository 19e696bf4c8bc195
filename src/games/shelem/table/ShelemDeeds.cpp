#include "games/shelem/table/ShelemDeeds.h"

#include "games/progression/Deeds.h"
#include "games/table/cards/CardDeeds.h"

namespace veloria {

using namespace rules::shelem;

namespace {

constexpr int allPoints = 165;

void CountHand(const HandEnded& hand) {
  if (hand.taken[0] >= allPoints) Deeds::Count("Shelem");
  if (hand.team == 0 && hand.taken[0] > hand.bid) Deeds::Count("shelem_more_obligate_score");
}

}  // namespace

void CountShelem(const Table& table, const Events& events) {
  // Whether a card was played in this move. Then the points come from a trick; otherwise they come from the cards that
  // the winner of the bidding has discarded.
  bool isTrick = false;
  for (const auto& event : events) {
    if (const auto* played = std::get_if<rules::CardPlayed>(&event)) {
      isTrick = true;
      CountCard(table, *played);
    } else if (const auto* removed = std::get_if<rules::CardRemoved>(&event); removed && removed->seat == 0) {
      Deeds::Count("play_" + std::to_string(removed->card.value));
    } else if (const auto* taken = std::get_if<PointsTaken>(&event); taken && isTrick && taken->team == 0) {
      if (taken->points >= 15) {
        Deeds::Count(taken->points >= 20 ? "shelem_more_set_score_20" : "shelem_more_set_score_15");
      }
    } else if (const auto* hand = std::get_if<HandEnded>(&event)) {
      CountHand(*hand);
    }
  }
}

}  // namespace veloria
