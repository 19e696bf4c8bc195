#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::auctions {

// Prepares the weekly auctions. Each week an avatar that exists only once goes to the player who bids the most tickets
// for it, until all such avatars have owners.
void Prepare(Core& core);

// Writes the id of the avatar that is auctioned this week into the setting "avatar_auction_id", which is empty when
// there is none. If an auction has ended, its winner is told now, too.
void SettleDue(Core& core);

// The present auction in the form that the game reads; null when there is none. Auctions that are over are settled
// first: the winner finds the avatar in their inbox, and pays for it what they have bid.
Json Describe(Core& core);

// Places a player's bid in the present auction. Returns false when somebody else bids more, when the auction is over,
// or when it sells another avatar than `avatar`, for which the bid was meant. The player who was outbid is told. A bid
// shortly before the end extends the auction by `seconds`, within a limit.
bool Bid(Core& core, const std::string& player, int bid, int seconds, const std::string& avatar = {});

// Deletes the bids of a player whose account ends. If another player now has the highest bid, they are told.
void Withdraw(Core& core, const std::string& player);

}  // namespace veloria::server::auctions
