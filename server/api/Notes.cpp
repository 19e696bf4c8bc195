#include "server/api/Notes.h"

#include "base/SeldomLog.h"
#include "server/api/Features.h"

namespace veloria::server {

namespace {

// Writes into the log what a game reports about coins, tickets and statistics. Nothing else is needed, since the device
// keeps these numbers itself and uploads them with the player's record.
Reply Note(const Call& call) {
  Json fields = call.fields;
  fields.Remove("purchase_token");
  WriteNote(call, fields);
  return {"ok"};
}

}  // namespace

void WriteNote(const Call& call, const Json& fields) {
  if (!call.CountAction(limits::notes)) return;
  log::WriteSeldom(log::Level::Info, call.player + " " + std::string(call.http.path) + " " + fields.Write());
}

void AddNotes(Api& api, Core&) {
  api.Add({{"buy/", Method::Post, Access::Player, Note},
           {"action_add_resource/", Method::Put, Access::Player, Note},
           {"userStatistics/", Method::Put, Access::Player, Note}});
}

}  // namespace veloria::server
