#include "games/table/cards/PreparedDeals.h"

#include <map>
#include <set>

#include "games/maps/MapCatalogue.h"
#include "games/table/OfflineStart.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

// The player's first hand as they remember it: which ranks they had of the same suit, whatever suit that was.
std::multiset<std::multiset<int>> Remembered(const rules::DeckOrder& deal) {
  std::map<int, std::multiset<int>> suits;
  for (const int card : rules::HandOf(deal, 0)) suits[card / 13].insert(card % 13);
  std::multiset<std::multiset<int>> hand;
  for (const auto& [suit, ranks] : suits) hand.insert(ranks);
  return hand;
}

TEST_F(MainScene, NoPreparedHandComesTwiceInAnEvening) {
  OfflineStart::instance->currentGameModeInfo = MapCatalogue::offlineGameModeInfo.at(0);
  constexpr int evenings = 6, hands = 8;
  for (int evening = 0; evening < evenings; ++evening) {
    std::set<std::multiset<std::multiset<int>>> seen;
    for (int i = 0; i < hands; ++i) seen.insert(Remembered(PickPreparedDeal(world.random)));
    EXPECT_EQ(seen.size(), hands);
    world.LoadScene("Scenes/MainGame");
    OfflineStart::instance->currentGameModeInfo = MapCatalogue::offlineGameModeInfo.at(0);
  }
}

}  // namespace
}  // namespace veloria
