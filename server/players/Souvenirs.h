#pragma once

#include <map>
#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Souvenirs are numbered copies that players own; each remembers who gave it.
struct Souvenir {
  int item = 0;  // of the game's catalogue
  std::string giver;
  bool isAnonymous = false;
};

void PrepareSouvenirs(Core& core);

// The game's catalogue, with the copies that are still to be had.
Json SouvenirCatalogue(Core& core);
// How one is sold.
struct SouvenirOffer {
  int price = 0;
  int priceType = 0;
  int left = 0;
};
// Refuses what is unknown, and what isn't for sale.
SouvenirOffer OfferOf(Core& core, int item);

// Whether the catalogue has it.
bool IsSouvenir(const Core& core, int item);
void GiveSouvenir(Core& core, const std::string& owner, const Souvenir& souvenir);
// How many copies of an item he has.
int CountSouvenirs(Core& core, const std::string& owner, int item);

// One page of what `viewer` may see, the newest first, and how many there are in all.
Json Souvenirs(Core& core, const std::string& owner, const std::string& viewer, int page);
// All that `viewer` may see but for so many copies of each item, the oldest of them.
Json SouvenirsBut(Core& core, const std::string& owner, const std::string& viewer, std::map<int, int> without);

}  // namespace veloria::server::players
