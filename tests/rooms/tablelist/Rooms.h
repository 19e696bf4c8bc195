#pragma once

#include <algorithm>

#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"
#include "models/room/Spectators.h"
#include "net/realtime/rooms/RealTimeRoom.h"

namespace veloria {

inline models::RoomOnlinePlayer Person(const std::string& id, models::OnlinePlayerType type) {
  return {.playerId = id, .name = id, .playerType = type, .playerState = models::OnlinePlayerState::Synced};
}

// An entry for a test's list of online tables. Unless the test changes it, it is a table of Hokm with these players and
// with places for spectators.
struct SomeRoom {
  std::string id;
  models::RoomMetaData meta;
  models::RoomPlayersData players;
  models::RoomRoundData round;
  models::RoomPlayerPredictionData predictions;
  models::MapType game = models::MapType::Hokm;
  int places = 15;
  // Whether the player has been at this table before, so that they can enter it without the password.
  bool isKnown = false;

  SomeRoom(std::string id, models::RoomState state, const std::vector<std::string>& people, int visitors = 0)
      : id(std::move(id)) {
    meta.roomName = this->id;
    meta.roomState = state;
    meta.playersCount = 4;
    for (const std::string& name : people) {
      players.onlinePlayers.push_back(Person(name, models::OnlinePlayerType::Player));
    }
    if (state >= models::RoomState::Preparing) meta.orderedRoomOnlinePlayers = players.onlinePlayers;
    for (int i = 0; i < visitors; ++i) {
      players.onlinePlayers.push_back(Person("visitor" + std::to_string(i), models::OnlinePlayerType::Visitor));
    }
  }
  // Replaces this player by a computer player.
  SomeRoom& Without(const std::string& player) {
    for (auto& person : players.onlinePlayers) {
      if (person.playerId == player) person.playerType = models::OnlinePlayerType::Bot;
    }
    return *this;
  }

  operator RealTimeRoomInfo() const {
    RealTimeRoomInfo room;
    room.id = id;
    room.playerCount = static_cast<int>(std::ranges::count_if(
        players.onlinePlayers, [](const auto& player) { return player.playerType != models::OnlinePlayerType::Bot; }));
    room.isPrivate = !meta.roomPassword.empty() && !isKnown;
    room.maxPlayer = static_cast<std::uint8_t>(places);
    room.properties = {{"room_meta_data", models::Serialize(meta)},
                       {"room_players_data", models::Serialize(players)},
                       {"room_round_data", models::Serialize(round)},
                       {"room_players_prediction_data", models::Serialize(predictions)},
                       {"category_type", std::to_string(static_cast<int>(game))}};
    return room;
  }
};

}  // namespace veloria
