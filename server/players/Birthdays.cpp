#include "server/players/Birthdays.h"

#include <chrono>

#include "server/Refusal.h"

namespace veloria::server::players {

namespace {

bool Exists(int day, int month) {
  using namespace std::chrono;
  return day > 0 && month > 0 && (2000y / month / day).ok();  // a leap year, for those born on its extra day
}

}  // namespace

void PrepareBirthdays(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS birthdays (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " day INTEGER NOT NULL, month INTEGER NOT NULL, visibility INTEGER NOT NULL)");
}

void SetBirthday(Core& core, const std::string& player, int day, int month, BirthdayVisibility visibility) {
  const Json row = core.database.First("SELECT day, month FROM birthdays WHERE player = ?", {player});
  const bool isSame = !row.IsNull() && row["day"] == Json(day) && row["month"] == Json(month);
  if (row.IsNull() ? !Exists(day, month) : !isSame && (day != 0 || month != 0)) throw Refusal(400, "invalid_birthday");
  core.database.Query(
      "INSERT INTO birthdays (player, day, month, visibility) VALUES (?, ?, ?, ?)"
      " ON CONFLICT DO UPDATE SET visibility = excluded.visibility",
      {player, day, month, static_cast<int>(visibility)});
}

Json Birthday(Core& core, const std::string& player, const std::string& viewer) {
  const Json row = core.database.First("SELECT * FROM birthdays WHERE player = ?", {player});
  if (row.IsNull()) return {};
  const bool isHidden = player != viewer && row["visibility"] == Json(static_cast<int>(BirthdayVisibility::Invisible));
  return Json::Record{{"client_id", player},
                      {"day", isHidden ? Json(1) : row["day"]},
                      {"month", isHidden ? Json(1) : row["month"]},
                      {"visibility_type", row["visibility"]}};
}

}  // namespace veloria::server::players
