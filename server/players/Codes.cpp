#include "server/players/Codes.h"

#include "base/Log.h"
#include "server/Refusal.h"

namespace veloria::server::players {

namespace {

constexpr std::int64_t life = 120;
constexpr int allowedTries = 5;

// Each wrong try is a chance to guess the way into somebody's account, whoever makes it. No single player may use up
// all that a number has in an hour: its owner needs some.
bool MayTry(Core& core, const std::string& player, const std::string& number) {
  constexpr int triesOfAll = 25, triesOfOne = 10;
  constexpr std::int64_t hour = 3600;
  core.database.Query("DELETE FROM wrong_codes WHERE tried_at <= ?", {core.Now() - hour});
  const Json tried = core.database.First(
      "SELECT count(*) AS count, count(CASE WHEN player = ? THEN 1 END) AS own FROM wrong_codes WHERE number = ?",
      {player, core.secrets.Fingerprint(number)});
  return tried["count"].As<int>() < triesOfAll && tried["own"].As<int>() < triesOfOne;
}

}  // namespace

void PrepareCodes(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS codes (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " purpose INTEGER NOT NULL, number TEXT NOT NULL, code TEXT NOT NULL, expires_at INTEGER NOT NULL,"
      " tries INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, purpose))");
  core.database.Query("CREATE INDEX IF NOT EXISTS codes_of_number ON codes (number)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS wrong_codes (number TEXT NOT NULL, player TEXT NOT NULL, tried_at INTEGER NOT NULL)");
}

SentCode SendCode(Core& core, const std::string& player, Purpose purpose, const std::string& number) {
  const int kind = static_cast<int>(purpose);
  const bool isPatient = core.allowances.Take(limits::codes, player, core.Now());
  if (!isPatient || !MayTry(core, player, number)) throw Refusal(403, "too_many_codes");
  // Whoever else asks for the same number shares its code, and disturbs its owner with no second message.
  const Json earlier = core.database.First(
      "SELECT code, expires_at FROM codes WHERE number = ? AND expires_at > ? ORDER BY expires_at DESC LIMIT 1",
      {number, core.Now()});
  const std::string code = Secrets::NewText(6, "0123456789");
  const std::int64_t expiresAt = earlier.Get("expires_at", core.Now() + life);
  core.database.Query(
      "INSERT INTO codes (player, purpose, number, code, expires_at) VALUES (?, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET"
      " tries = iif(code = excluded.code, tries, 0), number = excluded.number, code = excluded.code,"
      " expires_at = excluded.expires_at",
      {player, kind, number, earlier.Get("code", core.secrets.Fingerprint(code)), expiresAt});
  if (!earlier.IsNull()) return {false, expiresAt};
  log::Info("The code for the phone number that ends in " + number.substr(number.size() - 2) + " is " + code);
  return {true, expiresAt};
}

CodeCheck CheckCode(Core& core, const std::string& player, Purpose purpose, const std::string& number,
                    const std::string& code) {
  const int kind = static_cast<int>(purpose);
  const Json sent = core.database.First("SELECT * FROM codes WHERE player = ? AND purpose = ? AND number = ?",
                                        {player, kind, number});
  if (sent.IsNull() || sent["expires_at"].As<std::int64_t>() <= core.Now()) return CodeCheck::Expired;
  if (sent["tries"].As<int>() >= allowedTries || !MayTry(core, player, number)) return CodeCheck::Expired;
  if (sent["code"] != Json(core.secrets.Fingerprint(code))) {
    core.database.Query("UPDATE codes SET tries = tries + 1 WHERE player = ? AND purpose = ?", {player, kind});
    core.database.Query("INSERT INTO wrong_codes (number, player, tried_at) VALUES (?, ?, ?)",
                        {core.secrets.Fingerprint(number), player, core.Now()});
    return CodeCheck::Wrong;
  }
  core.database.Query("DELETE FROM codes WHERE player = ? AND purpose = ?", {player, kind});
  return CodeCheck::Right;
}

bool IsPhoneNumber(const std::string& text) {
  return text.size() == 11 && text.starts_with("09") && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace veloria::server::players
