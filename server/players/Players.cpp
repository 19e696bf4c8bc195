#include "server/players/Players.h"

#include "base/Log.h"
#include "base/PersianDate.h"
#include "server/configuration/Limits.h"
#include "server/core/Connected.h"
#include "server/core/Refusal.h"

namespace veloria::server::players {

namespace {

constexpr std::int64_t tokenLife = 30 * 24 * 3600;

// The letters of which ids and codes are made. There are no vowels among them, so that no id reads as a number, as
// "true" or as a word.
constexpr const char* letters = "bcdfghjkmnpqrstvwxz";
constexpr const char* lettersAndDigits = "bcdfghjkmnpqrstvwxz23456789";
constexpr const char* capitals = "BCDFGHJKLMNPQRSTVWXZ";

std::string Join(Core& core, const std::string& device) {
  const std::string id = Secrets::NewText(1, letters) + Secrets::NewText(9, lettersAndDigits);
  core.database.Query("INSERT INTO players (id, device, invite_code, registered_at) VALUES (?, ?, ?, ?)",
                      {id, device, Secrets::NewText(7, capitals), core.Now()});
  return id;
}

}  // namespace

void Prepare(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS players ("
      " id TEXT PRIMARY KEY, device TEXT UNIQUE, invite_code TEXT NOT NULL UNIQUE, number TEXT UNIQUE,"
      " registered_at INTEGER NOT NULL, invited INTEGER NOT NULL DEFAULT 0,"
      " record TEXT NOT NULL DEFAULT '', exposed TEXT NOT NULL DEFAULT '', profile TEXT NOT NULL DEFAULT '')");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS bans (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " type TEXT NOT NULL, reason TEXT NOT NULL, reason_en TEXT NOT NULL, until INTEGER NOT NULL,"
      " PRIMARY KEY (player, type))");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS tokens (fingerprint TEXT PRIMARY KEY, expires_at INTEGER NOT NULL,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE)");
  core.database.Query("CREATE INDEX IF NOT EXISTS tokens_of_player ON tokens (player)");
  // Stores for each device which account it had before, since the device may still hold the saved record of that
  // account. The row stays when the account is deleted.
  core.database.Query("CREATE TABLE IF NOT EXISTS lost_accounts (device TEXT PRIMARY KEY, player TEXT NOT NULL)");
}

bool HasPlayer(Core& core, const std::string& device) {
  return !core.database.First("SELECT 1 FROM players WHERE device = ?", {core.secrets.Fingerprint(device)}).IsNull();
}

std::string OfDevice(Core& core, const std::string& device) {
  const std::string fingerprint = core.secrets.Fingerprint(device);
  const Json row = core.database.First("SELECT id FROM players WHERE device = ?", {fingerprint});
  return row.IsNull() ? Join(core, fingerprint) : row["id"].As<std::string>();
}

std::string OfToken(Core& core, const std::string& token) {
  const Json row = core.database.First(
      "SELECT player, EXISTS (SELECT 1 FROM bans WHERE bans.player = tokens.player AND until > ?2) AS is_banned"
      " FROM tokens WHERE fingerprint = ?1 AND expires_at > ?2",
      {core.secrets.Fingerprint(token), core.Now()});
  if (row.IsNull()) throw Refusal(401, "token_expired");
  const std::string player = row["player"].As<std::string>();
  if (row["is_banned"] == Json(1)) RefuseBanned(core, player);
  return player;
}

std::string NewToken(Core& core, const std::string& player) {
  const std::string token = Secrets::NewToken();
  core.database.Query(
      "DELETE FROM tokens WHERE player = ?1 AND (expires_at <= ?2 OR rowid ="
      " (SELECT rowid FROM tokens WHERE player = ?1 ORDER BY rowid DESC LIMIT 1 OFFSET ?3))",
      {player, core.Now(), limits::signIns - 1});
  core.database.Query("INSERT INTO tokens (fingerprint, player, expires_at) VALUES (?, ?, ?)",
                      {core.secrets.Fingerprint(token), player, core.Now() + tokenLife});
  return token;
}

namespace {

std::string SignLink(Core& core, const std::string& until, const std::string& player) {
  const std::string device =
      core.database.First("SELECT device FROM players WHERE id = ?", {player}).GetChecked("device", "");
  return until + "." + core.secrets.Fingerprint("link until " + until + " of " + player + " " + device) + "." + player;
}

}  // namespace

std::string NewLinkToken(Core& core, const std::string& player) {
  return SignLink(core, std::to_string(core.Now() + tokenLife), player);
}

std::string OfLinkToken(Core& core, const std::string& token) {
  const std::size_t first = token.find('.');
  const std::size_t second = token.find('.', first + 1);
  if (first == token.npos || second == token.npos) return OfToken(core, token);
  const std::string until = token.substr(0, first);
  const std::string player = token.substr(second + 1);
  // The part of the token that tells when it expires can be read as a number without further checks, since the token's
  // signature is checked first.
  if (token != SignLink(core, until, player) || std::stoll(until) <= core.Now()) throw Refusal(401, "token_expired");
  RequirePlayer(core, player);
  RefuseBanned(core, player);
  return player;
}

bool Exists(Core& core, const std::string& player) {
  return !core.database.First("SELECT 1 FROM players WHERE id = ?", {player}).IsNull();
}

void RequirePlayer(Core& core, const std::string& player) {
  if (!Exists(core, player)) throw Refusal(404, "not_found");
}

bool ReadsEnglish(Core& core, const std::string& player) {
  RequirePlayer(core, player);
  Json language;
  // The database compares this one value in a fraction of the time that reading the whole record would take, and a
  // record may hold anything in its place.
  log::Guard("Saved record", [&] {
    language = core.database.First(
        "SELECT json_extract(record, '$.lan') = 'en' AS is_english FROM players WHERE id = ? AND record != ''",
        {player});
  });
  return language.GetOr("is_english", 0) == 1;
}

std::string TextFor(Core& core, const std::string& player, const Words& words) {
  return words.fa != words.en && ReadsEnglish(core, player) ? words.en : words.fa;
}

Json Row(Core& core, const std::string& player) {
  Json row = core.database.First("SELECT * FROM players WHERE id = ?", {player});
  if (row.IsNull()) throw Refusal(404, "not_found");
  return row;
}

namespace {

// Remembers which account the player's device has now. After a change to another account, the device may still hold the
// saved record of its former one.
void NoteLoss(Core& core, const std::string& player) {
  core.database.Query(
      "INSERT OR REPLACE INTO lost_accounts SELECT device, id FROM players WHERE id = ? AND device IS NOT NULL",
      {player});
}

}  // namespace

void MoveDevice(Core& core, const std::string& from, const std::string& to) {
  if (from == to) return;
  const Json device = Row(core, from)["device"];
  NoteLoss(core, from);
  NoteLoss(core, to);
  core.database.Query("UPDATE players SET device = NULL WHERE id = ?", {from});
  core.database.Query("UPDATE players SET device = ? WHERE id = ?", {device, to});
  // Signs out both players after a device has moved from one account to the other. A game that doesn't know of the move
  // yet then signs in again, and gets the right account.
  core.database.Query("DELETE FROM tokens WHERE player IN (?, ?)", {from, to});
  core.connected->SignOut(to);
}

std::string LostBefore(Core& core, const std::string& player) {
  return core.database
      .First("SELECT lost.player FROM lost_accounts AS lost JOIN players USING (device) WHERE id = ?", {player})
      .GetChecked("player", "");
}

void SetBan(Core& core, const std::string& player, const Ban& ban) {
  if (ban.until <= core.Now()) {
    core.database.Query("DELETE FROM bans WHERE player = ?", {player});
    return;
  }
  core.database.Query("INSERT OR REPLACE INTO bans (player, type, reason, reason_en, until) VALUES (?, ?, ?, ?, ?)",
                      {player, ban.type, ban.reason.fa, ban.reason.en, ban.until});
  if (IsBanned(core, player)) core.connected->SignOut(player);
}

std::optional<Ban> BanOf(Core& core, const std::string& player) {
  // Finds a player's gravest ban. A ban that closes the whole account is graver than one that only forbids online games
  // or the chat. Of several bans that forbid the same thing, the one that ends last counts.
  const Json row = core.database.First(
      "SELECT type, reason, reason_en, max(until) OVER (PARTITION BY min(place, 2)) AS until FROM"
      " (SELECT *, instr(' online_ban mute_full disable_chat mute_chat ', ' ' || type || ' ') AS place"
      "  FROM bans WHERE player = ? AND until > ?) ORDER BY place LIMIT 1",
      {player, core.Now()});
  if (row.IsNull()) return {};
  return Ban{row["type"].As<std::string>(),
             {.fa = row["reason"].As<std::string>(), .en = row["reason_en"].As<std::string>()},
             row["until"].As<std::int64_t>()};
}

bool HasBan(Core& core, const std::string& player, const std::string& type) {
  return !core.database
              .First("SELECT 1 FROM bans WHERE player = ? AND type = ? AND until > ?", {player, type, core.Now()})
              .IsNull();
}

namespace {

// Finds the ban that closes the player's account, if there is one. It may run out at any moment, so callers should ask
// only once.
std::optional<Ban> ClosingBanOf(Core& core, const std::string& player) {
  std::optional<Ban> ban = BanOf(core, player);
  if (ban && ban->type != "ban" && ban->type != "full_ban") ban.reset();
  return ban;
}

// Whether a ban only forbids the player to write.
bool IsMute(const Ban& ban) { return ban.type == "mute_chat" || ban.type == "disable_chat" || ban.type == "mute_full"; }

}  // namespace

bool IsSilenced(Core& core, const std::string& player) {
  return !core.database
              .First("SELECT 1 FROM bans WHERE player = ? AND type != 'online_ban' AND until > ?", {player, core.Now()})
              .IsNull();
}

void RefuseSilenced(Core& core, const std::string& player) {
  if (IsSilenced(core, player)) throw Refusal(403, "chat_muted");
}

bool IsBanned(Core& core, const std::string& player) { return ClosingBanOf(core, player).has_value(); }

Ban Explain(const Core& core, Ban ban) {
  const DateTime until = DateTime::FromUnixSeconds(static_cast<double>(ban.until));
  if (IsMute(ban)) {
    ban.reason.fa += "\nتا " + PersianDate::Of(until).Text() + " نمی‌توانید پیام بنویسید.";
    ban.reason.en += "\nYou can't write until " + until.Format("yyyy-MM-dd") + ".";
    return ban;
  }
  constexpr std::string_view mail = "mailto:";
  std::string contact = core.configuration.Setting("admin_telegram_url").As<std::string>();
  if (contact.starts_with(mail)) contact.erase(0, mail.size());
  ban.reason.fa += "\nتا " + PersianDate::Of(until).Text() + " نمی‌توانید بازی کنید.\n";
  ban.reason.en += "\nYou are banned until " + until.Format("yyyy-MM-dd") + ".\n";
  // The game shows the player's ID below this text.
  if (contact.empty()) {
    ban.reason.fa += "شناسهٔ شما:";
    ban.reason.en += "Your ID:";
  } else {
    ban.reason.fa += "برای پرسش به " + contact + " پیام بدهید و این شناسه را بفرستید:";
    ban.reason.en += "To ask about it, write to " + contact + "\nand give this ID:";
  }
  return ban;
}

void RefuseBanned(Core& core, const std::string& player) {
  const std::optional<Ban> closing = ClosingBanOf(core, player);
  if (!closing) return;
  const Ban ban = Explain(core, *closing);
  throw Refusal(403, Json(Json::Record{{"client_id", player},
                                       {"banned", true},
                                       {"ban_type", ban.type},
                                       {"reason", ban.reason.fa},
                                       {"reason_en", ban.reason.en}})
                         .Write());
}

bool IsModerator(const Core& core, const std::string& player) {
  const Json moderators = core.configuration.Setting("chat_admins");
  if (!moderators.IsList()) return false;
  const Json::List& ids = moderators.Entries();
  return std::find(ids.begin(), ids.end(), Json(player)) != ids.end();
}

void RequireModerator(const Core& core, const std::string& player) {
  if (!IsModerator(core, player)) throw Refusal(403, "no_permission");
}

std::filesystem::path FolderOf(const Core& core, const std::string& player) { return core.folder / "files" / player; }

void Delete(Core& core, const std::string& player) {
  NoteLoss(core, player);
  core.database.Query("DELETE FROM players WHERE id = ?", {player});
  std::filesystem::remove_all(FolderOf(core, player));
  core.connected->Forget(player);
  core.connected->SignOut(player);
}

}  // namespace veloria::server::players
