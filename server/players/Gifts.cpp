/*
 * Stores gift codes and decides who may use them. CreateGift writes or renews a code, and UseGift
 * checks it and records the use in `gift_uses`, which then serves as the memory for repeated
 * attempts, for the limit on uses and for IsUnusedCard. The checks in UseGift come before its
 * first write, so a refused attempt uses nothing up. The reward is kept as JSON text and parsed
 * again in Content.
 */
#include "server/players/Gifts.h"

#include "base/Folded.h"
#include "server/core/Refusal.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"

namespace veloria::server::players {

namespace {

Json Content(const Json& gift) {
  return Json::Record{{"version", gift["version"]}, {"data", Json::Parse(gift["reward"].As<std::string>())}};
}

}  // namespace

void PrepareGifts(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS gifts (code TEXT PRIMARY KEY COLLATE NOCASE, version TEXT NOT NULL,"
      " reward TEXT NOT NULL, receiver TEXT REFERENCES players (id) ON DELETE CASCADE, uses INTEGER NOT NULL,"
      " expires_at INTEGER NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS gifts_of_player ON gifts (receiver)");
  // The record that a gift code was used stays in this table when the player's account is deleted, since the gift was
  // given all the same.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS gift_uses (code TEXT NOT NULL COLLATE NOCASE REFERENCES gifts (code) ON DELETE"
      " CASCADE, player TEXT NOT NULL, used_at INTEGER NOT NULL, PRIMARY KEY (code, player))");
  // Stores with which request a player has got a gift. If their game was closed before the answer came, it repeats the
  // same request, and must get the gift again.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS gift_requests (code TEXT NOT NULL COLLATE NOCASE REFERENCES gifts (code) ON DELETE"
      " CASCADE, player TEXT NOT NULL, request TEXT NOT NULL, PRIMARY KEY (code, player))");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS gift_levels (code TEXT PRIMARY KEY COLLATE NOCASE REFERENCES gifts (code) ON DELETE"
      " CASCADE, level INTEGER NOT NULL)");
}

std::string CreateGift(Core& core, const Gift& gift, const std::string& code) {
  const std::string key = code.empty() ? Secrets::NewText(12, "BCDFGHJKLMNPQRSTVWXZ23456789") : Folded(code);
  // An existing code is updated in place. REPLACE would delete its row first, and with enforced
  // foreign keys the cascades would delete its uses as well, so that players could use it a second
  // time.
  core.database.Query(
      "INSERT INTO gifts (code, version, reward, receiver, uses, expires_at) VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT DO"
      " UPDATE SET reward = excluded.reward, uses = excluded.uses, expires_at = excluded.expires_at",
      {key, gift.version, gift.reward.Write(), gift.receiver.empty() ? Json() : Json(gift.receiver), gift.uses,
       gift.expiresAt});
  // Corrects how this code is written in the table of used gifts: earlier versions stored codes as players had typed
  // them, and the same code could have been used again.
  core.database.Query("UPDATE OR IGNORE gift_uses SET code = ?1 WHERE code = ?2 AND code != ?1 COLLATE BINARY",
                      {key, code});
  // An old minimum level goes even when the new gift has none. The new one is stored after the
  // gift itself, since `gift_levels` refers to `gifts`.
  core.database.Query("DELETE FROM gift_levels WHERE code = ?", {key});
  if (gift.level > 0) core.database.Query("INSERT INTO gift_levels (code, level) VALUES (?, ?)", {key, gift.level});
  return key;
}

void EndGifts(Core& core, const std::string& version) {
  // 1 lies far in the past, while 0 would mean that the codes don't expire at all.
  core.database.Query("UPDATE gifts SET expires_at = 1 WHERE version = ?", {version});
}

bool IsUnusedCard(Core& core, const std::string& code) {
  return !core.database
              .First(
                  "SELECT 1 FROM gifts WHERE code = ? AND version = 'gift_card'"
                  " AND NOT EXISTS (SELECT 1 FROM gift_uses WHERE gift_uses.code = gifts.code)",
                  {code})
              .IsNull();
}

std::string ReceiverOf(Core& core, const std::string& code) {
  return core.database.First("SELECT coalesce(receiver, '') AS receiver FROM gifts WHERE code = ?", {code})["receiver"]
      .As<std::string>();
}

void HandOver(Core& core, const std::string& code, const std::string& receiver) {
  core.database.Query("UPDATE gifts SET receiver = ? WHERE code = ?", {receiver, code});
}

Json UseGift(Core& core, const std::string& player, const std::string& typed, const std::string& request) {
  const std::string code = Folded(typed);
  // The LEFT JOIN keeps a use that was made without a request id; `request` is then null.
  const Json before = core.database.First(
      "SELECT version, reward, uses, request FROM gift_uses JOIN gifts ON gifts.code = gift_uses.code"
      " LEFT JOIN gift_requests AS asked ON asked.code = gifts.code AND asked.player = gift_uses.player"
      " WHERE gift_uses.code = ? AND gift_uses.player = ?",
      {code, player});
  if (!before.IsNull()) {
    // A repeated request is answered before the expiry and the limit are checked, so the player
    // still gets the gift if the code ran out in the meantime. Nothing is recorded again.
    if (!request.empty() && before["request"] == Json(request)) return Content(before);
    if (before["uses"] != Json(-1)) return {};
  }
  // A gift without a receiver takes the player's own id in the comparison and so matches anybody.
  // A gift meant for somebody else gives no row, and thus the same refusal as an unknown code.
  const Json gift = core.database.First(
      "SELECT *, iif(uses > 0, (SELECT count(*) FROM gift_uses WHERE code = gifts.code), 0) AS used FROM gifts"
      " WHERE code = ? AND coalesce(receiver, ?2) = ?2",
      {code, player});
  if (gift.IsNull()) throw Refusal(404, "wrong code");
  const std::int64_t end = gift["expires_at"].As<std::int64_t>();
  if (end != 0 && end <= core.Now()) throw Refusal(410, "expired");
  const int uses = gift["uses"].As<int>();
  // With 3 uses allowed, the third player finds 2 recorded and passes; the fourth finds 3 and is
  // refused.
  if (uses > 0 && gift["used"].As<int>() >= uses) throw Refusal(409, "limit reached");
  const Json level = core.database.First("SELECT level FROM gift_levels WHERE code = ?", {code});
  if (!level.IsNull() && Number(PublicProfileOf(core, player), "boarder", 1) < level["level"].As<int>()) {
    throw Refusal(403, "level too low");
  }
  // A code with -1 uses may already have a row for this player, and a plain INSERT would fail on
  // the primary key.
  core.database.Query("REPLACE INTO gift_uses (code, player, used_at) VALUES (?, ?, ?)", {code, player, core.Now()});
  if (!request.empty()) {
    core.database.Query("REPLACE INTO gift_requests (code, player, request) VALUES (?, ?, ?)", {code, player, request});
  }
  return Content(gift);
}

}  // namespace veloria::server::players
