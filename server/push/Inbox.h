#pragma once

#include <string>

#include "base/Words.h"
#include "server/core/Core.h"

namespace veloria::server::push {

// A letter that stays in a player's inbox. What its `link`, `gift` and `icon` mean depends on the type of the letter;
// "{lan}" in a link is replaced by the reader's language.
struct Letter {
  // The type of the letter: "gift", "link", "auction_gift", "member_accept", "birthday_gift" and so on; with any other
  // type it is a plain letter.
  std::string type;
  Words title;
  Words text;
  std::string link = {};
  std::string gift = {};
  std::string icon = {};
  // The player who sends the letter, whom the receiver doesn't see; empty for letters from the server.
  std::string sender = {};
  // The type of the notification that tells the player of this letter; empty for no notification. It isn't used for
  // those types of letters, such as birthday gifts, for which the game has a special notification.
  std::string notice = "alarm";
};

void PrepareInbox(Core& core);

// Puts a letter into a player's inbox and notifies them. Without a player the letter is for everybody, and nobody is
// notified.
void Deliver(Core& core, const std::string& player, const Letter& letter);

// A player's inbox letters in the form that the game reads, the newest first and in the player's language. If there are
// very many, these are the newest ones and those whose gifts the player hasn't taken.
Json Inbox(Core& core, const std::string& player);

void MarkSeen(Core& core, const std::string& player, std::int64_t letter);

// Removes an avatar that a letter offers from the player's inbox, so that the player can give it to somebody else, and
// returns its gift code. Refuses when there is no such offer.
std::string SpendOffer(Core& core, const std::string& player, std::int64_t letter);

}  // namespace veloria::server::push
