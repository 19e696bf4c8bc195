#pragma once

#include "engine/Component.h"
#include "online/room/RoomView.h"
#include "rooms/TableTalk.h"
#include "rooms/voice/GameVoice.h"

namespace veloria {

// What an online game shows over its table: marks for computer players and bad connections, the player's ping, and what
// people say.
class AroundTable : public Component {
 public:
  Ref<TableTalk> talk;
  Ref<GameVoice> voice;
  Ref<Object> keys;  // the buttons at the table; hidden while the result of a round covers it
  Ref<Object> ping;
  Ref<Object> pingBelow;  // a second label for the ping, shown instead of the upper one where a player sits there

  void Show(const RoomView& room, const OnlineGameModeInfo& map);
  void ShowLowConnection(const std::string& playerId, bool isLow);

  void Update() override;
  static void Describe(Type& type);

 private:
  struct Mark {
    std::string playerId;
    bool isBot;
    bool looksLikeBot;  // whether a person is shown as a computer player, without a profile to look at
    bool isSyncing;
    // whether this player's bad connection can be reported; at tables where players talk, only by spectators
    bool canReport;
  };
  std::vector<Mark> marks_;  // marks for computer players and bad connections that the table has yet to show
  std::string mapId_;
  bool isMember_ = false;  // whether the local player has a seat, and doesn't only watch
};

}  // namespace veloria
