/*
 * Keeps friend requests and friendships in the database and lists them for the game. A request is
 * one row from sender to receiver; AnswerFriend turns it into a friendship through Befriend, which
 * writes one row in each direction, and DropFriend deletes both. Because the two rows come and go
 * together, AreFriends looks at only one, while Toggle and HasMuted concern just the row of the
 * player who made the setting. Both lists end in Describe, which takes the settings by the column
 * names that the queries choose.
 */
#include "server/players/Friends.h"

#include "server/players/Exposed.h"

namespace veloria::server::players {

namespace {

const char* Flag(bool isSet) { return isSet ? "true" : "false"; }

// Describes a friend, from a database row with the friend's `id`, public profile (`exposed`) and the settings that the
// player has made for this friend.
Json Describe(Core& core, const Json& row) {
  Json card = FriendCard(row["id"].As<std::string>(), PublicProfileOf(core, row));
  for (const char* key : {"accept", "favorite", "notif", "notif_friend", "seen"}) {
    // A setting that a query doesn't select counts as false. FriendRequests leaves out `accept`,
    // `favorite` and `seen`, so its cards say "false" for them.
    card.Set(key, Flag(row.GetChecked(key, false)));
  }
  return card;
}

Json Describe(Core& core, const Json::List& rows) {
  Json list = Json::List();
  for (const Json& row : rows) list.Add(Describe(core, row));
  return list;
}

// RETURNING gives back the deleted row, so an empty result means that there was no such request.
bool RemoveRequest(Core& core, const std::string& sender, const std::string& receiver) {
  return !core.database
              .Query("DELETE FROM friend_requests WHERE sender = ? AND receiver = ? RETURNING sender",
                     {sender, receiver})
              .empty();
}

}  // namespace

void PrepareFriends(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS friend_requests (sender TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " receiver TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, sent_at INTEGER NOT NULL,"
      " PRIMARY KEY (sender, receiver))");
  core.database.Query("CREATE INDEX IF NOT EXISTS friend_requests_to ON friend_requests (receiver)");
  // Stores two rows for each friendship, one for each player, since each has their own settings for the other.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS friends (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " friend TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, favorite INTEGER NOT NULL DEFAULT 0,"
      " notify INTEGER NOT NULL DEFAULT 1, PRIMARY KEY (player, friend))");
  core.database.Query("CREATE INDEX IF NOT EXISTS friends_of ON friends (friend)");
}

bool AskFriend(Core& core, const std::string& player, const std::string& other) {
  // The block is looked up from the other player's side: what counts is whether `other` has
  // blocked `player`, not the reverse.
  if (AreFriends(core, player, other) || HasBlocked(core, other, player)) return false;
  // A second request hits the primary key, is ignored and returns no row, so the earlier one keeps
  // its time.
  return !core.database
              .Query(
                  "INSERT OR IGNORE INTO friend_requests (sender, receiver, sent_at) VALUES (?, ?, ?)"
                  " RETURNING sender",
                  {player, other, core.Now()})
              .empty();
}

bool AnswerFriend(Core& core, const std::string& player, const std::string& asker, bool isAccepted) {
  // The asker is the sender here, so the arguments are swapped. Removing the request first also
  // proves that it existed; without that, a player could make anybody a friend by accepting a
  // request that was never sent.
  if (!RemoveRequest(core, asker, player)) return false;
  if (isAccepted) Befriend(core, player, asker);
  return true;
}

void Befriend(Core& core, const std::string& player, const std::string& other) {
  // Both may have asked each other, so either direction can hold a request. One left behind would
  // still show up in FriendRequests between people who are friends already.
  RemoveRequest(core, player, other);
  RemoveRequest(core, other, player);
  // A new friend is a favourite at first, since only favourites can be invited to a table.
  core.database.Query("INSERT OR IGNORE INTO friends (player, friend, favorite) VALUES (?1, ?2, 1), (?2, ?1, 1)",
                      {player, other});
}

void DropFriend(Core& core, const std::string& player, const std::string& other) {
  core.database.Query("DELETE FROM friends WHERE (player = ?1 AND friend = ?2) OR (player = ?2 AND friend = ?1)",
                      {player, other});
  // Only the player's own request is withdrawn; one that the other has sent stays and can still be
  // answered.
  RemoveRequest(core, player, other);
}

bool Toggle(Core& core, const std::string& player, const std::string& other, FriendSwitch which) {
  // Subtracting from 1 turns 0 into 1 and 1 into 0 within one statement, so the old value needn't
  // be read first.
  return !core.database
              .Query(which == FriendSwitch::Favorite
                         ? "UPDATE friends SET favorite = 1 - favorite WHERE player = ? AND friend = ? RETURNING friend"
                         : "UPDATE friends SET notify = 1 - notify WHERE player = ? AND friend = ? RETURNING friend",
                     {player, other})
              .empty();
}

bool AreFriends(Core& core, const std::string& player, const std::string& other) {
  return !core.database.First("SELECT 1 FROM friends WHERE player = ? AND friend = ?", {player, other}).IsNull();
}

// Without a friendship there is no row, so the answer is false.
bool HasMuted(Core& core, const std::string& player, const std::string& other) {
  return !core.database.First("SELECT 1 FROM friends WHERE player = ? AND friend = ? AND NOT notify", {player, other})
              .IsNull();
}

bool HasBlocked(Core& core, const std::string& player, const std::string& other) {
  return !core.database.First("SELECT 1 FROM blocks WHERE player = ? AND blocked = ?", {player, other}).IsNull();
}

std::vector<std::string> FriendsOf(Core& core, const std::string& player) {
  std::vector<std::string> friends;
  for (const Json& row : core.database.Query("SELECT friend FROM friends WHERE player = ?", {player})) {
    friends.push_back(row["friend"].As<std::string>());
  }
  return friends;
}

// `notif_friend` is the player's own setting for the friend, and `notif` is the friend's setting
// for the player; joining the two rows of the friendship supplies both.
Json Friends(Core& core, const std::string& player, bool withAsked) {
  // The newest friends come first, since a player who has just made a friend looks for them in the list.
  Json::List rows = core.database.Query(
      "SELECT id, exposed, mine.favorite, mine.notify AS notif_friend, theirs.notify AS notif, 1 AS accept, 1 AS seen"
      " FROM friends AS mine JOIN friends AS theirs ON theirs.player = mine.friend AND theirs.friend = mine.player"
      " JOIN players ON id = mine.friend WHERE mine.player = ?"
      " ORDER BY mine.rowid DESC",
      {player});
  if (withAsked) {
    // These rows have no `accept` column, so Describe marks them "false", which sets them apart
    // from the friends above.
    for (Json& row : core.database.Query("SELECT id, exposed, 0 AS favorite, 1 AS notif_friend, 1 AS notif"
                                         " FROM friend_requests JOIN players ON id = receiver WHERE sender = ?"
                                         " ORDER BY sent_at",
                                         {player})) {
      rows.push_back(std::move(row));
    }
  }
  return Describe(core, rows);
}

Json FriendRequests(Core& core, const std::string& player) {
  return Describe(core, core.database.Query("SELECT id, exposed, 1 AS notif_friend, 1 AS notif FROM friend_requests"
                                            " JOIN players ON id = sender WHERE receiver = ? ORDER BY sent_at DESC"
                                            " LIMIT ?",
                                            {player, limits::shownRequests}));
}

}  // namespace veloria::server::players
