#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

void PrepareGifts(Core& core);

// The gift that a player gets for a code. The server only tells the game what the gift contains (`reward`); the game
// then adds it to the player's coins and other possessions.
struct Gift {
  std::string version;  // what the gift is for, such as "tournament" or "referral"
  Json reward;
  std::string receiver = {};  // the id of the only player who may use the gift code; empty when anybody may
  // How many players may use the gift code. 0 stands for any number of players, and -1 means that each of them may also
  // use it again and again.
  int uses = 1;
  std::int64_t expiresAt = 0;
  int level = 0;  // the level that a player must have reached to use the gift code
};

// Makes a code for a gift. If `code` is given, that code brings this gift from now on, instead of what it brought
// before.
std::string CreateGift(Core& core, const Gift& gift, const std::string& code = {});

// Makes all gift codes of one kind invalid until they are created again. `version` is that kind, such as "common" for
// the codes that everybody can use.
void EndGifts(Core& core, const std::string& version);

// Whether a code belongs to a gift card that nobody has used yet.
bool IsUnusedCard(Core& core, const std::string& code);

// The player for whom a gift is meant; empty when anybody who has the code may use it.
std::string ReceiverOf(Core& core, const std::string& code);

// Makes another player the only one who may use this gift code.
void HandOver(Core& core, const std::string& code, const std::string& receiver);

// Uses a code up for a player and returns the gift. Gives null when the player has used the code before, unless
// `request` is the very request with which they got it. Refuses codes that are wrong, no longer valid or meant for
// somebody else.
Json UseGift(Core& core, const std::string& player, const std::string& code, const std::string& request = {});

}  // namespace veloria::server::players
