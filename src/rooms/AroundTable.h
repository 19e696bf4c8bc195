#pragma once

#include "engine/Component.h"
#include "online/room/RoomView.h"
#include "rooms/TableTalk.h"
#include "rooms/voice/GameVoice.h"

namespace veloria {

// What lies over the table while people play there: their marks, the link, and what they say.
class AroundTable : public Component {
 public:
  Ref<TableTalk> talk;
  Ref<GameVoice> voice;
  Ref<Object> keys;  // hidden while the result of a round lies over the table
  Ref<Object> ping;
  Ref<Object> pingBelow;  // in its place where a player sits there

  void Show(const RoomView& room, const OnlineGameModeInfo& map);
  void ShowLowConnection(const std::string& playerId, bool isLow);

  void Update() override;
  static void Describe(Type& type);

 private:
  struct Mark {
    std::string playerId;
    bool isBot;
    bool looksLikeBot;  // has its mark, and no profile to be seen
    bool isSyncing;
    bool canReport;  // that his link is bad; where players talk, only spectators can
  };
  std::vector<Mark> marks_;  // that the table has yet to show
  std::string mapId_;
  bool isMember_ = false;  // spectators have other words
};

}  // namespace veloria
