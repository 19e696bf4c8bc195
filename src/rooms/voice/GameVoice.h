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

  // Begins or ends the talk among the players, as the state of the room asks for.
  void Follow(const RoomView& room, const OnlineGameModeInfo& map);
  // Ends the talk for this player, since they have left the table.
  void Leave();

  // Called when the player taps the voice mark at a seat: opens or closes their own microphone, or mutes the person
  // there.
  void Press(const std::string& playerId);
  void Report(const std::string& playerId);

  void Update() override;

 private:
  std::string place_;  // the name of the table, for reports
  std::vector<Ref<PlayerVoiceUI>> marks_;
};

}  // namespace veloria
