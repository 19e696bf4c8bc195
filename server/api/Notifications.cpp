#include "server/api/Features.h"
#include "server/players/Friends.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"
#include "server/push/Push.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

namespace {

// What a notification tells the game to do. The game reads texts only; one other value would cost it the whole notice.
Json OrdersOf(const Call& call) {
  const std::string payload = call.Shown("notif_data");
  const Json sent = payload.empty() ? Json(Json::Record()) : Json::Parse(payload);
  Json properties = Json::Record();
  for (const auto& [key, value] : sent.Members()) {
    if (!value.IsNull() && !value.IsList() && !value.IsRecord()) properties.Set(key, value.As<std::string>());
  }
  properties.Remove("msg_type");
  if (const std::string gift = call.Shown("gift"); !gift.empty()) properties.Set("gift", gift);
  properties.Set("type", call.Shown("type"));
  properties.Set("sender_id", call.player);
  return properties;
}

// A gift card also lies in its receiver's inbox, since at a table he doesn't see the notice. It is his alone from now
// on. Its giver learns when he can't have it, and keeps the code.
void BringCard(const Call& call, const std::string& receiver) {
  const std::string code = call.Field("gift");
  if (players::HasBlocked(call.core, receiver, call.player)) throw Refusal(403, "blocked");
  if (!players::IsUnusedCard(call.core, code)) return;
  call.Require(limits::letters);
  players::HandOver(call.core, code, receiver);
  push::Deliver(call.core, receiver,
                {.type = "gift",
                 .title = Words::Same(call.Shown("title")),
                 .text = Words::Same(call.Shown("msg")),
                 .gift = code,
                 .sender = call.player,
                 .notice = ""});
}

// Relays a notification to another player's device. The game names the receiver by id, or by the address that stands
// in a profile as "vnn_token". A player who has blocked the sender isn't disturbed.
Reply Notify(const Call& call) {
  const std::string id = call.Field("friend_id");
  const std::string receiver = id.empty() || id == "none" ? call.Field("vnn_token") : id;
  players::RequirePlayer(call.core, receiver);
  Json properties = OrdersOf(call);
  if (call.Field("type") == "gift" && !call.Field("gift").empty()) BringCard(call, receiver);
  const bool isHeard = players::AreFriends(call.core, receiver, call.player) ||
                       call.core.allowances.Take(limits::notices, call.player + " " + receiver, call.core.Now());
  if (isHeard && !players::HasBlocked(call.core, receiver, call.player)) {
    // A notice that names a room invites there. The answer to it names none.
    const bool isInvitation = !properties.GetOr("room_id", std::string()).empty();
    const std::string& host = isInvitation ? call.player : receiver;
    if (!isInvitation || call.May(limits::awaited)) {
      call.core.realTime->Await(host, isInvitation ? receiver : call.player, isInvitation);
    }
    push::Send(call.core, receiver, Words::Same(call.Shown("title")), Words::Same(call.Shown("msg")),
               std::move(properties));
  }
  return {"ok"};
}

}  // namespace

void AddNotifications(Api& api, Core& core) {
  push::Prepare(core);
  api.Add({{"notif/", Method::Post, Access::Player, Notify}});
}

}  // namespace veloria::server
