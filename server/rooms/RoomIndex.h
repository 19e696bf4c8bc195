#pragma once

#include <unordered_map>

#include "server/rooms/Room.h"

namespace veloria::server {

// All rooms, and in which of them each player has a seat.
class RoomIndex {
 public:
  const auto& All() const { return rooms_; }
  // The room with this id; null when there is none.
  Room* Find(const std::string& id) const {
    const auto room = rooms_.find(id);
    return room == rooms_.end() ? nullptr : room->second.get();
  }
  // The room in which a player has a seat; null when there is none.
  Room* Of(const std::string& player) const {
    const auto id = seats_.find(player);
    Room* const room = id == seats_.end() ? nullptr : Find(id->second);
    return room && room->HasSeat(player) ? room : nullptr;
  }
  Room& Add(std::unique_ptr<Room> room) { return *(rooms_[room->Id()] = std::move(room)); }
  // Notes that a player has a seat in this room, and in no other one.
  void NoteSeat(const std::string& player, const Room& room) { seats_[player] = room.Id(); }
  void Remove(const std::string& id) {
    std::erase_if(seats_, [&](const auto& seat) { return seat.second == id; });
    rooms_.erase(id);
  }

 private:
  std::map<std::string, std::unique_ptr<Room>> rooms_;  // by their ids
  std::unordered_map<std::string, std::string> seats_;  // the id of each player's room
};

}  // namespace veloria::server
