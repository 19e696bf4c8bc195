/*
 * Lets a player block and unblock others, list those they have blocked, and ask whether somebody
 * has blocked them. The three requests share one table of pairs, in which `player` is the one who
 * blocks and `blocked` the one who is blocked. The pair is the primary key, so a second block of
 * the same player adds no row. Blocking also reaches the realtime side, while unblocking just
 * deletes the row.
 */
#include "models/backend/Replies.h"
#include "server/api/Features.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

namespace {

Reply ChangeBlock(const Call& call) {
  const std::string action = call.Field("action");
  const std::string blocked = call.Field("client_id");
  players::RequirePlayer(call.core, blocked);
  if (action == "block") {
    // A repeated block keeps the old row and its `created_at`, so the player's list in GetBlocks
    // keeps its order and dates.
    call.core.database.Query("INSERT OR IGNORE INTO blocks (player, blocked, created_at) VALUES (?, ?, ?)",
                             {call.player, blocked, call.core.Now()});
    RealTime::Of(call.core).Separate(call.player, blocked);
  } else if (action == "unblock") {
    call.core.database.Query("DELETE FROM blocks WHERE player = ? AND blocked = ?", {call.player, blocked});
  } else {
    throw Refusal(400, "invalid_input");
  }
  return {"ok"};
}

Reply GetBlocks(const Call& call) {
  models::BlockedClients reply{.blockedClientData{}};
  for (const Json& row :
       call.core.database.Query("SELECT * FROM blocks WHERE player = ? ORDER BY created_at", {call.player})) {
    const std::string date = configuration::DateText(row["created_at"].As<std::int64_t>()).substr(0, 10);
    reply.blockedClientData.push_back({.blockedBy = call.player,
                                       .blockedClientId = row["blocked"].As<std::string>(),
                                       .options = "",
                                       .createdAtRaw = date});
  }
  return {ToString(reply)};
}

// Answers whether another player has blocked the player who sends the request.
Reply CheckBlock(const Call& call) {
  const std::string other = call.http.Query("client_id");
  players::RequirePlayer(call.core, other);
  // The roles are swapped compared with ChangeBlock: the caller stands in the `blocked` column
  // here, and a null row means that no such block exists.
  const Json row =
      call.core.database.First("SELECT 1 FROM blocks WHERE player = ? AND blocked = ?", {other, call.player});
  return {ToString(models::CheckBlockResponse{.isBlocked = !row.IsNull()})};
}

}  // namespace

void AddBlocks(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS blocks (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " blocked TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, created_at INTEGER NOT NULL,"
      " PRIMARY KEY (player, blocked))");
  // The primary key starts with `player`, so it can't help to find rows by `blocked` alone, as the
  // cascade must when a blocked player is deleted.
  core.database.Query("CREATE INDEX IF NOT EXISTS blocks_of_blocked ON blocks (blocked)");
  api.Add({{"action_block/", Method::Put, Access::Player, ChangeBlock},
           {"get_blocks/", Method::Get, Access::Player, GetBlocks},
           {"check_block/", Method::Get, Access::Player, CheckBlock}});
}

}  // namespace veloria::server
