/*
 * Keeps lists of card deals as JSON files in the data folder, one file for each ShuffleCardType.
 * ReadDeals checks that each deal from a file is a whole deck; WriteDeals doesn't, so its callers
 * must pass whole decks.
 */
#include "app/devtools/SavedDeals.h"

#include "base/Json.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "games/rules/Card.h"
#include "games/table/cards/PreparedDeals.h"

namespace veloria {

namespace {

std::string FileOf(ShuffleCardType type) {
  // The names stand in the order of the enumerators: History is 2 and picks the third one. A new
  // type needs its name at the same place.
  constexpr const char* names[] = {"/ShuffleCards.json", "/OfflineShuffleCards.json", "/GameHistoryShuffleCards.json"};
  return Application::DataFolder() + names[static_cast<std::size_t>(type)];
}

}  // namespace

std::vector<ShuffledCard> ReadDeals(ShuffleCardType type) {
  const std::string text = ReadFile(FileOf(type)).value_or("");
  std::vector<ShuffledCard> deals;
  // An empty file counts as a missing one.
  if (text.empty()) {
    if (type != ShuffleCardType::Offline) return deals;
    for (const rules::PreparedDeal& deal : PreparedDeals()) deals.push_back({0, deal.cardsIndex, deal.chance});
    return deals;
  }
  for (const Json& entry : Json::Parse(text).Entries()) {
    ShuffledCard& deal = deals.emplace_back();
    deal.round = entry["Round"].As<std::uint8_t>();
    deal.chance = entry["Chance"].As<int>();
    rules::Cards cards;
    for (const Json& card : entry["CardsIndex"].Entries()) {
      deal.cardsIndex.push_back(card.As<std::uint8_t>());
      cards.push_back(rules::Card::At(deal.cardsIndex.back()));
    }
    // The deal is already in the list, so its index is the size less 1: a wrong first deal is
    // reported as deal 0.
    if (!rules::IsWholeDeck(cards)) throw Error("Deal " + std::to_string(deals.size() - 1) + " isn't a whole deck");
  }
  return deals;
}

void WriteDeals(ShuffleCardType type, const std::vector<ShuffledCard>& deals) {
  Json list = Json::List();
  for (const ShuffledCard& deal : deals) {
    list.Add(Json::Record{{"Round", deal.round},
                          {"CardsIndex", Json::List(deal.cardsIndex.begin(), deal.cardsIndex.end())},
                          {"Chance", deal.chance}});
  }
  WriteFile(FileOf(type), list.WriteIndented());
}

}  // namespace veloria
