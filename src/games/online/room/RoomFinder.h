#pragma once

#include <functional>
#include <vector>

#include "models/room/RoomCreation.h"
#include "net/realtime/rooms/RealTimeRoom.h"

namespace veloria {

// Finds, lists, creates and joins online rooms. One derived class does this for the room service, another one for the
// match server. The player sees the result of each request on the screen.
class RoomFinder {
 public:
  virtual ~RoomFinder() = default;

  virtual bool IsConnected() const = 0;
  // Joins a room that still waits for players and fits `recipe`, or creates a new one when none fits.
  virtual void FindRandomRoom(models::OnlineGameModeData recipe) = 0;
  // Creates a room with the settings that the player has chosen.
  virtual void CreateRoom(models::OnlineGameModeData recipe) = 0;
  // Whether the last list of rooms contains one with this name. Always false for servers on which several rooms may
  // have the same name.
  virtual bool HasRoom(const std::string& name) const { return false; }
  // Joins the room whose id is in `recipe.roomName`.
  virtual void JoinRoom(models::OnlineGameModeData recipe) = 0;
  // Asks the server for a list of rooms. The answers come in the order of the requests.
  using OnRooms = std::function<void(const std::vector<RealTimeRoomInfo>& rooms)>;
  virtual bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) = 0;
};

}  // namespace veloria
