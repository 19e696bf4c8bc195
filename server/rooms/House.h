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

// What a map promises the people at its tables, whatever a table's creator says of it.
struct Promise {
  // --- How it is played; 0 where the table's owner chooses ---
  int rounds = 0;  // that win
  int seats = 0;
  models::LudoGameType ludoGameType = models::LudoGameType::None;
  // --- For right guesses, which the server pays ---
  int factor = 0;
  int tickets = 0;
  int lastRound = 0;  // in which it takes guesses
  int share = 0;      // which part of the table's fee a guess costs; 0 when it's free
  // Between these its owner chooses the table's fee; on other maps the first is 0, and the second what they cost.
  int leastFee = 0;
  int mostFee = 0;
  // Whoever searches the map comes to any of its tables, so each begins by itself, and most with computer players.
  bool isSearched = false;
  bool hasComputerPlayers = false;
};

// Somebody at a table for two, and his points.
struct Duellist {
  std::string id;  // a computer player's belongs to nobody
  std::string name;
  int points = 0;
  bool hasLeft = false;  // for good, so that the computer ends his game
};
using Duellists = std::array<Duellist, 2>;

// What rooms need from whoever makes them, called on their thread. They rely on each of these, so none may be missing.
struct House {
  VoiceDoor voices;
  Chance chance = RealChance();

  // By the map and the rounds that win there.
  std::function<Promise(const std::string& map, int rounds)> promises;
  // A spectator has paid so many tickets for a guess. They come back if the room ends before its game does.
  std::function<void(const std::string& room, const std::string& player, int tickets)> noteGuess;
  // The game is over: brings the tickets that were won by right guesses, by spectator.
  std::function<void(const std::string& room, const std::map<std::string, int>& prizes)> settleGuesses;

  // Clans hear of duels in their name. A game begins on that map: returns which of them play for their clan's cups.
  std::function<std::array<bool, 2>(const std::string& room, const std::string& map, const Duellists& players)>
      beginDuel;
  std::function<void(const std::string& room, const Duellists& players)> endDuel;

  // A resident tells a player who has called her that she can't come now, or doesn't want to.
  std::function<void(const std::string& resident, const std::string& host, bool isPlaying)> decline;

  std::shared_ptr<Companions> companions = std::make_shared<Companions>();

  // Whether a player may not come into any room.
  std::function<bool(const std::string& player)> isBanned;
  // Puts the name and the badge that he really has into how somebody presents himself.
  std::function<void(const std::string& player, models::RoomOnlinePlayer& profile)> attest;

  // --- Where people talk ---
  // Moderators come in whenever they want, and listen unseen.
  std::function<bool(const std::string& player)> isModerator;
  // Puts the name and the badge that he really has into a line of his; false when he may not write.
  std::function<bool(const std::string& player, net::TextMap& properties)> signs;
  std::function<bool(const std::string& player)> readsEnglish;
  // Whether tickets are given in such amounts.
  std::function<bool(int amount)> isOffered;
};

}  // namespace veloria::server
