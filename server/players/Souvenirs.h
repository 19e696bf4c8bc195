#pragma once

#include <map>
#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

// A souvenir: a numbered copy that a player owns, with the player who gave it.
struct Souvenir {
  int item = 0;  // the kind of souvenir, by its id in the game's catalogue
  std::string giver;
  bool isAnonymous = false;
};

void PrepareSouvenirs(Core& core);

// The catalogue of souvenirs, with the number of copies that can still be bought.
Json SouvenirCatalogue(Core& core);
// The price and the number of copies of a souvenir that is for sale.
struct SouvenirOffer {
  int price = 0;
  int priceType = 0;
  int left = 0;
};
// Returns the price of a souvenir and how many copies can still be bought. Refuses the request if the souvenir is
// unknown or not for sale.
SouvenirOffer OfferOf(Core& core, int item);

// Whether the catalogue has a souvenir with this id.
bool IsSouvenir(const Core& core, int item);
void GiveSouvenir(Core& core, const std::string& owner, const Souvenir& souvenir);
// How many copies of a souvenir a player has.
int CountSouvenirs(Core& core, const std::string& owner, int item);

// Returns one page of an owner's souvenirs, as far as `viewer` may see them, the newest first, and how many there are
// in all.
Json Souvenirs(Core& core, const std::string& owner, const std::string& viewer, int page);
// Lists an owner's souvenirs, as far as `viewer` may see them. `without` tells for each kind how many of the oldest
// copies to leave out.
Json SouvenirsBut(Core& core, const std::string& owner, const std::string& viewer, std::map<int, int> without);

}  // namespace veloria::server::players
