/*
 * Rewards players for friends who come through their links. CountFriend finds the inviter by the
 * link name, and the number of friends brought before decides which step in referral.json supplies
 * the reward for a new gift code. InvitationRewards reads those codes back and looks in
 * `gift_uses`, which PrepareGifts creates, to see whether each was used.
 */
#include "server/players/Invitations.h"

#include "server/core/Refusal.h"
#include "server/players/Gifts.h"

namespace veloria::server::players {

namespace {

// The game gets these as numbers, 0 to 2, so their order must not change.
enum class Status { NotCreated, ReadyToClaim, AlreadyClaimed };

const Json::List& Steps(const Core& core) { return core.configuration.File("referral.json")["steps"].Entries(); }

}  // namespace

void PrepareInvitations(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS link_names (name TEXT PRIMARY KEY,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE)");
  core.database.Query("CREATE INDEX IF NOT EXISTS link_names_of_player ON link_names (player)");
  // Each row of this table is a friend whom a player has invited to the game. `code` is the gift code that the player
  // has earned by that; it is empty if they had already earned all rewards for invitations.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS brought_friends (friend TEXT PRIMARY KEY,"
      " inviter TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, step INTEGER NOT NULL, code TEXT NOT NULL)");
  core.database.Query("CREATE INDEX IF NOT EXISTS friends_by_inviter ON brought_friends (inviter, step)");
}

void NameInLinks(Core& core, const std::string& name, const std::string& player) {
  // A name that is taken stays with its present player, without an error.
  core.database.Query("INSERT OR IGNORE INTO link_names (name, player) VALUES (?, ?)", {name, player});
}

std::string OfLink(Core& core, const std::string& name) {
  const Json row = core.database.First("SELECT player FROM link_names WHERE name = ?", {name});
  return row.IsNull() ? "" : row["player"].As<std::string>();
}

std::string LinkNameOf(Core& core, const std::string& player) {
  // A player can have several names; the one stored last wins.
  const Json row =
      core.database.First("SELECT name FROM link_names WHERE player = ? ORDER BY rowid DESC LIMIT 1", {player});
  return row.IsNull() ? "" : row["name"].As<std::string>();
}

void MoveLinks(Core& core, const std::string& from, const std::string& to) {
  core.database.Query("UPDATE link_names SET player = ? WHERE player = ?", {to, from});
}

Json InvitationRewards(Core& core, const std::string& player) {
  const Json::List earned = core.database.Query(
      "SELECT code, EXISTS (SELECT 1 FROM gift_uses WHERE gift_uses.code = brought_friends.code) AS used"
      " FROM brought_friends WHERE inviter = ? AND code != '' ORDER BY step",
      {player});
  Json ladder = Json::List();
  // Steps count up from 0 for each inviter and the codes come in that order, so entry i belongs to
  // step i. With two codes earned, steps 0 and 1 get a gift_id and the rest stay NotCreated.
  for (std::size_t i = 0; i < Steps(core).size(); ++i) {
    Json step = Steps(core)[i];
    step.Remove("reward");
    Status status = Status::NotCreated;
    if (i < earned.size()) {
      status = earned[i]["used"].As<bool>() ? Status::AlreadyClaimed : Status::ReadyToClaim;
      step.Set("gift_id", earned[i]["code"]);
    }
    step.Set("status", static_cast<int>(status));
    ladder.Add(std::move(step));
  }
  return ladder;
}

void CountFriend(Core& core, const std::string& player, const std::string& link) {
  const std::string inviter = OfLink(core, link);
  if (inviter.empty() || inviter == player) throw Refusal(400, "invalid_ref_id");
  if (!core.database.First("SELECT 1 FROM brought_friends WHERE friend = ?", {player}).IsNull()) {
    throw Refusal(409, "referral_before");
  }
  // An inviter without friends so far gets step 0. If there are 3 steps, the fourth friend finds
  // step 3, which has no reward, so the code stays empty. The row is stored all the same, so that
  // this friend can't be counted again.
  const std::size_t step =
      core.database.First("SELECT count(*) AS friends FROM brought_friends WHERE inviter = ?", {inviter})["friends"]
          .As<std::size_t>();
  const std::string code =
      step < Steps(core).size()
          ? CreateGift(core, {.version = "referral", .reward = Steps(core)[step]["reward"], .receiver = inviter})
          : "";
  core.database.Query("INSERT INTO brought_friends (friend, inviter, step, code) VALUES (?, ?, ?, ?)",
                      {player, inviter, step, code});
}

}  // namespace veloria::server::players
