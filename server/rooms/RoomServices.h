#pragma once

#include <array>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <set>

#include "models/room/Players.h"
#include "net/codec/Codec.h"
#include "server/core/VoiceRights.h"
#include "server/rooms/Chance.h"
#include "server/rooms/Companions.h"
#include "server/rooms/PartnerTurns.h"

namespace veloria::models {
struct RoomMetaData;
}

namespace veloria::server {

class KeptRooms;
class Room;

// The rules and prizes that the server's configuration sets for all tables of one map. The player who opens a table
// can't change these rules.
struct MapTerms {
  // --- How the game is played; 0 where the table's owner chooses ---
  int rounds = 0;  // how many rounds a team needs to win the game
  int seats = 0;
  int level = 0;  // the lowest level at which somebody may play on this map
  models::LudoGameType ludoGameType = models::LudoGameType::None;
  // The other maps of the same game, except for those on which players make tables of their own. Such tables have none.
  std::vector<std::string> otherMaps;
  // --- For right guesses, which the server pays ---
  int factor = 0;
  int tickets = 0;
  int lastRound = 0;  // the last round in which spectators can guess who will win the game
  int share = 0;      // a spectator's guess costs the table's entry fee divided by this number; 0 makes guesses free
  // The lowest and the highest entry fee that a player can choose when they open a table. If the fee is fixed,
  // `leastFee` is 0, and `mostFee` is that fee.
  int leastFee = 0;
  int mostFee = 0;
  bool costsTickets = false;  // whether the fee is paid in tickets and not in coins
  // Whether the server seats players who look for a game on this map at any free table. Such tables start their games
  // by themselves, on most maps with computer players in the empty seats.
  bool isSearched = false;
  bool hasComputerPlayers = false;
  // Whether players wait here for members of their own clan. Only residents of that clan sit down at such tables, and
  // only after a while.
  bool isForClan = false;
};

// A free seat for a resident.
struct Vacancy {
  std::string room;
  std::string map;
  // The players at the table who have come by themselves, the first one first. The residents with whom they have just
  // played come along.
  std::vector<std::string> people;
  int level = 0;           // the level that the resident should have
  std::set<int> avatars;   // those of the players at the table; nobody likes to sit opposite their own face
  bool isForClan = false;  // whether the resident must belong to the first player's clan
};

// A resident who takes a free seat.
struct Newcomer {
  models::RoomOnlinePlayer player;
  std::string partner;  // the player whose partner they were in the last game; empty when there is none
};

// A player at a table for two, with their points.
struct Duellist {
  std::string id;  // the player's id; that of a computer player belongs to no account
  std::string name;
  int points = 0;
  bool hasLeft = false;  // whether the player has left for good, so that the computer plays on in their place
};
using Duellists = std::array<Duellist, 2>;

// The functions of the rest of the server that the game rooms call, always on the rooms' thread. All of them must be
// set. None of them waits for the disk: what they write is written soon, and where a room has to know what came of it,
// they return a future, at which the room looks now and then.
struct RoomServices {
  VoiceDoor voices;
  Chance chance = RealChance();
  KeptRooms* kept = nullptr;  // where rooms outlive the services; null where none do
  std::string version = {};   // the version that players' games must have to play in these rooms
  // Keeps a room as it is now. The result is ready when that is safe, with all that the room has brought before. Set by
  // `Rooms`.
  std::function<std::future<void>(Room& room)> keepNow = {};

  // Returns the rules and prizes of a map for games in which a team needs this many rounds to win.
  std::function<MapTerms(const std::string& map, int rounds)> termsOf;
  // Notes that a spectator has paid this many tickets to guess a game's winner. If the room closes before the game is
  // over, the spectator gets the tickets back.
  std::function<void(const std::string& room, const std::string& player, int tickets)> noteGuess;
  // Pays tickets to the spectators who have guessed a game's winner. Called when the game is over.
  std::function<void(const std::string& room, const std::map<std::string, int>& prizes)> settleGuesses;
  // Gives spectators back what they have paid for their guesses. Called when a game has ended without a winner.
  std::function<void(const std::string& room)> returnGuesses;

  // Called when a game for two begins that may count as a duel between clans. Returns for each of the two players
  // whether they play for their clan. `endDuel` reports the result.
  std::function<std::future<std::array<bool, 2>>(const std::string& room, const std::string& map,
                                                 const Duellists& players)>
      beginDuel;
  std::function<void(const std::string& room, const Duellists& players)> endDuel;

  // Finds a resident who is free to sit down at a table; nothing when all of them play. Set by `Rooms`.
  std::function<std::optional<Newcomer>(const Vacancy& seat)> findCompany;
  // The room in which a player has a seat; empty when there is none. Set by `Rooms`.
  std::function<std::string(const std::string& player)> roomOf;
  // Whether a player who enters a room was looking for any free seat, instead of following an invitation. Set by
  // `Rooms`.
  std::function<bool(const std::string& player)> isSeeking;
  // Sends a friend the usual invitation to a table, in the name of a player who waits there for them.
  std::function<void(const std::string& host, const std::string& friendId, const Room& room,
                     const models::RoomMetaData& table)>
      callFriend;
  // Sends a resident's refusal to the person who has invited them to a table. `isPlaying` tells whether the reason is
  // another game.
  std::function<void(const std::string& resident, const std::string& host, bool isPlaying)> decline;

  std::shared_ptr<Companions> companions = std::make_shared<Companions>();
  std::shared_ptr<PartnerTurns> partnerTurns = std::make_shared<PartnerTurns>();

  std::function<bool(const std::string& player, const std::string& other)> areFriends;
  std::function<bool(const std::string& player, const std::string& other)> hasBlocked;
  // Called when the first game begins to which a guest has come by a link of the host. All who have come by it become
  // friends. Returns who gets a day of VIP for that.
  std::function<std::future<std::vector<std::string>>(const std::string& guest, const std::string& host,
                                                      const std::vector<std::string>& others)>
      meet;
  // Whether a friend wants to get invitations from this player.
  std::function<bool(const std::string& host, const std::string& friendId)> mayCall;
  // Lists all members of the player's clan, also the player. Empty when they have none.
  std::function<std::vector<std::string>(const std::string& player)> clanOf;
  // Whether a player is banned from all rooms.
  std::function<bool(const std::string& player)> isBanned;
  // Replaces forbidden words in a text that everybody reads, such as the name of a table.
  std::function<std::string(const std::string& text)> censored;
  // Replaces the name and the badge in the data that a player's game has sent about them by the real ones, so that
  // nobody can pretend to be somebody else.
  std::function<void(const std::string& player, models::RoomOnlinePlayer& profile)> attest;

  // --- For rooms in which people talk ---
  // Whether a player is a moderator; moderators may enter any room at any time, and listen unseen.
  std::function<bool(const std::string& player)> isModerator;
  // Writes the player's real name and badge into one of their messages; false when the player is banned from writing.
  std::function<bool(const std::string& player, net::TextMap& properties)> signs;
  std::function<bool(const std::string& player)> readsEnglish;
  // Whether players can make a gift of exactly this many tickets at a table or in a talk room.
  std::function<bool(int amount)> isOffered;
};

}  // namespace veloria::server
