#include "server/players/Codes.h"

#include "base/Log.h"
#include "server/Refusal.h"

namespace veloria::server::players {

namespace {

constexpr std::int64_t life = 120;
constexpr int allowedTries = 5;

// Every code is another chance to guess one, whoever asks for it, and the prize is somebody's account.
constexpr int codesAnHour = 5;

void CountCode(Core& core, const std::string& number) {
  constexpr std::int64_t hour = 3600;
  const std::string fingerprint = core.secrets.Fingerprint(number);
  core.database.Query("DELETE FROM sent_codes WHERE sent_at <= ?", {core.Now() - hour});
  const Json sent = core.database.First("SELECT count(*) AS count FROM sent_codes WHERE number = ?", {fingerprint});
  if (sent["count"].As<int>() >= codesAnHour) throw Refusal(403, "too_many_codes");
  core.database.Query("INSERT INTO sent_codes (number, sent_at) VALUES (?, ?)", {fingerprint, core.Now()});
}

}  // namespace

void PrepareCodes(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS codes (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " purpose INTEGER NOT NULL, number TEXT NOT NULL, code TEXT NOT NULL, expires_at INTEGER NOT NULL,"
      " tries INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, purpose))");
  core.database.Query("CREATE TABLE IF NOT EXISTS sent_codes (number TEXT NOT NULL, sent_at INTEGER NOT NULL)");
}

SentCode SendCode(Core& core, const std::string& player, Purpose purpose, const std::string& number) {
  const int kind = static_cast<int>(purpose);
  const Json earlier = core.database.First(
      "SELECT expires_at FROM codes WHERE player = ? AND purpose = ? AND number = ? AND expires_at > ?",
      {player, kind, number, core.Now()});
  if (!earlier.IsNull()) return {false, earlier["expires_at"].As<std::int64_t>()};

  CountCode(core, number);
  const std::string code = Secrets::NewText(6, "0123456789");
  const std::int64_t expiresAt = core.Now() + life;
  core.database.Query("REPLACE INTO codes (player, purpose, number, code, expires_at) VALUES (?, ?, ?, ?, ?)",
                      {player, kind, number, core.secrets.Fingerprint(code), expiresAt});
  log::Info("The code for the phone number that ends in " + number.substr(number.size() - 2) + " is " + code);
  return {true, expiresAt};
}

CodeCheck CheckCode(Core& core, const std::string& player, Purpose purpose, const std::string& number,
                    const std::string& code) {
  const int kind = static_cast<int>(purpose);
  const Json sent = core.database.First("SELECT * FROM codes WHERE player = ? AND purpose = ? AND number = ?",
                                        {player, kind, number});
  if (sent.IsNull() || sent["expires_at"].As<std::int64_t>() <= core.Now()) return CodeCheck::Expired;
  if (sent["tries"].As<int>() >= allowedTries) return CodeCheck::Expired;
  if (sent["code"] != Json(core.secrets.Fingerprint(code))) {
    core.database.Query("UPDATE codes SET tries = tries + 1 WHERE player = ? AND purpose = ?", {player, kind});
    return CodeCheck::Wrong;
  }
  core.database.Query("DELETE FROM codes WHERE player = ? AND purpose = ?", {player, kind});
  return CodeCheck::Right;
}

bool IsPhoneNumber(const std::string& text) {
  return text.size() == 11 && text.starts_with("09") && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace veloria::server::players
