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

// Bids for a player. False when somebody bids more, or it is too late: over a bad link a bid may arrive when another
// avatar is auctioned than the one that it names. The player who was outbid is told. A late bid may move the end by
// this many seconds.
bool Bid(Core& core, const std::string& player, int bid, int seconds, const std::string& avatar = {});

// Takes back the bids of a player whose account ends. The player who leads again is told.
void Withdraw(Core& core, const std::string& player);

}  // namespace veloria::server::auctions
