#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

void PrepareGifts(Core& core);

// What a gift code brings. The game credits the reward itself; its members are those of the game's gift record.
struct Gift {
  std::string version;  // names the source in statistics
  Json reward;
  std::string receiver = {};  // empty: whoever has the code
  int uses = 1;               // how many players may use it; 0 for any number, -1 for any number of times too
  std::int64_t expiresAt = 0;
  int level = 0;  // which the player must have reached
};

// Makes a code for a gift, or keeps it under the code given, in place of what that brought before.
std::string CreateGift(Core& core, const Gift& gift, const std::string& code = {});

// Nobody can use the codes of this version any more, until they are created again.
void EndGifts(Core& core, const std::string& version);

// Whether a code is a gift card that nobody has used yet.
bool IsUnusedCard(Core& core, const std::string& code);

// The player whom a gift is for; empty when whoever has the code may use it.
std::string ReceiverOf(Core& core, const std::string& code);

// Passes a gift on to another player.
void HandOver(Core& core, const std::string& code, const std::string& receiver);

// Uses a code up for a player and returns the gift; null when he has used it before, unless `request` is the very
// question that he got it by. Refuses codes that are wrong, over or meant for somebody else.
Json UseGift(Core& core, const std::string& player, const std::string& code, const std::string& request = {});

}  // namespace veloria::server::players
