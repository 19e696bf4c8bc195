#pragma once

#include <array>
#include <map>
#include <memory>

#include "models/room/Players.h"
#include "net/codec/Codec.h"
#include "server/VoiceRights.h"
#include "server/rooms/Chance.h"
#include "server/rooms/Companions.h"

namespace veloria::server {

// What a map promises the people at its tables, such as prizes; the creator of a table can't change it.
struct Promise {
  // --- How the game is played; 0 where the table's owner chooses ---
  int rounds = 0;  // how many rounds a team needs to win the game
  int seats = 0;
  models::LudoGameType ludoGameType = models::LudoGameType::None;
  // --- For right guesses, which the server pays ---
  int factor = 0;
  int tickets = 0;
  int lastRound = 0;  // the last round in which spectators can guess the winner
  int share = 0;      // which part of the table's entry fee a guess costs; 0 when it is free
  // The least and the most entry fee that a table's owner can choose. On maps without that choice the first is 0, and
  // the second is the map's price.
  int leastFee = 0;
  int mostFee = 0;
  // `isSearched` tells whether players who look for a game on this map are brought to any of its tables. Then each
  // table begins by itself, and most of them with computer players.
  bool isSearched = false;
  bool hasComputerPlayers = false;
};

// A player at a table for two, with their points.
struct Duellist {
  std::string id;  // the player's id; that of a computer player belongs to no account
  std::string name;
  int points = 0;
  bool hasLeft = false;  // whether the player has left for good, so that the computer ends their game
};
using Duellists = std::array<Duellist, 2>;

// The functions that rooms need from the rest of the server, called on the rooms' thread. Rooms use all of them, so
// none may be missing.
struct House {
  VoiceDoor voices;
  Chance chance = RealChance();

  // Gives what a map promises its players, for tables where a team needs this many rounds to win.
  std::function<Promise(const std::string& map, int rounds)> promises;
  // Notes that a spectator has paid so many tickets for a guess. They get the tickets back if the room ends before its
  // game does.
  std::function<void(const std::string& room, const std::string& player, int tickets)> noteGuess;
  // Called when a game is over: gives spectators the tickets that they have won by right guesses.
  std::function<void(const std::string& room, const std::map<std::string, int>& prizes)> settleGuesses;

  // Called when a duel on this map begins: returns which of the two players play for their clan. The next function
  // reports the result.
  std::function<std::array<bool, 2>(const std::string& room, const std::string& map, const Duellists& players)>
      beginDuel;
  std::function<void(const std::string& room, const Duellists& players)> endDuel;

  // Lets a computer-run player answer an invitation: they can't come now, or don't want to.
  std::function<void(const std::string& resident, const std::string& host, bool isPlaying)> decline;

  std::shared_ptr<Companions> companions = std::make_shared<Companions>();

  // Whether a player is banned from all rooms.
  std::function<bool(const std::string& player)> isBanned;
  // Writes the player's real name and badge into the description that their game has sent.
  std::function<void(const std::string& player, models::RoomOnlinePlayer& profile)> attest;

  // --- For rooms in which people talk ---
  // Whether a player is a moderator; moderators may enter any room at any time, and listen unseen.
  std::function<bool(const std::string& player)> isModerator;
  // Writes the player's real name and badge into one of their messages; false when the player is banned from writing.
  std::function<bool(const std::string& player, net::TextMap& properties)> signs;
  std::function<bool(const std::string& player)> readsEnglish;
  // Whether spectators may give a table exactly this many tickets.
  std::function<bool(int amount)> isOffered;
};

}  // namespace veloria::server
