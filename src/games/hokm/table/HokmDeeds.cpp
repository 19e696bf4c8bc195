#include "games/hokm/table/HokmDeeds.h"

#include "games/progression/AchievementManager.h"
#include "games/progression/Deeds.h"
#include "games/table/cards/CardDeeds.h"

namespace veloria {

void CountHokm(const rules::hokm::Table& table, const rules::hokm::Events& events) {
  for (const rules::hokm::Event& event : events) {
    if (const auto* played = std::get_if<rules::CardPlayed>(&event)) CountCard(table, *played);
    const auto* hand = std::get_if<rules::hokm::HandEnded>(&event);
    // The points for winning a hand: one, two if the losers took no trick, and three if one of those losers was the
    // hakem.
    if (!hand || hand->team != 0 || hand->points < 2) continue;
    Deeds::Count("kot");
    if (hand->points < 3) continue;
    Deeds::Count("h_kot");
    AchievementManager::CheckAchievement("H_Kot");
  }
}

}  // namespace veloria
