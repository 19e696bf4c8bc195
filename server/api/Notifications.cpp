#include "server/api/Features.h"
#include "server/players/Players.h"
#include "server/push/Push.h"

namespace veloria::server {

namespace {

// Relays a notification to another player's device. The game names the receiver by id, or by the address that stands
// in a profile as "vnn_token".
Reply Notify(const Call& call) {
  const std::string id = call.Field("friend_id");
  const std::string receiver = id.empty() || id == "none" ? call.Field("vnn_token") : id;
  players::RequirePlayer(call.core, receiver);
  const std::string payload = call.Field("notif_data");
  Json properties = payload.empty() ? Json(Json::Record()) : Json::Parse(payload);
  properties.Remove("msg_type");
  if (const std::string gift = call.Field("gift"); !gift.empty()) properties.Set("gift", gift);
  properties.Set("type", call.Field("type"));
  properties.Set("sender_id", call.player);
  push::Send(call.core, receiver, call.Field("title"), call.Field("msg"), std::move(properties));
  return {"ok"};
}

}  // namespace

void AddNotifications(Api& api, Core& core) {
  push::Prepare(core);
  api.Add({{"notif/", Method::Post, Access::Player, Notify}});
}

}  // namespace veloria::server
