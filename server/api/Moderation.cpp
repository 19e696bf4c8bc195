#include "base/Log.h"
#include "server/api/Features.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// Keeps a report for the moderators; a profile shows how many it got.
Reply Report(const Call& call) {
  const std::string reported = call.Field("client_reported");
  players::RequirePlayer(call.core, reported);
  call.core.database.Query("INSERT INTO reports (reporter, reported, sent_at, fields) VALUES (?, ?, ?, ?)",
                           {call.player, reported, call.core.Now(), call.fields.Write()});
  return {"ok"};
}

Reply BanAccount(const Call& call) {
  players::RequireModerator(call.core, call.player);
  const std::string banned = call.Field("client_id");
  const std::string reason = call.Field("reason");
  players::RequirePlayer(call.core, banned);
  const std::int64_t days = call.Number("duration");
  players::SetBan(call.core, banned, {"ban", reason, reason, call.core.Now() + days * 24 * 3600});
  log::Info(call.player + " banned " + banned + " for " + std::to_string(days) + " days");
  return {"ok"};
}

}  // namespace

void AddModeration(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS reports ("
      " reporter TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " reported TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " sent_at INTEGER NOT NULL, fields TEXT NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS reports_of_player ON reports (reported)");
  api.Add({{"report/", Method::Post, Access::Player, Report},
           {"report_new/", Method::Post, Access::Player, Report},
           {"ban_account/", Method::Put, Access::Player, BanAccount}});
}

}  // namespace veloria::server
