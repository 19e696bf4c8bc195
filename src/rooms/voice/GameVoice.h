#pragma once

#include <set>

#include "games/maps/OnlineGameModeInfo.h"
#include "games/online/room/RoomView.h"
#include "games/online/voice/ChannelVoice.h"
#include "rooms/voice/PlayerVoiceUI.h"

namespace veloria {

// Lets the players of a table talk to each other. On maps with voice chat, each seat shows whether its player can be
// heard, speaks or is muted.
class GameVoice : public ChannelVoice {
 public:
  GameVoice() : ChannelVoice(VoiceType::game) {}

  // Called when the room has changed: lets the player into the table's voice chat, and takes them out when the game is
  // over.
  void Follow(const RoomView& room, const OnlineGameModeInfo& map);
  // Takes the player out of the table's voice chat, because they have left the table.
  void Leave();

  // The room in which the player wants to talk, because they go back there for that, or have just talked with the same
  // people. Their microphone then opens by itself.
  static inline std::string roomToTalk;

  // Called when the player taps the voice sign at a seat. At their own seat this switches their microphone on or off;
  // at another seat it mutes that player, or makes them audible again.
  void Press(const std::string& playerId);
  void Report(const std::string& playerId);

  void Update() override;

 private:
  // The people with whom the player talked to the end of their last game. Until the given time, the player goes on
  // talking at the next table if nobody else sits there.
  struct Talk {
    std::set<std::string> people;
    Clock::time_point until{};
  };

  // Whether the player may speak: among friends, or as a member.
  bool MayTalk() const;

  bool isWithFriends_ = false;
  Talk talk_;
  std::string place_;  // for reports about what a player has said in the voice chat: the text that names the table
  std::vector<Ref<PlayerVoiceUI>> marks_;
};

}  // namespace veloria
