#pragma once

#include <functional>

#include "games/maps/CustomTable.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/room/OnlineActionsManager.h"
#include "games/online/room/OnlineRoomManager.h"

namespace veloria {

// How a map is played online: the type of its rooms on the server, and the kind of game. The device stores the latter,
// so that the player can return after an interruption.
struct MapKind {
  models::RoomType roomType;
  RejoinGameModeEnum gameMode;
};
MapKind KindOf(const OnlineGameModeInfo& map);

// Reads the rules and the fee of a table that a player has made.
CustomTable TableOf(const models::RoomMetaData& room);

// Brings the player from a chosen map into a room: checks whether they may enter and can pay, and then joins, searches
// or creates a room.
class OnlineGameManager {
 public:
  OnlineGameManager(OnlineCoreManager& core, OnlineRoomManager& room, OnlineActionsManager& actions);

  // Finds rooms on the match server. All other rooms are found through the real-time server. Null if the match server
  // isn't used.
  RoomFinder* matches = nullptr;

  // The map on which the player is playing, or has played last.
  const std::optional<OnlineGameModeInfo>& Info() const { return info_; }

  // Called when the player has tapped a map. Brings them into any free room, or shows the list of the map's rooms if
  // players choose there themselves. If they can't enter, a message tells them why.
  void SelectGameMode(const OnlineGameModeInfo& map);
  // An invitation to a table, from a friend or from a list of running games.
  struct Invitation {
    std::string roomId;
    std::string password;
    int winCondition = 0;
    int fee = 0;
    int playersCount = 0;
    bool onlyWatches = false;  // whether the player only watches the game instead of playing
  };
  void AcceptInvitation(const OnlineGameModeInfo& map, const Invitation& invitation);
  // Whether the player may accept this invitation; if not, a message tells them why.
  bool CheckInvitation(const OnlineGameModeInfo& map, const Invitation& invitation);
  // Shows the list from which the player chooses a room of the chosen game map.
  void RevavIzodaroJoinLobby();
  // Asks the server for the rooms of the chosen game map; the user interface shows their list later. Returns false
  // without a connection.
  bool GetVipRooms();
  // Creates a room for the player on the game map that they have chosen. If they have also chosen rules for their
  // table, `SetCurrentRoomInfo` must be called first.
  void SetCurrentRoomInfo(const CustomTable& table);
  void CreateRoom(const std::string& roomName, const std::string& password, const std::string& bio = {});
  bool IsNameTaken(const std::string& roomName) const { return info_ && FinderOf(*info_).HasRoom(roomName); }
  // Creates a room with this name and password on a game map, and brings the player there.
  void MakeRoom(const OnlineGameModeInfo& map, const std::string& roomName, const std::string& password);
  // Brings the player to a table for the friends with whom they have just played, and calls these there. Friends of
  // whom one is already there find that table.
  void PlayTogether(const OnlineGameModeInfo& map);
  // Joins a room that the player has chosen from the list.
  void JoinRoom(const std::string& roomId, const models::RoomMetaData& room, const std::string& password,
                bool asVisitor = false);
  // Lets a moderator listen secretly in a talk room, without its password.
  void JoinUnseen(const std::string& roomId);

  // Brings the player back to the room of an interrupted game.
  void RejoinRoom(const OnlineGameModeInfo& map);

  // Whether the game is connected to the server; if not, a message tells the player.
  bool CheckConnection() const { return info_ && CheckConnection(*info_); }
  // Whether the player has the paid membership that this game map requires.
  static bool IsEntitled(const OnlineGameModeInfo& map);

 private:
  RoomFinder& FinderOf(const OnlineGameModeInfo& map) const {
    return matches && !map.isRevavIzodaroRoom ? *matches : actions_;
  }
  bool CheckConnection(const OnlineGameModeInfo& map) const;
  // Whether the player may play on this map and could pay this fee; if not, a message tells them.
  bool CheckEntry(const OnlineGameModeInfo& map, int fee);
  // Remembers which game map the player has chosen. Returns false if there is no connection to the server.
  bool Choose(const OnlineGameModeInfo& map);
  bool CheckVip(const OnlineGameModeInfo& map);
  models::OnlineGameModeData Recipe() const;
  // Calls `go`, which brings the player into the room with this id, or into a new one if the id is empty. If they have
  // paid for a seat in another room, asks them first whether they want to return there.
  void Enter(const std::string& roomId, std::function<void()> go);
  void FindRandomRoom();
  enum class Coming { ToPlay, ToWatch, Unseen };
  void Join(models::OnlineGameModeData recipe, Coming coming);
  void OnGameStarted(const RoomView& room);

  OnlineCoreManager& core_;
  OnlineActionsManager& actions_;
  std::optional<OnlineGameModeInfo> info_;
  bool bringsCompany_ = false;  // whether the friends from the player's last game are called to the table
};

}  // namespace veloria
