#include "server/auctions/Auctions.h"

#include "server/api/Features.h"

namespace veloria::server {

namespace {

// Describes the present auction or, if the request's action is "set", places the player's bid in it. The answer to a
// bid is its amount, or "low bid" if it wasn't accepted.
Reply Auction(const Call& call) {
  if (call.Field("action") != "set") {
    const Json auction = auctions::Describe(call.core);
    return {auction.IsNull() ? "No Active Auction" : auction.Write()};
  }
  const int bid = call.fields["bid"].As<int>();
  const bool isHighest =
      auctions::Bid(call.core, call.player, bid, call.fields["seconds"].As<int>(), call.Field("auction_id"));
  return {isHighest ? std::to_string(bid) : "low bid"};
}

}  // namespace

void AddAuctions(Api& api, Core& core) {
  auctions::Prepare(core);
  api.Add({{"auction/", Method::Put, Access::Player, Auction}});
}

}  // namespace veloria::server
