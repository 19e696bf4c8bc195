#pragma once

#include "server/rooms/RoomIndex.h"

namespace veloria::server {

// A table at which residents play without end: when one game is over, the next one begins.
struct RunningTable {
  std::string type;  // the class of rooms to which the table belongs; it decides which game is played
  net::RoomOption option;
  std::size_t seats = 0;
  // The chat lines of the residents in a talk room; null for tables where a game is played.
  std::shared_ptr<const talk::Phrases> phrases;
};

// Decides where residents sit: at tables where they play among themselves, or as company at people's tables.
class ResidentSeats {
 public:
  using Resident = models::RoomOnlinePlayer;
  using Players = std::vector<Resident>;

  ResidentSeats(Audience& audience, const RoomServices& services, RoomIndex& rooms)
      : audience_(audience), services_(services), rooms_(rooms) {}

  // --- Among themselves ---
  // Lets residents play at these tables without end, so that there is always a game to watch.
  void KeepRunning(std::vector<RunningTable> tables, Players residents);
  // Begins the next game wherever one is over. Called regularly.
  void BeginNextGames();
  // The table at which a resident plays without end; null when there is none.
  const RunningTable* TableOf(const std::string& resident) const;
  // The residents who play among themselves in this room.
  Players PlayersOf(const Room& room) const;
  // Notes that these residents play on in a room that has outlived the services.
  void Resume(const Room& room, Players people) { resumed_.try_emplace({room.Type(), room.Map()}, room.Id(), people); }

  // --- With people ---
  // Finds a resident who is free to take a seat at a table.
  std::optional<Newcomer> FindCompany(const Vacancy& seat);
  // Invites a resident to the host's room. They come, or answer that they can't. False when this player is no resident.
  bool Invite(const std::string& player, const std::string& host);
  // The room in which a resident plays with people, or to which they are on their way; null when there is none.
  const Room* VisitedBy(const std::string& resident) const;

 private:
  struct Running {
    RunningTable table;
    std::string room;
    Players players;
  };
  // The last time that a resident has played with people.
  struct Visit {
    std::string room;
    int number = 0;  // all such visits are counted; 0 for whoever hasn't played with people yet
  };

  // Finds a resident from the last game of the people at this table, who plays on with them.
  std::optional<Newcomer> FindFormerMate(const Vacancy& seat);
  // Finds somebody who rests: a friend of these people, or else one of their level who hasn't come to people for long.
  std::optional<Newcomer> FindResting(const Vacancy& seat);
  // Finds a resident of the first player's clan, who may even play among residents now.
  std::optional<Newcomer> FindClanMate(const Vacancy& seat);
  void NoteVisit(const std::string& resident, const std::string& room) { visits_[resident] = {room, ++lastVisit_}; }
  // Whether a resident sits at a table with a game, instead of talking or resting.
  bool IsPlaying(const std::string& resident) const;

  Audience& audience_;
  const RoomServices& services_;
  RoomIndex& rooms_;
  std::vector<Running> running_;
  // By their class and map: those rooms which have outlived the services, and who plays there.
  std::map<std::pair<std::string, std::string>, std::pair<std::string, Players>> resumed_;
  Players residents_;
  Players resting_;  // those who don't play among themselves
  std::map<std::string, Visit> visits_;
  int lastVisit_ = 0;
};

}  // namespace veloria::server
