#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"
#include "online/voice/ChannelVoice.h"
#include "rooms/voice/PlayerVoiceUI.h"

namespace veloria {

// The players of a table talk to each other. Where the map has voices, each seat shows how its player is heard.
class GameVoice : public ChannelVoice {
 public:
  GameVoice() : ChannelVoice(VoiceType::game) {}

  // The room has changed.
  void Follow(const RoomView& room, const OnlineGameModeInfo& map);
  // The table is left.
  void Leave();

  // The player's own microphone, or whether somebody else is heard.
  void Press(const std::string& playerId);
  void Report(const std::string& playerId);

  void Update() override;

 private:
  std::string place_;  // of the table, for reports
  std::vector<Ref<PlayerVoiceUI>> marks_;
};

}  // namespace veloria
