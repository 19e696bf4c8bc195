#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::auctions {

// Each week one of the avatars of which there is only one goes to the player who bids the most tickets for it, until
// they all have owners.
void Prepare(Core& core);

// Writes the week's avatar into the setting "avatar_auction_id", which is empty when there is none. The winner of an
// auction that is over hears of it then, too.
void Announce(Core& core);

// The present auction as the game reads it; null when there is none. Those that are over are settled first: the winner
// finds his avatar in the inbox, to be paid with what he has bid.
Json Describe(Core& core);

// Bids for a player. False when somebody bids more, or it is too late: a weak link may bring a bid when another avatar
// is auctioned than the one it names. The one who was outbid hears of it. A late bid may move the end by so many
// seconds.
bool Bid(Core& core, const std::string& player, int bid, int seconds, const std::string& avatar = {});

// Takes back what a player has bid whose account ends. Whoever leads again hears of it.
void Withdraw(Core& core, const std::string& player);

}  // namespace veloria::server::auctions
