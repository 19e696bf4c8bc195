#pragma once

#include "maps/CustomTable.h"
#include "online/core/RejoinRecord.h"
#include "online/room/OnlineActionsManager.h"
#include "online/room/OnlineRoomManager.h"

namespace veloria {

// The kind of rooms that a map is played in, and how the device remembers it.
struct MapKind {
  models::RoomType roomType;
  RejoinGameModeEnum gameMode;
};
MapKind KindOf(const OnlineGameModeInfo& map);

// How its owner has settled a custom room.
CustomTable TableOf(const models::RoomMetaData& room);

// Brings the player from a chosen map to its room: whether he may enter, what he has to pay, and which way leads in.
class OnlineGameManager {
 public:
  OnlineGameManager(OnlineCoreManager& core, OnlineRoomManager& room, OnlineActionsManager& actions);

  // The way to maps that don't belong to the room service, if there is one.
  RoomFinder* matches = nullptr;

  // The map that is being played, or was last.
  const std::optional<OnlineGameModeInfo>& Info() const { return info_; }

  // The tap on a map's card. He gets into a random room, or to the list of rooms where people choose theirs; whatever
  // keeps him out is told.
  void SelectGameMode(const OnlineGameModeInfo& map);
  // To a friend's table, or to one that was seen elsewhere.
  struct Invitation {
    std::string roomId;
    std::string password;
    int winCondition = 0;
    int fee = 0;
    int playersCount = 0;
    bool onlyWatches = false;  // his level opens no seat there, or he wants none
  };
  void AcceptInvitation(const OnlineGameModeInfo& map, const Invitation& invitation);
  // Whether he could; if not, he is told why.
  bool MayAccept(const OnlineGameModeInfo& map, const Invitation& invitation);
  // Shows the list of the chosen map's rooms.
  void RevavIzodaroJoinLobby();
  // Asks for these rooms, which the screens then show. False without a connection.
  bool GetVipRooms();
  // Makes a room of the player's own on the chosen map. Custom maps are played as he has settled it before.
  void SetCurrentRoomInfo(const CustomTable& table);
  void CreateRoom(const std::string& roomName, const std::string& password, const std::string& bio = {});
  bool IsNameTaken(const std::string& roomName) const { return info_ && FinderOf(*info_).HasRoom(roomName); }
  // The same on a map that wasn't chosen before.
  void MakeRoom(const OnlineGameModeInfo& map, const std::string& roomName, const std::string& password);
  // Joins one of the list.
  void JoinRoom(const std::string& roomId, const models::RoomMetaData& room, const std::string& password,
                bool asVisitor = false);
  // Lets a moderator listen in a room to talk in, without its password and without anybody knowing.
  void JoinUnseen(const std::string& roomId);

  // The way back to the room of an interrupted game.
  void RejoinRoom(const OnlineGameModeInfo& map);

  // Without a connection the player is told so.
  bool CheckConnection() const { return info_ && CheckConnection(*info_); }
  // Whether the player holds the membership that a map asks for.
  static bool IsEntitled(const OnlineGameModeInfo& map);

 private:
  RoomFinder& FinderOf(const OnlineGameModeInfo& map) const {
    return matches && !map.isRevavIzodaroRoom ? *matches : actions_;
  }
  bool CheckConnection(const OnlineGameModeInfo& map) const;
  // Whether he may come in, and could pay that much; if not, he is told.
  bool CheckEntry(const OnlineGameModeInfo& map, int fee);
  // Notes the choice. False when there is no connection.
  bool Choose(const OnlineGameModeInfo& map);
  bool CheckVip(const OnlineGameModeInfo& map);
  models::OnlineGameModeData Recipe() const;
  // Goes into that room, or a new one, unless he would rather come back to a seat that he has paid elsewhere.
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
