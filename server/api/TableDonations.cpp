#include <algorithm>
#include <set>

#include "server/api/Features.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server {

namespace {

// Shares the tickets that a spectator gives among all players at a table, or gives them to the creator of a talk room.
// Each share arrives in the receiver's inbox; computer players, and players who have blocked the giver, get nothing.
Reply Donate(const Call& call) {
  const Json amounts = call.core.configuration.Setting("table_donations");
  const int amount = amounts[call.fields["index"].As<std::size_t>()].As<int>();
  std::set<std::string> receivers;
  for (const char* seat : {"p1", "p2", "p3", "p4", "p5", "p6"}) receivers.insert(call.Field(seat));
  receivers.erase("");
  receivers.erase(call.player);
  const auto isReached = [&](const std::string& receiver) {
    return players::Exists(call.core, receiver) && !players::HasBlocked(call.core, receiver, call.player);
  };
  if (std::ranges::none_of(receivers, isReached)) throw Refusal(400, "invalid_input");

  call.Require(limits::letters);
  const int seats = static_cast<int>(receivers.size());
  const int share = (amount + seats - 1) / seats;
  const std::string name = players::ShownName(call.core, call.player);
  for (const std::string& receiver : receivers) {
    if (!isReached(receiver)) continue;
    const std::string code = players::CreateGift(
        call.core, {.version = "table_donation", .reward = Json::Record{{"ticket", share}}, .receiver = receiver});
    push::Deliver(call.core, receiver,
                  {.type = "gift",
                   .title = {.fa = "حمایت از شما", .en = "Support for you"},
                   .text = {.fa = name + " از شما حمایت کرد.", .en = name + " has supported you."},
                   .link = call.player,
                   .gift = code,
                   .sender = call.player,
                   .notice = "donate"});
  }
  leaderboards::Add(call.core, "donate", call.player, amount);
  return {"ok"};
}

}  // namespace

void AddTableDonations(Api& api, Core&) { api.Add({{"donate/", Method::Post, Access::Player, Donate}}); }

}  // namespace veloria::server
