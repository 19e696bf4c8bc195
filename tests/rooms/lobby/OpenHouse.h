#pragma once

#include <functional>
#include <string>
#include <vector>

#include "games/maps/OnlineDoor.h"

namespace veloria {

// Replaces the connection to the online server in tests. It lets every player into the lobby, so that the tests can
// look around there.
class OpenHouse : public OnlinePlay {
 public:
  OpenHouse() { OnlineDoor::play = this; }

  void ConnectToLobby(std::function<void()> goOn) override {
    OnlineDoor::opened.Invoke();
    if (goOn) goOn();
  }
  void OpenCategory(const std::string& serverId, std::function<void()> onReady) override { onReady(); }
  void OpenMap(const OnlineGameModeInfo& map) override { entered.push_back(map.id); }
  void OpenPrivateMap(const OnlineGameModeInfo& map, const std::string& serverId) override {}
  void MakeRoom(const OnlineGameModeInfo& map, const std::string& serverId, const OwnRoom& room) override {}
  void PlayAgain(const OnlineGameModeInfo& map, const std::string& serverId, const NextRoom& next) override {}

  std::vector<std::string> entered;  // the ids of the kinds of online table that the player has entered
};

}  // namespace veloria
