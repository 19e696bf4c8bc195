#pragma once

#include <map>

#include "engine/Component.h"
#include "games/online/room/RoomView.h"
#include "rooms/TableTalk.h"
#include "rooms/voice/GameVoice.h"

namespace veloria {

// What an online game shows over its table: signs for computer players and bad connections, the player's ping, and the
// emojis and phrases that people send.
class AroundTable : public Component {
 public:
  Ref<TableTalk> talk;
  Ref<GameVoice> voice;
  // The buttons at the table and what its players say; hidden while the result of a round covers it.
  Ref<Object> keys;
  // Calls friends, as long as they can still take a computer player's seat. It has other places at Shelem and Ludo.
  Ref<Object> friendsKey, friendsKeyAbove, friendsKeyBelow;
  Ref<Object> ping;
  Ref<Object> pingBelow;  // the ping label at a lower place, shown instead of the upper one at Ludo tables

  void Show(const RoomView& room, const OnlineGameModeInfo& map);
  void ShowLowConnection(const std::string& playerId, bool isLow);

  void Update() override;
  static void Describe(Type& type);

 private:
  struct Mark {
    std::string playerId;
    bool isBot;
    bool looksLikeBot;  // whether a person is made to look like a computer player, whose profile can't be opened
    bool isSyncing;
    // Whether the local player can report this player's bad connection. At tables with voice chat, only spectators can.
    // Nobody reports residents: such reports would count in their profiles.
    bool canReport;
  };
  void NoteWhoLeaves(const RoomView& room, const std::vector<RoomView::TableSeat>& seats);
  void TellWhoHasLeft();

  std::vector<std::string> people_;  // the ids of the other people who play at this table themselves
  // The ids of those whose leaving the local player has yet to hear of, and when they have left.
  std::map<std::string, double> leavers_;
  std::vector<Mark> marks_;  // the signs for computer players and bad connections that the table has yet to show
  std::string mapId_;
  bool isMember_ = false;  // whether the local player has a seat at the online table, and isn't a spectator
};

}  // namespace veloria
