#pragma once

#include <string>

#include "base/Words.h"
#include "server/Core.h"

namespace veloria::server::push {

// A letter that stays in a player's inbox. What `link`, `gift` and `icon` mean depends on the type; {lan} in a link
// becomes the reader's language.
struct Letter {
  // "gift", "link", "auction_gift", "member_accept", "birthday_gift" and so on; other types are plain letters.
  std::string type;
  Words title;
  Words text;
  std::string link = {};
  std::string gift = {};
  std::string icon = {};
  std::string sender = {};  // the player who sends it, whom the receiver doesn't see; empty for the services
  // The type of the notice that tells the game of it, unless this type of letter has a notice of its own; empty for
  // none.
  std::string notice = "alarm";
};

void PrepareInbox(Core& core);

// Puts a letter into a player's inbox and notifies them. Without a player the letter is for everybody, and there is no
// notice.
void Deliver(Core& core, const std::string& player, const Letter& letter);

// A player's letters in the form that the game reads, the newest first and in the language that it is set to now. If
// there are very many, these are the newest ones and those whose gifts the player hasn't taken.
Json Inbox(Core& core, const std::string& player);

void MarkSeen(Core& core, const std::string& player, std::int64_t letter);

// Takes the avatar that a letter offers out of the player's inbox, so that it can be given away, and returns the code
// of its gift. Refuses when there is no such offer.
std::string SpendOffer(Core& core, const std::string& player, std::int64_t letter);

}  // namespace veloria::server::push
