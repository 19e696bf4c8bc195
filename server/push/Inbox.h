#pragma once

#include <string>

#include "base/Words.h"
#include "server/Core.h"

namespace veloria::server::push {

// A message that stays in a player's inbox. What `link`, `gift` and `icon` mean depends on the type; {lan}
// in a link becomes the reader's language.
struct Letter {
  std::string type;  // "gift", "link", "auction_gift", "member_accept", "birthday_gift" ...; others are plain messages
  Words title;
  Words text;
  std::string link = {};
  std::string gift = {};
  std::string icon = {};
  std::string sender = {};       // the player who sends it, of whom the receiver isn't told; empty for the services
  std::string notice = "alarm";  // how the game is told of it, unless the type has a way of its own; empty: not at all
};

void PrepareInbox(Core& core);

// Puts a message into a player's inbox and notifies him. Without a player it is there for all, whom nobody disturbs.
void Deliver(Core& core, const std::string& player, const Letter& letter);

// The messages for a player as the game reads them, the newest first and in the language that it speaks now. Of very
// many it tells the newest ones and those whose gifts he hasn't taken.
Json Inbox(Core& core, const std::string& player);

void MarkSeen(Core& core, const std::string& player, std::int64_t letter);

// Takes the avatar that a message offers out of the player's inbox, to be given away; the code of its gift. Refuses
// when there is no such offer.
std::string SpendOffer(Core& core, const std::string& player, std::int64_t letter);

}  // namespace veloria::server::push
