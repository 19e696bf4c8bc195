#pragma once

#include "engine/Component.h"
#include "online/room/RoomView.h"
#include "rooms/TableTalk.h"
#include "rooms/voice/GameVoice.h"

namespace veloria {

// What lies over the table of an online game: the players' marks, the link, and what people say.
class AroundTable : public Component {
 public:
  Ref<TableTalk> talk;
  Ref<GameVoice> voice;
  Ref<Object> keys;  // hidden while the result of a round lies over the table
  Ref<Object> ping;
  Ref<Object> pingBelow;  // shown instead of the ping above where a player sits there

  void Show(const RoomView& room, const OnlineGameModeInfo& map);
  void ShowLowConnection(const std::string& playerId, bool isLow);

  void Update() override;
  static void Describe(Type& type);

 private:
  struct Mark {
    std::string playerId;
    bool isBot;
    bool looksLikeBot;  // the player has the mark of a computer player, and no profile to be seen
    bool isSyncing;
    bool canReport;  // whether a bad link can be reported; where players talk, only spectators can do so
  };
  std::vector<Mark> marks_;  // marks that the table has yet to show
  std::string mapId_;
  bool isMember_ = false;  // whether the local player plays; spectators have other words
};

}  // namespace veloria
