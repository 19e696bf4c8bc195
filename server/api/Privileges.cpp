/*
 * Lets players read and change their VIP tier, badge and visitor days, and join or leave audience
 * groups. Each handler goes by the field "action": "get", where offered, answers with JSON, a
 * change answers "ok", and other actions are refused with 400. The privileges themselves are kept
 * by the `players` functions, while groups are written to the table `audiences` right here, so
 * AddPrivileges has to run before requests come in.
 */
#include "server/players/Privileges.h"

#include "server/api/Features.h"

namespace veloria::server {

namespace {

Reply ActOnVip(const Call& call) {
  const std::string action = call.Field("action");
  if (action == "get") {
    const players::Expiring<players::VipTier> held = players::VipOf(call.core, call.player);
    return {Json(Json::Record{{"days", held.days}, {"type", static_cast<int>(held.kind)}}).Write()};
  }
  const std::int64_t tier = call.Number("type");
  // "new" and "set" lead to the same grant. The tier must be checked before the cast below, so
  // that only 1 or 2 ever becomes a VipTier.
  if ((action != "new" && action != "set") || (tier != 1 && tier != 2)) throw Refusal(400, "invalid_input");
  players::GrantVip(call.core, call.player, static_cast<players::VipTier>(tier), call.fields["duration"].As<int>());
  return {"ok"};
}

Reply ActOnBadge(const Call& call) {
  const std::string action = call.Field("action");
  if (action == "get") {
    const players::Expiring<players::Badge> held = players::BadgeOf(call.core, call.player);
    // The days are called "duration" here, but "days" in the answer of ActOnVip.
    return {Json(Json::Record{{"duration", held.days}, {"type", static_cast<int>(held.kind)}}).Write()};
  }
  if (action != "set") throw Refusal(400, "invalid_input");
  players::GrantBadge(call.core, call.player, call.fields["duration"].As<int>());
  return {"ok"};
}

Reply ActOnVisitors(const Call& call) {
  const std::string action = call.Field("action");
  if (action == "get") {
    return {Json(Json::Record{{"duration", players::VisitorDaysOf(call.core, call.player)}}).Write()};
  }
  if (action != "set") throw Refusal(400, "invalid_input");
  players::GrantVisitorDays(call.core, call.player, call.fields["duration"].As<int>());
  return {"ok"};
}

// Changes the groups that a player belongs to; offers and messages can be meant for certain groups only.
Reply ChangeAudience(const Call& call) {
  constexpr std::size_t longestName = 40;
  const std::string action = call.Field("action");
  const std::string group = call.Field("target_audience");
  // The limit counts bytes, not letters: in UTF-8 a Persian letter takes two, so 20 of them fit.
  if (group.empty() || group.size() > longestName) throw Refusal(400, "invalid_input");
  if (action == "add") {
    // Joining a group twice changes nothing and still answers "ok", as does leaving a group that
    // the player isn't in.
    call.core.database.Query("INSERT OR IGNORE INTO audiences (player, name) VALUES (?, ?)", {call.player, group});
  } else if (action == "delete") {
    call.core.database.Query("DELETE FROM audiences WHERE player = ? AND name = ?", {call.player, group});
  } else {
    throw Refusal(400, "invalid_input");
  }
  return {"ok"};
}

}  // namespace

void AddPrivileges(Api& api, Core& core) {
  players::PreparePrivileges(core);
  // The primary key over both columns is what lets INSERT OR IGNORE in ChangeAudience notice a
  // duplicate.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS audiences (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " name TEXT NOT NULL, PRIMARY KEY (player, name))");
  api.Add({{"vip_action/", Method::Put, Access::Player, ActOnVip},
           {"verification_action/", Method::Put, Access::Player, ActOnBadge},
           {"profile_visit_action/", Method::Put, Access::Player, ActOnVisitors},
           {"userGroupAudience/", Method::Put, Access::Player, ChangeAudience}});
}

}  // namespace veloria::server
