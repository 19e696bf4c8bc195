#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::auctions {

// Each week the avatar of the setting "avatar_auction_id" goes to who bids most tickets for it.
void Prepare(Core& core);

// The present auction as the game reads it; null when there is none. Those that are over are settled first: the winner
// finds his avatar in the inbox, to be paid with what he has bid.
Json Describe(Core& core);

// Bids for a player. False when somebody bids more, or it is too late. Who was outbid hears of it. A late bid may move
// the end by so many seconds.
bool Bid(Core& core, const std::string& player, const std::string& name, int bid, int seconds);

}  // namespace veloria::server::auctions
