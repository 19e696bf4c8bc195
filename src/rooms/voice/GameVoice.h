#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"
#include "online/voice/ChannelVoice.h"
#include "rooms/voice/PlayerVoiceUI.h"

namespace veloria {

// Lets the players of a table talk to each other. On maps with voices, each seat shows how its player is heard.
class GameVoice : public ChannelVoice {
 public:
  GameVoice() : ChannelVoice(VoiceType::game) {}

  // Follows a change of the room.
  void Follow(const RoomView& room, const OnlineGameModeInfo& map);
  // Ends the talk, since the player has left the table.
  void Leave();

  // The mark at this player's seat was tapped: opens or closes the local player's own microphone, or mutes somebody
  // else.
  void Press(const std::string& playerId);
  void Report(const std::string& playerId);

  void Update() override;

 private:
  std::string place_;  // the name of the table, for reports
  std::vector<Ref<PlayerVoiceUI>> marks_;
};

}  // namespace veloria
