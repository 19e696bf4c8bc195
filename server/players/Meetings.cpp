#include "server/players/Meetings.h"

#include <optional>

#include "server/players/Friends.h"
#include "server/players/Privileges.h"

namespace veloria::server::players {

namespace {

// The game shows no more friends.
constexpr int mostFriends = 20;
// Without these limits a host could bring ever new accounts of their own.
constexpr int mostThanks = 7;
constexpr std::int64_t thanksCount = 30 * 24 * 3600;

// Finds who makes room when a player gets another friend: among many friends, the resident who has been one longest.
// Empty when there is room for all, and nothing when nobody can make room.
std::optional<std::string> WhoMakesRoom(Core& core, const std::string& player) {
  const Json friends = core.database.First("SELECT count(*) AS number FROM friends WHERE player = ?", {player});
  if (friends["number"].As<int>() < mostFriends) return std::string();
  const Json resident = core.database.First(
      "SELECT friend FROM friends WHERE player = ? AND friend IN (SELECT player FROM residents) ORDER BY rowid",
      {player});
  if (resident.IsNull()) return std::nullopt;
  return resident["friend"].As<std::string>();
}

bool BecomeFriends(Core& core, const std::string& player, const std::string& other) {
  if (AreFriends(core, player, other) || HasBlocked(core, player, other) || HasBlocked(core, other, player)) {
    return false;
  }
  const std::optional<std::string> leavesPlayer = WhoMakesRoom(core, player), leavesOther = WhoMakesRoom(core, other);
  if (!leavesPlayer || !leavesOther) return false;
  if (!leavesPlayer->empty()) DropFriend(core, player, *leavesPlayer);
  if (!leavesOther->empty()) DropFriend(core, other, *leavesOther);
  Befriend(core, player, other);
  return true;
}

}  // namespace

void PrepareMeetings(Core& core) {
  // The guests who have got a day of VIP, and whether their host has got one, too. Those who delete their accounts stay
  // here: the host's days count on, and no guest gets another day from a host who was made for that.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS thanked_guests (guest TEXT PRIMARY KEY,"
      " host TEXT NOT NULL, thanks_host INTEGER NOT NULL, thanked_at INTEGER NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS thanks_of_host ON thanked_guests (host, thanked_at)");
}

std::vector<std::string> Meet(Core& core, const std::string& guest, const std::string& host,
                              const std::vector<std::string>& others) {
  const bool isNew = BecomeFriends(core, guest, host);
  for (const std::string& other : others) BecomeFriends(core, guest, other);
  if (!isNew || !core.database.First("SELECT 1 FROM thanked_guests WHERE guest = ?", {guest}).IsNull()) return {};
  const Json thanks = core.database.First(
      "SELECT count(*) AS number FROM thanked_guests WHERE host = ? AND thanks_host AND thanked_at > ?",
      {host, core.Now() - thanksCount});
  const bool thanksHost = thanks["number"].As<int>() < mostThanks;
  core.database.Query("INSERT INTO thanked_guests (guest, host, thanks_host, thanked_at) VALUES (?, ?, ?, ?)",
                      {guest, host, thanksHost, core.Now()});
  std::vector<std::string> thanked{guest};
  if (thanksHost) thanked.push_back(host);
  for (const std::string& player : thanked) GrantVip(core, player, VipTier::Plain, 1);
  return thanked;
}

}  // namespace veloria::server::players
