#include "base/Log.h"
#include "server/api/Features.h"

namespace veloria::server {

namespace {

// Coins, tickets and statistics are the device's own business, which arrives with the player's record. Here they only
// leave a line in the log.
Reply Note(const Call& call) {
  Json fields = call.fields;
  fields.Remove("purchase_token");
  log::Info(call.player + " " + call.http.path + " " + fields.Write());
  return {"ok"};
}

}  // namespace

void AddNotes(Api& api, Core&) {
  api.Add({{"buy/", Method::Post, Access::Player, Note},
           {"action_add_resource/", Method::Put, Access::Player, Note},
           {"userStatistics/", Method::Put, Access::Player, Note}});
}

}  // namespace veloria::server
