#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::auctions {

// Prepares the auctions. Each week one of the avatars of which only one exists goes to the player who bids the most
// tickets for it, until all of them have owners.
void Prepare(Core& core);

// Writes the week's avatar into the setting "avatar_auction_id", which is empty when there is none. If an auction is
// over, its winner is told now, too.
void Announce(Core& core);

// The present auction in the form that the game reads; null when there is none. Auctions that are over are settled
// first: the winner finds the avatar in their inbox, and pays for it what they have bid.
Json Describe(Core& core);

// Bids in the present auction for a player. Returns false when somebody else bids more or the auction is over: over a
// bad connection a bid may arrive when another avatar is auctioned than `avatar`, the one that it was meant for. The
// player who was outbid is told. A bid shortly before the end extends the auction by `seconds`, within a limit.
bool Bid(Core& core, const std::string& player, int bid, int seconds, const std::string& avatar = {});

// Deletes the bids of a player whose account ends. If another player now has the highest bid, they are told.
void Withdraw(Core& core, const std::string& player);

}  // namespace veloria::server::auctions
