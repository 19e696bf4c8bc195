#include "server/push/Inbox.h"

#include "server/Refusal.h"
#include "server/players/Players.h"
#include "server/push/Push.h"

namespace veloria::server::push {

namespace {

// The game greets these gifts by themselves; every other message only has its notice.
bool HasOwnNotice(const std::string& type) {
  return type == "birthday_gift" || type == "profile_gift" || type == "souvenir_gift" || type == "souvenircity_gift";
}

}  // namespace

void PrepareInbox(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS inbox (id INTEGER PRIMARY KEY AUTOINCREMENT,"
      " player TEXT REFERENCES players (id) ON DELETE CASCADE, type TEXT NOT NULL, title TEXT NOT NULL,"
      " msg TEXT NOT NULL, link TEXT NOT NULL, gift TEXT NOT NULL, icon TEXT NOT NULL,"
      " seen INTEGER NOT NULL DEFAULT 0, title_en TEXT NOT NULL DEFAULT '', msg_en TEXT NOT NULL DEFAULT '')");
  core.database.Query("CREATE INDEX IF NOT EXISTS inbox_of_player ON inbox (player)");
}

void Deliver(Core& core, const std::string& player, const Letter& letter) {
  core.database.Query(
      "INSERT INTO inbox (player, type, title, title_en, msg, msg_en, link, gift, icon)"
      " VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
      {player.empty() ? Json() : Json(player), letter.type, letter.title.fa, letter.title.en, letter.text.fa,
       letter.text.en, letter.link, letter.gift, letter.icon});
  if (player.empty() || letter.notice.empty()) return;
  const bool isGreeted = HasOwnNotice(letter.type);
  Json properties = Json::Record{{"type", isGreeted ? letter.type : letter.notice}};
  if (isGreeted) {
    properties.Set("sender_id", letter.link);
    properties.Set("gift", letter.gift);
  }
  Send(core, player, letter.title, letter.text, std::move(properties));
}

Json Inbox(Core& core, const std::string& player) {
  Json letters = Json::List();
  for (Json& row :
       core.database.Query("SELECT id, type, iif(?2, title_en, title) AS title, iif(?2, msg_en, msg) AS msg,"
                           " link, gift, icon, seen, coalesce(player, 'All') AS clients,"
                           " EXISTS (SELECT 1 FROM gift_uses WHERE code = gift AND gift_uses.player = ?1) AS taken"
                           " FROM inbox WHERE player = ?1 OR player IS NULL ORDER BY id DESC",
                           {player, players::ReadsEnglish(core, player)})) {
    for (const char* flag : {"seen", "taken"}) row.Set(flag, row[flag].As<bool>());
    letters.Add(std::move(row));
  }
  return letters;
}

void MarkSeen(Core& core, const std::string& player, std::int64_t letter) {
  core.database.Query("UPDATE inbox SET seen = 1 WHERE id = ? AND player = ?", {letter, player});
}

std::string SpendOffer(Core& core, const std::string& player, std::int64_t letter) {
  const Json offer = core.database.First(
      "DELETE FROM inbox WHERE id = ? AND player = ? AND type = 'auction_gift' AND gift != '' RETURNING gift",
      {letter, player});
  if (offer.IsNull()) throw Refusal(404, "not_found");
  return offer["gift"].As<std::string>();
}

}  // namespace veloria::server::push
