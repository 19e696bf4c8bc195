#include "server/api/Features.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

constexpr int everyPin = 0;
constexpr int pollPin = 4;
constexpr int lastPin = 13;

Json GetPins(const Call& call) {
  Json pins = Json::List();
  for (const Json& row : call.core.database.Query("SELECT type, payload, message FROM pins ORDER BY pinned_at, type")) {
    Json pin = row;
    pin.Set("state", 1);
    pins.Add(std::move(pin));
  }
  if (pins.Size() == 0) throw Refusal(404, "Not Found");
  return pins;
}

void Unpin(const Call& call, std::int64_t type) {
  call.core.database.Query("DELETE FROM pins WHERE ?1 = ?2 OR type = ?1", {type, everyPin});
}

// Answers requests about the messages that are pinned above the public chat, one for each type of message. Everybody
// can read them, but only moderators can change them.
Reply ActOnPins(const Call& call) {
  const std::string action = call.Field("action");
  if (action == "get") return {GetPins(call).Write()};
  players::RequireModerator(call.core, call.player);
  const std::int64_t type = call.Number("type");
  if (action == "unpin") {
    Unpin(call, type);
  } else if (action == "pin" || action == "vote") {
    if (type < 1 || type > lastPin) throw Refusal(400, "invalid_input");
    Unpin(call, type);
    call.core.database.Query("INSERT INTO pins (type, payload, message, pinned_at) VALUES (?, ?, ?, ?)",
                             {type, call.Field("payload"), call.Field("message"), call.core.Now()});
  } else {
    throw Refusal(400, "invalid_input");
  }
  return {"ok"};
}

Reply Vote(const Call& call) {
  const std::string vote = call.Field("vote");
  if (vote != "yes" && vote != "no") throw Refusal(400, "invalid_input");
  const bool isNew = !call.core.database
                          .Query("INSERT OR IGNORE INTO votes (pin, player, vote) VALUES (?, ?, ?) RETURNING pin",
                                 {pollPin, call.player, vote})
                          .empty();
  return {isNew ? "vote_ok" : "voted_before"};
}

Reply VoteResult(const Call& call) {
  const Json result = call.core.database.First(
      "SELECT coalesce(max(CASE WHEN player = ? THEN vote END), 'None') AS client_vote,"
      " count(CASE WHEN vote = 'yes' THEN 1 END) AS yes, count(CASE WHEN vote = 'no' THEN 1 END) AS no FROM votes",
      {call.player});
  return {result.Write()};
}

// Counts a player's vote in the poll of a pinned message.
Reply ActOnPoll(const Call& call) {
  const std::string action = call.Field("action");
  if (call.core.database.First("SELECT 1 FROM pins WHERE type = ?", {pollPin}).IsNull()) {
    throw Refusal(404, "Not Found");
  }
  if (action == "vote") return Vote(call);
  if (action == "vote_result") return VoteResult(call);
  throw Refusal(400, "invalid_input");
}

}  // namespace

void AddPins(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS pins (type INTEGER PRIMARY KEY, payload TEXT NOT NULL, message TEXT NOT NULL,"
      " pinned_at INTEGER NOT NULL)");
  // Each vote belongs to a pinned message and is deleted with it, so that a new poll begins without the votes of the
  // last one.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS votes (pin INTEGER NOT NULL REFERENCES pins (type) ON DELETE CASCADE,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, vote TEXT NOT NULL, PRIMARY KEY (pin, "
      "player))");
  core.database.Query("CREATE INDEX IF NOT EXISTS votes_of_player ON votes (player)");
  api.Add(
      {{"pin/", Method::Put, Access::Player, ActOnPins}, {"pin_sub_action/", Method::Put, Access::Player, ActOnPoll}});
}

}  // namespace veloria::server
