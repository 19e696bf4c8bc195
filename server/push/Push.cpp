#include "server/push/Push.h"

#include <set>

#include "base/OneLine.h"
#include "base/Unicode.h"
#include "models/backend/Sentences.h"
#include "server/core/Connected.h"
#include "server/core/Envelope.h"
#include "server/core/Refusal.h"
#include "server/players/DeviceTokens.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/rooms/Rules.h"

namespace veloria::server::push {

namespace {

constexpr std::int64_t life = 24 * 3600;
constexpr int waitingLimit = 50;

Json Describe(const Json& row, const std::string& player) {
  const auto date = [&](const char* column) { return configuration::DateText(row[column].As<std::int64_t>()); };
  return Json::Record{
      {"_id", row["id"].As<std::string>()},
      {"client_id", player},
      {"notification_obj", Json::Record{{"title", row["title"]}, {"body", row["body"]}, {"icon", ""}, {"sound", ""}}},
      {"priority", "normal"},
      {"ttl", life},
      {"properties", Json::Parse(row["properties"].As<std::string>())},
      // The game expects "in_game" and "opened" in each notification, but they are always the same: devices only ask
      // for notifications while the game runs, and keep no list from which the player could open one later.
      {"in_game", true},
      {"opened", false},
      {"expired_at", date("expires_at")},
      {"created_at", date("created_at")}};
}

// Finds invitations that come too late, since the room to which a friend or a member of their clan has invited the
// player doesn't wait for them any more. Rooms are only asked about that outside of any transaction.
std::set<std::int64_t> FindLateCalls(Core& core, const std::string& token) {
  std::string player;
  Json::List calls;
  core.database.Reading([&] {
    player = players::OfDeviceToken(core, "push", token);
    calls = core.database.Query(
        "SELECT id, json_extract(properties, '$.room_id') AS room FROM notifications"
        " WHERE player = ? AND created_at <= ? AND json_extract(properties, '$.type') IN ('game', 'clan_call')"
        " AND room != ''",
        {player, core.Now() - invitationStands.count()});
  });
  if (calls.empty()) return {};
  std::vector<std::string> rooms;
  for (const Json& call : calls) rooms.push_back(call["room"].As<std::string>());
  rooms = core.connected->ClosedTo(player, rooms);
  if (core.hasMatchPlace) std::erase_if(rooms, core.hasMatchPlace);
  std::set<std::int64_t> late;
  for (const Json& call : calls) {
    if (std::ranges::find(rooms, call["room"].As<std::string>()) != rooms.end()) {
      late.insert(call["id"].As<std::int64_t>());
    }
  }
  return late;
}

Json Fetch(Core& core, const std::string& player, const std::string& lastReceived,
           const std::set<std::int64_t>& lateCalls) {
  core.presence.Note(player);
  core.database.Query("DELETE FROM notifications WHERE player = ? AND (id <= ? OR expires_at <= ?)",
                      {player, std::atoll(lastReceived.c_str()), core.Now()});
  Json waiting = Json::List();
  for (const Json& row : core.database.Query("SELECT * FROM notifications WHERE player = ? ORDER BY id", {player})) {
    if (!lateCalls.contains(row["id"].As<std::int64_t>())) waiting.Add(Describe(row, player));
  }
  return waiting;
}

}  // namespace

void Prepare(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS notifications (id INTEGER PRIMARY KEY AUTOINCREMENT,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, title TEXT NOT NULL, body TEXT NOT NULL,"
      " properties TEXT NOT NULL, created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS notifications_of_player ON notifications (player)");
}

std::string BeginningOfLetter(Core& core, const std::string& author, const std::string& words) {
  constexpr std::size_t length = 90;
  const std::string line = OneLine(words), beginning = Utf16Part(line, 0, length);
  return players::ShownName(core, author) + ": " + beginning + (beginning == line ? "" : "…");
}

void Send(Core& core, const std::string& player, const Words& title, const Words& text, Json properties) {
  // Looks up the player's language only if the Persian and English texts of the notification differ: this means reading
  // the player's whole saved record, and a gift to a clan is announced to a hundred players at once.
  const bool isEnglish = (title.fa != title.en || text.fa != text.en) && players::ReadsEnglish(core, player);
  // Whoever has deleted their account meanwhile gets nothing. If that were a fault, tables would try again for ever.
  core.database.Query(
      "INSERT INTO notifications (player, title, body, properties, created_at, expires_at)"
      " SELECT id, ?, ?, ?, ?, ? FROM players WHERE id = ?",
      {isEnglish ? title.en : title.fa, isEnglish ? text.en : text.fa, properties.Write(), core.Now(),
       core.Now() + life, player});
  // Deletes a player's oldest notification when they have too many, so that no device is flooded after a long absence.
  // The sender with the most notifications loses one first.
  core.database.Query(
      "DELETE FROM notifications WHERE id = iif((SELECT count(*) FROM notifications WHERE player = ?1) <= ?2, NULL,"
      " (SELECT min(id) FROM notifications WHERE player = ?1"
      "  GROUP BY coalesce(json_extract(properties, '$.sender_id'), id) ORDER BY count(*) DESC, min(id) LIMIT 1))",
      {player, waitingLimit});
}

void Decline(Core& core, const std::string& friendId, const std::string& host, const Words& why) {
  using veloria::push::Say, veloria::push::Sentence;
  Send(core, host, Words::Same(Say(Sentence::answerFrom, {players::ShownName(core, friendId)})), why,
       Json::Record{{"type", "normal"}, {"sender_id", friendId}});
}

void ForgetRequest(Core& core, const std::string& player, const std::string& asker) {
  core.database.Query(
      "DELETE FROM notifications WHERE player = ? AND json_extract(properties, '$.type') = 'invite'"
      " AND json_extract(properties, '$.sender_id') = ?",
      {player, asker});
}

HttpResponse Answer(Core& core, const std::string& path, const HttpRequest& request) {
  return AnswerEnveloped(core, [&]() -> StoreWork {
    const std::string token = request.Header("x-access-token");
    if (path == "v1/client/register" && request.method == Method::Post) {
      if (token != core.configuration.ProductToken()) throw Refusal(401, "Unknown product");
      return [&core, device = ReadShort(request.body)] { return players::RegisterDevice(core, "push", device); };
    }
    if (path == "v1/client/notifications" && request.method == Method::Get) {
      return [&, token, lateCalls = FindLateCalls(core, token)] {
        return Fetch(core, players::OfDeviceToken(core, "push", token), request.Query("after"), lateCalls);
      };
    }
    throw Refusal(404, "Unknown request");
  });
}

}  // namespace veloria::server::push
