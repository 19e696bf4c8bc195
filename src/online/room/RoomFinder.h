#pragma once

#include <functional>
#include <vector>

#include "models/room/RoomCreation.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// The ways into the rooms of one network. What comes of a wish is shown.
class RoomFinder {
 public:
  virtual ~RoomFinder() = default;

  virtual bool IsConnected() const = 0;
  // A waiting room of this map, or a new one when none fits.
  virtual void FindRandomRoom(models::OnlineGameModeData recipe) = 0;
  // A room of the player's own making.
  virtual void CreateRoom(models::OnlineGameModeData recipe) = 0;
  // Whether a room is called so already, as far as the last list told. Only some networks mind.
  virtual bool HasRoom(const std::string& name) const { return false; }
  // The room whose id is the recipe's `roomName`.
  virtual void JoinRoom(models::OnlineGameModeData recipe) = 0;
  // Asks for a list of rooms; answers come in the order of the questions.
  using OnRooms = std::function<void(const std::vector<RealTimeRoomInfo>& rooms)>;
  virtual bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) = 0;
};

}  // namespace veloria
