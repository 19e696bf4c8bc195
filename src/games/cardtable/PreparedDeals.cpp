/*
 * Keeps one list of prepared deals in memory and draws hands from it. The list is loaded from a
 * JSON asset on first use, and saving replaces it in memory as well as on disk, so the next pick
 * already sees the new deals. Picking reads the chances of the current game mode, which must be
 * set in OfflineStart before.
 */
#include "games/cardtable/PreparedDeals.h"

#include "economy/Economy.h"
#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Files.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineStart.h"
#include "settings/GameSettings.h"

namespace veloria {

namespace {

constexpr const char* dealsFile = "settings/OfflineShuffleCards.json";

// The lambda runs once, at the first call; later changes to the file aren't noticed.
std::vector<rules::PreparedDeal>& Deals() {
  static std::vector<rules::PreparedDeal> deals = [] {
    std::vector<rules::PreparedDeal> read;
    for (const Json& entry : ReadAsset(dealsFile).Entries()) {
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

void SavePreparedDeals(std::vector<rules::PreparedDeal> deals) {
  // References to single deals that were taken from PreparedDeals() before are invalid after this.
  Deals() = std::move(deals);
  // Each deal has a line of its own in the file, so that a comparison of two versions shows which deals have changed.
  std::string lines;
  for (const rules::PreparedDeal& deal : Deals()) {
    const Json cards = Json::List(deal.cardsIndex.begin(), deal.cardsIndex.end());
    lines +=
        (lines.empty() ? "  " : ",\n  ") + Json(Json::Record{{"chance", deal.chance}, {"cardsIndex", cards}}).Write();
  }
  WriteFile(Application::AssetsFolder() + "/" + dealsFile, "[\n" + lines + "\n]\n");
}

bool HasPreparedDeal() {
  // LuckyCards is only asked when the level is above the limit.
  return Economy::Level() <= GameSettings::OfflineMaxLevelAi() || LuckyCards::instance->isLuckyMan;
}

rules::DeckOrder PickPreparedDeal(Random& random) {
  const std::vector<int>& chances = OfflineStart::instance->currentGameModeInfo->includeChances;
  return rules::ExchangeSuits(rules::PickDeal(PreparedDeals(), chances, random).cardsIndex, random);
}

}  // namespace veloria
