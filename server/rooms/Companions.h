#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/Clock.h"

namespace veloria::server {

class Keeper;

// Remembers with whom each player has played their last game, so that the same people and the same residents meet again
// at the next table.
class Companions {
 public:
  // Notes whose invitation has last brought a friend to a table. With `isByLink`, it was a link, and the two may not
  // have known each other here.
  void Call(const std::string& host, const std::string& friendId, bool isByLink = false);
  bool HasInvited(const std::string& host, const std::string& friendId) const { return HostOf(friendId) == host; }

  // The player whose link has last brought this one to a table; empty when there is none.
  std::string HostByLink(const std::string& player) const;
  // Whether a player who has come by a link plays their first game since then. Tells so once.
  bool TakeFirstGame(const std::string& player) { return newGuests_.erase(player) > 0; }

  // --- The end of a game ---
  // Somebody who has played a game to its end.
  struct Player {
    std::string id;
    int team = 0;  // in games without teams, each player has a number of their own
    bool isResident = false;
    bool hasWatched = false;  // whether this is a friend of the players who has watched them to the end
  };
  using Relation = std::function<bool(const std::string& player, const std::string& other)>;
  // Notes that these players have finished a game on this map; people now see its result. People belong together if
  // they are friends, or if one has invited the other; so do the friends of their friends. If `opponentLeaves` is set,
  // one of the residents doesn't come to the next table: of those who were nobody's partner, the one who has stayed
  // longest. Two people of whom one has blocked the other never belong together.
  void FinishGame(const std::vector<Player>& players, const std::string& map, bool opponentLeaves,
                  const Relation& areFriends, const Relation& hasBlocked);
  // Called when one of these two has blocked the other, so that they no longer belong together.
  void Separate(const std::string& player, const std::string& other);
  // Notes whether a player looks at the result of their last game: they stop when they close it or lose their
  // connection, and look again when they are back.
  void SetLooking(const std::string& player, bool isLooking);

  // --- The next table ---
  // Notes that a player wants to play on with these people on another map. From now on they belong together there, too.
  void BringAll(const std::string& player, const std::string& map);
  // Notes that a player has entered a room, so that no other table waits for them.
  void Arrive(const std::string& player);
  // Notes that a player has left the room without going to another one.
  void Depart(const std::string& player);
  // Notes that a player's next game has begun, so that they call nobody to their table any more.
  void BeginGame(const std::string& player);
  // Notes that a player looks for another game, which may take a while. Tables wait longer for them than for somebody
  // who has gone to the menu.
  void EnterLobby(const std::string& player);
  // Notes that a player invites a friend, so that friends from their last game wait for their call, too.
  void NoteCall(const std::string& host);
  // Notes that a table calls a player, so that it waits until they can have answered.
  void Await(const std::string& player);
  // Notes that a player doesn't come to their friends' next table.
  void Decline(const std::string& player);
  // Whether a player has only watched that last game.
  bool HasWatched(const std::string& player) const;
  // Whether nothing but a call asks a player to the next table on this map: they have only watched the last game, or it
  // was played on another map.
  bool NeedsCall(const std::string& player, const std::string& map) const;
  // Whether these two belong together since their last game, which was played on this map or is followed by one there.
  bool AreTogether(const std::string& player, const std::string& other, const std::string& map) const;
  // Lists the people with whom a player belongs together since their last game. The list is empty if that game was
  // played on another map, and nobody brings them all to this one.
  std::set<std::string> Of(const std::string& player, const std::string& map) const;
  // Lists those of these people who may still be on their way from the last game to the player's next table.
  std::set<std::string> ComingTo(const std::string& player, const std::string& map) const;
  // Lists those of these people who have sat down, or invited somebody, a moment ago and don't play yet. They may be at
  // another table, to which they now call the player.
  std::set<std::string> JustSeated(const std::string& player, const std::string& map) const;

  // A resident with whom a player has played their last game.
  struct Resident {
    std::string id;
    int games = 1;  // how many games they have played together, one after the other
    bool wasPartner = false;
    bool hasLeft = false;  // whether this resident doesn't come to the player's next table
    void Keep(Keeper& keeper);
  };
  // Lists the residents from the player's last game, the player's partner first.
  std::vector<Resident> ResidentsOf(const std::string& player) const;
  // Lists those of these residents who come along to the table on this map that the player has just entered. They do so
  // only if the player plays on at once.
  std::vector<Resident> ComingAlong(const std::string& player, const std::string& map) const;
  // Whether this resident waits for somebody from their last game, who may want to play on.
  bool IsHeld(const std::string& resident) const;

  // Writes what is known of these players, who are in one room, or reads it back (`games/Kept.cpp`).
  void Keep(Keeper& keeper, const std::vector<std::string>& players);

 private:
  // The player who has last invited this one to a table; empty when there is none.
  std::string HostOf(const std::string& player) const;
  bool HaveInvited(const std::string& one, const std::string& other) const;
  // Gives each of these players the number of a group: people who belong together have the same one.
  std::vector<std::size_t> GroupsOf(const std::vector<Player>& players, const Relation& areFriends) const;
  // How many games a player had played with this resident, one after the other, before the present one.
  int GamesBefore(const std::string& player, const std::string& resident) const;
  // Finds the resident who has stayed longest, among those who are nobody's partner. Empty when there is none.
  std::string LongestOpponent(const std::vector<Player>& players) const;

  struct Result {
    std::string map;
    std::set<std::string> otherMaps;  // those on which one of these people wants to play on with all
    bool hasWatched = false;
    std::set<std::string> people;
    std::vector<Resident> residents;
    Clock::time_point endedAt = Clock::now();
    std::optional<Clock::time_point> closedAt;
    // When the player has first entered a room since that game, or last invited a friend from there.
    std::optional<Clock::time_point> arrivedAt;
    std::optional<Clock::time_point> calledAt;    // when the next table has last called the player
    std::optional<Clock::time_point> departedAt;  // when the player has left the last room, unless they are in another
    bool isInLobby = false;                       // whether the player looks for another game
    bool playsAgain = false;                      // whether the player's next game has begun
    bool hasDeclined = false;
    bool playsOnNow = false;  // whether the player has entered the last room right after closing the result
    bool Lasts() const;
    bool LeadsTo(const std::string& next) const { return next == map || otherMaps.contains(next); }
    void Keep(Keeper& keeper);
  };
  // Everything that is known of one player.
  struct Known {
    std::optional<Result> last;
    std::string host;
    bool isGuest = false, isNewGuest = false;
    void Keep(Keeper& keeper);
  };
  // Lists the people with whom a player belongs together since their last game, and who haven't played with others
  // since then.
  std::set<std::string> TogetherWith(const std::string& player, const std::string& map) const;
  const Result* LastOn(const std::string& player, const std::string& map) const;
  // For each friend who was invited to a table, by their id: the player who has invited them.
  std::map<std::string, std::string> hosts_;
  // Those of them who have come by a link, and of these the ones who haven't played since.
  std::set<std::string> guests_, newGuests_;
  // The last game of each player.
  std::map<std::string, Result> results_;
};

}  // namespace veloria::server
