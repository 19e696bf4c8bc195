#include "games/cardtable/PreparedDeals.h"

#include "economy/Economy.h"
#include "engine/platform/Assets.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineStart.h"
#include "settings/GameSettings.h"

namespace veloria {

namespace {

std::vector<rules::PreparedDeal>& Deals() {
  static std::vector<rules::PreparedDeal> deals = [] {
    std::vector<rules::PreparedDeal> read;
    for (const Json& entry : ReadAsset("settings/OfflineShuffleCards.json").Entries()) {
      rules::PreparedDeal& deal = read.emplace_back();
      deal.chance = entry["chance"].As<int>();
      for (const Json& card : entry["cardsIndex"].Entries()) deal.cardsIndex.push_back(card.As<int>());
    }
    return read;
  }();
  return deals;
}

}  // namespace

const std::vector<rules::PreparedDeal>& PreparedDeals() { return Deals(); }
void SetPreparedDeals(std::vector<rules::PreparedDeal> deals) { Deals() = std::move(deals); }

bool HasPreparedDeal() {
  return Economy::Level() <= GameSettings::OfflineMaxLevelAi() || LuckyCards::instance->isLuckyMan;
}

const rules::DeckOrder& PickPreparedDeal(Random& random) {
  return rules::PickDeal(PreparedDeals(), OfflineStart::instance->currentGameModeInfo->includeChances, random)
      .cardsIndex;
}

}  // namespace veloria
