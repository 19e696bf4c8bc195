#pragma once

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

void GiveSouvenir(Core& core, const std::string& owner, const Souvenir& souvenir);

// One page of what `viewer` may see, the newest first, and how many there are in all.
Json Souvenirs(Core& core, const std::string& owner, const std::string& viewer, int page);

}  // namespace veloria::server::players
