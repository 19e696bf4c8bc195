#include "server/players/Birthdays.h"

#include "server/core/Refusal.h"
#include "server/players/Exposed.h"

namespace veloria::server::players {

namespace {

bool Exists(int day, int month) {
  using namespace std::chrono;
  // The year of birth isn't known, so the date is checked in a leap year, which has a 29 February.
  return day > 0 && month > 0 && (2000y / month / day).ok();
}

}  // namespace

void PrepareBirthdays(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS birthdays (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " day INTEGER NOT NULL, month INTEGER NOT NULL, visibility INTEGER NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS birthdays_by_date ON birthdays (month, day)");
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

// The birthdays of today. Friends come first, before all others who were born on that day.
Json BirthdaysOfToday(Core& core, const std::string& asker) {
  constexpr int most = 100;
  const std::chrono::year_month_day today = TodaysDate(core);
  const auto day = unsigned(today.day()), month = unsigned(today.month());
  // People who were born on 29 February have their birthday on 28 February in years that aren't leap years.
  const auto lastDay = month == 2 && day == 28 && !today.year().is_leap() ? 29 : day;
  Json people = Json::List();
  for (const Json& row : core.database.Query(
           "SELECT id, exposed FROM birthdays JOIN players ON id = player WHERE month = ?1 AND day BETWEEN ?2 AND ?3"
           " AND visibility = ?4 AND id != ?5"
           " ORDER BY EXISTS (SELECT 1 FROM friends WHERE player = ?5 AND friend = id) DESC, id LIMIT ?6",
           {month, day, lastDay, static_cast<int>(BirthdayVisibility::Visible), asker, most})) {
    people.Add(PublicProfileOf(core, row));
  }
  return people;
}

std::chrono::sys_days TodaysDate(const Core& core) {
  using namespace std::chrono;
  // The time in Tehran differs from UTC by three and a half hours all year, since there is no summer time any more.
  constexpr auto tehran = hours(3) + minutes(30);
  return floor<days>(sys_seconds(seconds(core.Now())) + tehran);
}

void MoveBirthday(Core& core, const std::string& resident, std::chrono::year_month_day date) {
  core.database.Query(
      "REPLACE INTO birthdays (player, day, month, visibility) VALUES (?, ?, ?, ?)",
      {resident, unsigned(date.day()), unsigned(date.month()), static_cast<int>(BirthdayVisibility::Visible)});
}

}  // namespace veloria::server::players
