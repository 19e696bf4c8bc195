#include "games/table/cards/PreparedDeals.h"

#include <algorithm>

#include "engine/platform/Application.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineStart.h"
#include "player/economy/Economy.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

constexpr const char* dealsFile = "settings/OfflineShuffleCards.json";
// The preference that stores which deals the player got last, as their places in the list of all.
constexpr const char* lastDealsKey = "last_deals";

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
  return Economy::Level() <= GameSettings::OfflineMaxLevelAi() || LuckyCards::instance->isLuckyMan;
}

rules::DeckOrder PickPreparedDeal(Random& random) {
  constexpr std::size_t keptDeals = 8;
  constexpr int mostDraws = 20;  // a table may allow so few deals that all of them were played lately
  const std::vector<int>& chances = OfflineStart::instance->currentGameModeInfo->includeChances;
  Json::List last;
  Preferences::ForEach(lastDealsKey, [&](const Json& deal) { last.push_back(deal); });
  const auto draw = [&] { return &rules::PickDeal(PreparedDeals(), chances, random) - PreparedDeals().data(); };
  std::ptrdiff_t place = draw();
  for (int draws = 1; draws < mostDraws && std::ranges::find(last, Json(place)) != last.end(); ++draws) place = draw();
  last.push_back(place);
  if (last.size() > keptDeals) last.erase(last.begin());
  Preferences::SetString(lastDealsKey, Json(last).Write());
  return rules::ExchangeSuits(PreparedDeals()[static_cast<std::size_t>(place)].cardsIndex, random);
}

}  // namespace veloria
