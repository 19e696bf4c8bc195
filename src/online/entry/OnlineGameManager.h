#pragma once

#include "maps/CustomTable.h"
#include "online/core/RejoinRecord.h"
#include "online/room/OnlineActionsManager.h"
#include "online/room/OnlineRoomManager.h"

namespace veloria {

// The kind of rooms in which a map is played, and the name by which the device remembers that kind.
struct MapKind {
  models::RoomType roomType;
  RejoinGameModeEnum gameMode;
};
MapKind KindOf(const OnlineGameModeInfo& map);

// Reads the rules and the fee that the owner of a custom room has chosen.
CustomTable TableOf(const models::RoomMetaData& room);

// Brings the player from a chosen map to its room: checks whether they may enter and can pay, and picks the way that
// leads in.
class OnlineGameManager {
 public:
  OnlineGameManager(OnlineCoreManager& core, OnlineRoomManager& room, OnlineActionsManager& actions);

  // The way to rooms on the match server, which don't belong to the room service; null without one.
  RoomFinder* matches = nullptr;

  // The map that is being played, or was played last.
  const std::optional<OnlineGameModeInfo>& Info() const { return info_; }

  // The player has tapped a map's card. They get into a random room, or to the list of rooms where people choose
  // theirs; if something keeps them out, they are told what.
  void SelectGameMode(const OnlineGameModeInfo& map);
  // An invitation to a table: by a friend, or to one that the player saw elsewhere.
  struct Invitation {
    std::string roomId;
    std::string password;
    int winCondition = 0;
    int fee = 0;
    int playersCount = 0;
    bool onlyWatches = false;  // whether the player's level opens no seat at the table, or they want none
  };
  void AcceptInvitation(const OnlineGameModeInfo& map, const Invitation& invitation);
  // Whether the player could accept this invitation; if not, they are told why.
  bool MayAccept(const OnlineGameModeInfo& map, const Invitation& invitation);
  // Shows the list of rooms for the chosen map.
  void RevavIzodaroJoinLobby();
  // Asks the server for the list of rooms for the chosen map, which the screens then show. False without a connection.
  bool GetVipRooms();
  // Makes a room of the player's own on the chosen map. On a custom map `SetCurrentRoomInfo` settles the game first.
  void SetCurrentRoomInfo(const CustomTable& table);
  void CreateRoom(const std::string& roomName, const std::string& password, const std::string& bio = {});
  bool IsNameTaken(const std::string& roomName) const { return info_ && FinderOf(*info_).HasRoom(roomName); }
  // Makes a room of the player's own on a map that they haven't chosen before.
  void MakeRoom(const OnlineGameModeInfo& map, const std::string& roomName, const std::string& password);
  // Joins a room that the player has chosen from the list.
  void JoinRoom(const std::string& roomId, const models::RoomMetaData& room, const std::string& password,
                bool asVisitor = false);
  // Lets a moderator listen in a talk room, without its password and without anybody knowing.
  void JoinUnseen(const std::string& roomId);

  // Leads back to the room of an interrupted game.
  void RejoinRoom(const OnlineGameModeInfo& map);

  // Whether there is a connection; if not, the player is told.
  bool CheckConnection() const { return info_ && CheckConnection(*info_); }
  // Whether the player holds the membership that a map asks for.
  static bool IsEntitled(const OnlineGameModeInfo& map);

 private:
  RoomFinder& FinderOf(const OnlineGameModeInfo& map) const {
    return matches && !map.isRevavIzodaroRoom ? *matches : actions_;
  }
  bool CheckConnection(const OnlineGameModeInfo& map) const;
  // Whether the player may enter the map and could pay this fee; if not, they are told.
  bool CheckEntry(const OnlineGameModeInfo& map, int fee);
  // Notes which map the player has chosen. False when there is no connection.
  bool Choose(const OnlineGameModeInfo& map);
  bool CheckVip(const OnlineGameModeInfo& map);
  models::OnlineGameModeData Recipe() const;
  // Leads the player into a room, or into a new one when the id is empty, unless they would rather come back to a seat
  // that they have paid for elsewhere.
  void Enter(const std::string& roomId, std::function<void()> go);
  void FindRandomRoom();
  enum class Coming { ToPlay, ToWatch, Unseen };
  void Join(models::OnlineGameModeData recipe, Coming coming);
  void OnGameStarted(const RoomView& room);

  OnlineCoreManager& core_;
  OnlineActionsManager& actions_;
  std::optional<OnlineGameModeInfo> info_;
};

}  // namespace veloria
