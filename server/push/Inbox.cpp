#include "server/push/Inbox.h"

#include <algorithm>
#include <functional>

#include "server/configuration/Limits.h"
#include "server/core/Refusal.h"
#include "server/players/Players.h"
#include "server/push/Push.h"

namespace veloria::server::push {

namespace {

// Whether inbox letters of this type, such as birthday gifts, are announced by a special kind of notification. All
// other letters name the type of their notification themselves.
bool HasOwnNotice(const std::string& type) {
  return type == "birthday_gift" || type == "profile_gift" || type == "souvenir_gift" || type == "souvenircity_gift";
}

}  // namespace

void PrepareInbox(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS inbox (id INTEGER PRIMARY KEY AUTOINCREMENT,"
      " player TEXT REFERENCES players (id) ON DELETE CASCADE, type TEXT NOT NULL, title TEXT NOT NULL,"
      " msg TEXT NOT NULL, link TEXT NOT NULL, gift TEXT NOT NULL, icon TEXT NOT NULL,"
      " seen INTEGER NOT NULL DEFAULT 0, title_en TEXT NOT NULL DEFAULT '', msg_en TEXT NOT NULL DEFAULT '',"
      " sender TEXT NOT NULL DEFAULT '')");
  // This index holds every column by which letters are chosen, so that the database needn't read the letters
  // themselves.
  core.database.Query("CREATE INDEX IF NOT EXISTS inbox_by_gift ON inbox (player, gift, sender)");
}

void Deliver(Core& core, const std::string& player, const Letter& letter) {
  core.database.Query(
      "INSERT INTO inbox (player, type, title, title_en, msg, msg_en, link, gift, icon, sender)"
      " VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
      {player.empty() ? Json() : Json(player), letter.type, letter.title.fa, letter.title.en, letter.text.fa,
       letter.text.en, letter.link, letter.gift, letter.icon, letter.sender});
  if (player.empty() || letter.notice.empty()) return;
  const bool isGreeted = HasOwnNotice(letter.type);
  Json properties = Json::Record{{"type", isGreeted ? letter.type : letter.notice}};
  if (isGreeted) {
    properties.Set("sender_id", letter.link);
    properties.Set("gift", letter.gift);
  }
  Send(core, player, letter.title, letter.text, std::move(properties));
}

// Chooses the letters that a player sees in their inbox; their number is limited, since anybody may write to anybody.
// The newest letters come first, then older ones with gifts that the player hasn't taken yet. Among these gifts the
// senders take turns, so that one sender with many gifts can't hide those of others, and friends come before strangers.
Json Inbox(Core& core, const std::string& player) {
  Json::List letters = core.database.Query(
      "WITH lying AS (SELECT id AS letter, sender, row_number() OVER (ORDER BY id DESC) AS place, gift != ''"
      "  AND NOT EXISTS (SELECT 1 FROM gift_uses WHERE code = gift AND gift_uses.player = ?1) AS waits"
      "  FROM inbox WHERE player = ?1 OR player IS NULL),"
      " shown AS (SELECT letter, waits, CASE WHEN place <= ?3 THEN 0 WHEN NOT waits THEN NULL WHEN sender = '' THEN 1"
      "  ELSE row_number() OVER (PARTITION BY waits, sender ORDER BY letter DESC)"
      "  + iif(EXISTS (SELECT 1 FROM friends WHERE friends.player = ?1 AND friend = sender), 0, ?4) END AS turn"
      "  FROM lying ORDER BY turn NULLS LAST, letter DESC LIMIT ?4)"
      " SELECT id, type, iif(?2, title_en, title) AS title, iif(?2, msg_en, msg) AS msg,"
      " replace(link, '{lan}', iif(?2, 'en', 'fa')) AS link, gift, icon, seen,"
      " coalesce(player, 'All') AS clients, gift != '' AND NOT waits AS taken"
      " FROM shown JOIN inbox ON id = letter ORDER BY turn NULLS LAST, id DESC",
      {player, players::ReadsEnglish(core, player), limits::newestLetters, limits::shownLetters});
  std::size_t size = 0;
  const auto excess = std::ranges::find_if(
      letters, [&](const Json& letter) { return (size += letter.Write().size()) > limits::inbox; });
  letters.erase(excess, letters.end());
  std::ranges::sort(letters, std::greater(), [](const Json& letter) { return letter["id"].As<std::int64_t>(); });
  for (Json& letter : letters) {
    for (const char* flag : {"seen", "taken"}) letter.Set(flag, letter[flag].As<bool>());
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
  if (offer.IsNull()) throw Refusal(404, "no_offer");
  return offer["gift"].As<std::string>();
}

}  // namespace veloria::server::push
