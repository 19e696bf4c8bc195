#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"
#include "online/voice/ChannelVoice.h"
#include "rooms/voice/PlayerVoiceUI.h"

namespace veloria {

// Lets the players of a table talk to each other. On maps with voice chat, each seat shows whether its player can be
// heard, speaks or is muted.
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
  std::string place_;  // the name of the table, which reports about a player's speech contain
  std::vector<Ref<PlayerVoiceUI>> marks_;
};

}  // namespace veloria
