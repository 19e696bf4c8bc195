#pragma once

#include <functional>
#include <vector>

#include "models/room/RoomCreation.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// The ways into the rooms of one network. What comes of a request is shown to the player.
class RoomFinder {
 public:
  virtual ~RoomFinder() = default;

  virtual bool IsConnected() const = 0;
  // Finds a waiting room of this map, or makes a new one when none fits.
  virtual void FindRandomRoom(models::OnlineGameModeData recipe) = 0;
  // Makes a room of the player's own.
  virtual void CreateRoom(models::OnlineGameModeData recipe) = 0;
  // Whether a room has this name already, as far as the last list told. Only some networks ask for different names.
  virtual bool HasRoom(const std::string& name) const { return false; }
  // Joins the room whose id is the recipe's `roomName`.
  virtual void JoinRoom(models::OnlineGameModeData recipe) = 0;
  // Asks for a list of rooms; answers come in the order of the questions.
  using OnRooms = std::function<void(const std::vector<RealTimeRoomInfo>& rooms)>;
  virtual bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) = 0;
};

}  // namespace veloria
