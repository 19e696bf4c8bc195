/*
 * Keeps what players hold for a limited time, such as VIP tiers, badges and visitor days, as rows
 * with a kind and an end time. Grants go through one helper that adds days or replaces the kind,
 * and reads go through another that ignores rows whose end has passed. Expired rows may therefore
 * stay in the table. The two VIP tiers have separate rows, which the code keeps so that plain VIP
 * runs on after VIP+.
 */
#include "server/players/Privileges.h"

#include "server/core/Refusal.h"

namespace veloria::server::players {

namespace {

constexpr std::int64_t secondsOfDay = 24 * 3600;
constexpr int mostDays = 3650;
constexpr const char* vipPlus = "vip_plus";
constexpr const char* vip = "vip";  // the ordinary VIP tier, below VIP+
constexpr const char* badge = "badge";
constexpr const char* visitors = "visitors";

// Rounds the time left up to whole days: 90000 seconds count as 2 days. Without a running row, the
// caller's `none` comes back with 0 days.
template <typename Kind>
Expiring<Kind> Find(Core& core, const std::string& player, const char* what, Kind none) {
  const Json row = core.database.First(
      "SELECT kind, ends_at FROM privileges WHERE player = ? AND what = ? AND ends_at > ?", {player, what, core.Now()});
  if (row.IsNull()) return {none, 0};
  const std::int64_t left = row["ends_at"].As<std::int64_t>() - core.Now();
  // The enum's number is what the table stores, so renumbering the kinds would change what players
  // already hold.
  return {static_cast<Kind>(row["kind"].As<int>()), static_cast<int>((left + secondsOfDay - 1) / secondsOfDay)};
}

// Gives a player more days of a privilege, such as VIP. If they have another kind of the same privilege, such as
// another VIP tier, it is replaced, and the days count from now or from `begin`.
void Extend(Core& core, const std::string& player, const char* what, int kind, int days, std::int64_t begin = 0) {
  if (days < 0 || days > mostDays) throw Refusal(400, "invalid_duration");
  // Without this, granting 0 days of another kind would replace the present one and end it at
  // once.
  if (days == 0) return;
  // With 2 days left, 3 more of the same kind make 5; an expired row counts from now.
  core.database.Query(
      "INSERT INTO privileges (player, what, kind, ends_at) VALUES (?1, ?2, ?3, ?4 + ?5) ON CONFLICT DO UPDATE SET"
      " kind = ?3, ends_at = ?5 + CASE WHEN kind = ?3 THEN max(ends_at, ?4) ELSE ?4 END",
      {player, what, kind, std::max(begin, core.Now()), days * secondsOfDay});
}

}  // namespace

void PreparePrivileges(Core& core) {
  // The primary key allows one row per privilege, on which the upsert in `Extend` relies.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS privileges (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " what TEXT NOT NULL, kind INTEGER NOT NULL, ends_at INTEGER NOT NULL, PRIMARY KEY (player, what))");
}

Expiring<VipTier> VipOf(Core& core, const std::string& player) {
  const Expiring<VipTier> plus = Find(core, player, vipPlus, VipTier::Plus);
  return plus.days > 0 ? plus : Find(core, player, vip, VipTier::Plus);
}

void GrantVip(Core& core, const std::string& player, VipTier tier, int days) {
  if (tier == VipTier::Plain) {
    // Plain days begin when VIP+ ends: with 5 days of VIP+, 3 plain days end on day 8. An end in
    // the past has no effect, since `Extend` takes the later of it and now.
    const Json plus =
        core.database.First("SELECT ends_at FROM privileges WHERE player = ? AND what = ?", {player, vipPlus});
    return Extend(core, player, vip, static_cast<int>(tier), days, plus.GetChecked("ends_at", std::int64_t{0}));
  }
  Extend(core, player, vipPlus, static_cast<int>(tier), days);
  // Running plain VIP moves back by the same days, so none are used up under VIP+. This comes
  // after `Extend`, which throws for an invalid number before anything is shifted.
  core.database.Query("UPDATE privileges SET ends_at = ends_at + ? WHERE player = ? AND what = ? AND ends_at > ?",
                      {days * secondsOfDay, player, vip, core.Now()});
}

void EndVip(Core& core, const std::string& player) {
  core.database.Query("DELETE FROM privileges WHERE player = ? AND what IN (?, ?)", {player, vip, vipPlus});
}

Expiring<Badge> BadgeOf(Core& core, const std::string& player) { return Find(core, player, badge, Badge::None); }

void GrantBadge(Core& core, const std::string& player, int days) {
  const Expiring<Badge> held = BadgeOf(core, player);
  // Passing the held kind makes `Extend` add days instead of replacing the badge.
  AwardBadge(core, player, held.days > 0 ? held.kind : Badge::Green, days);
}

void AwardBadge(Core& core, const std::string& player, Badge kind, int days) {
  Extend(core, player, badge, static_cast<int>(kind), days);
}

int VisitorDaysOf(Core& core, const std::string& player) { return Find(core, player, visitors, 0).days; }

void GrantVisitorDays(Core& core, const std::string& player, int days) {
  constexpr int most = 365;
  if (days > most) throw Refusal(400, "invalid_duration");
  Extend(core, player, visitors, 0, days);
}

void ShowPrivileges(Core& core, const std::string& player, Json& exposed) {
  const Expiring<VipTier> tier = VipOf(core, player);
  // The days must be checked too, since `VipOf` also names VIP+ for players without VIP.
  exposed.Set("VIP", tier.days > 0 && tier.kind == VipTier::Plus ? 1 : 0);
  exposed.Set("VIPm", tier.days > 0 && tier.kind == VipTier::Plain ? 1 : 0);
  exposed.Set("VERIFICATION_TYPE", static_cast<int>(BadgeOf(core, player).kind));
}

}  // namespace veloria::server::players
