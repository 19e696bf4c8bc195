#include "server/api/Features.h"
#include "server/players/Friends.h"
#include "server/players/Invitations.h"
#include "server/realtime/RealTime.h"
#include "server/rooms/Rooms.h"

namespace veloria::server {

namespace {

// Makes the address by which friends come to the player's table, also those who have no account yet.
Rest MakeLink(const Call& call) {
  const std::string code = RealTime::Of(call.core).LinkTo(call.player, call.Shown("notif_data"));
  if (code.empty()) throw Refusal(404, "not_found");
  return [&call, code]() -> Reply {
    // Whoever is new has been invited to the game by the same link.
    const std::string way = "/play/#table=" + code + "&referral_id=" + players::LinkNameOf(call.core, call.player);
    const std::string link = call.core.configuration.Setting("invitation_address").As<std::string>() + way;
    const Json set = call.core.configuration.Setting("invitation_address_elsewhere");
    const std::string elsewhere = set.IsText() ? set.As<std::string>() : "";
    if (elsewhere.empty() || call.http.isFromElsewhere) return {link};
    // The host's router leads nobody back in from its own network, so friends there need another address.
    return {elsewhere + way + "\n\n" + "در وای‌فای میزبان · In the host's Wi-Fi:\n" + link};
  };
}

// Answers a player who has opened such an address with what an invitation to the table would hold.
Rest FollowLink(const Call& call) {
  if (!call.CountAction(limits::links)) throw Refusal(429, "too_many_links");
  const std::string code = call.Field("code");
  const auto found = RealTime::Of(call.core).FindLink(code);
  if (!found) throw Refusal(503, "busy");
  const std::optional<RoomLink>& link = *found;
  if (!link) throw Refusal(404, "not_found");
  call.core.database.Reading([&] {
    // Whoever has blocked the other isn't told from a table that is gone.
    if (players::HasBlocked(call.core, call.player, link->host) ||
        players::HasBlocked(call.core, link->host, call.player)) {
      throw Refusal(404, "not_found");
    }
  });
  // The host has left their last table, and may choose another one.
  if (link->room.empty()) throw Refusal(409, "no_table_yet");
  const bool isFull = RealTime::Of(call.core).FollowLink(code, call.player);
  Json invitation = Json::Parse(link->invitation);
  invitation.Set("room_id", link->room);
  invitation.Set("sender_id", link->host);
  const Json answer =
      Json::Record{{"invitation", std::move(invitation)}, {"has_begun", link->hasBegun}, {"is_full", isFull}};
  return [answer]() -> Reply { return {answer.Write()}; };
}

}  // namespace

void AddTableLinks(Api& api, Core&) {
  api.Add({{"table_link/", Method::Post, Access::Player, MakeLink, {"notif_data"}},
           {"table_link/", Method::Put, Access::Player, FollowLink}});
}

}  // namespace veloria::server
