#include "server/players/Codes.h"

#include "base/Log.h"
#include "server/core/Refusal.h"

namespace veloria::server::players {

namespace {

constexpr std::int64_t life = 120;
constexpr int allowedTries = 5;

// Calculates how many digits the code needs that proves this phone number. After many wrong attempts within an hour,
// whoever made them, codes become so long that nobody can guess their way into the owner's account, while the owner
// still gets them.
int DigitsFor(Core& core, const std::string& number) {
  constexpr int harmlessTries = 25, digits = 6, guardedDigits = 10;
  constexpr std::int64_t hour = 3600;
  core.database.Query("DELETE FROM wrong_codes WHERE tried_at <= ?", {core.Now() - hour});
  const Json wrong = core.database.First("SELECT count(*) AS count FROM wrong_codes WHERE number = ?",
                                         {core.secrets.Fingerprint(number)});
  return wrong["count"].As<int>() < harmlessTries ? digits : guardedDigits;
}

}  // namespace

void PrepareCodes(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS codes (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " purpose INTEGER NOT NULL, number TEXT NOT NULL, code TEXT NOT NULL, expires_at INTEGER NOT NULL,"
      " tries INTEGER NOT NULL DEFAULT 0, digits INTEGER NOT NULL DEFAULT 6, PRIMARY KEY (player, purpose))");
  core.database.Query("CREATE INDEX IF NOT EXISTS codes_of_number ON codes (number)");
  core.database.Query("CREATE TABLE IF NOT EXISTS wrong_codes (number TEXT NOT NULL, tried_at INTEGER NOT NULL)");
}

SentCode SendCode(Core& core, const std::string& player, Purpose purpose, const std::string& number) {
  const int kind = static_cast<int>(purpose);
  if (!core.allowances.CountAction(limits::codes, player, core.Now())) throw Refusal(403, "too_many_codes");
  const int digits = DigitsFor(core, number);
  // If somebody else has just asked for a code for the same phone number, both share that code, and the number's owner
  // gets no second message. A new code is made if this player has already guessed the old one wrongly too often, or if
  // the old one would be valid for longer than any code should, because the server's clock was wrong when it was made.
  const Json earlier = core.database.First(
      "SELECT code, expires_at, digits FROM codes WHERE number = ?1 AND expires_at > ?2 AND expires_at <= ?2 + ?3"
      " AND digits >= ?4 AND code NOT IN (SELECT code FROM codes WHERE player = ?5 AND purpose = ?6 AND tries >= ?7)"
      " ORDER BY expires_at DESC LIMIT 1",
      {number, core.Now(), life, digits, player, kind, allowedTries});
  const std::string code = Secrets::NewText(digits, "0123456789");
  const std::int64_t expiresAt = earlier.GetChecked("expires_at", core.Now() + life);
  core.database.Query(
      "INSERT INTO codes (player, purpose, number, code, expires_at, digits) VALUES (?, ?, ?, ?, ?, ?)"
      " ON CONFLICT DO UPDATE SET tries = iif(code = excluded.code, tries, 0), number = excluded.number,"
      " code = excluded.code, expires_at = excluded.expires_at, digits = excluded.digits",
      {player, kind, number, earlier.GetChecked("code", core.secrets.Fingerprint(code)), expiresAt,
       earlier.GetChecked("digits", digits)});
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
  const bool isTooShort = sent["digits"].As<int>() < DigitsFor(core, number);
  if (isTooShort || sent["tries"].As<int>() >= allowedTries) return CodeCheck::Expired;
  if (sent["code"] != Json(core.secrets.Fingerprint(code))) {
    core.database.Query("UPDATE codes SET tries = tries + 1 WHERE player = ? AND purpose = ?", {player, kind});
    core.database.Query("INSERT INTO wrong_codes (number, tried_at) VALUES (?, ?)",
                        {core.secrets.Fingerprint(number), core.Now()});
    return CodeCheck::Wrong;
  }
  core.database.Query("DELETE FROM codes WHERE player = ? AND purpose = ?", {player, kind});
  return CodeCheck::Right;
}

bool IsPhoneNumber(const std::string& text) {
  return text.size() == 11 && text.starts_with("09") && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace veloria::server::players
