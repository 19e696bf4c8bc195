#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"
#include "ui/Panels.h"

namespace veloria {

class WaitingPlayer;
class Text;
class Translation;

// The waiting room: who has come to the table, and how many are still missing. Lies on its panel. The server decides
// everything here; the buttons only ask it.
class OnlineWaitUIHelper : public Component, public BackListener {
 public:
  // The players' places in the waiting room of a table for up to four, beginning with the local player's and going to
  // the right.
  std::vector<Ref<WaitingPlayer>> onlinePlayers;
  // the players' places in the waiting room of a table for six, in the same order
  std::vector<Ref<WaitingPlayer>> sevenDevilsOnlinePlayers;
  Ref<Object> waitBackButton;
  Ref<Object> startRoomBtn;  // shown to the creator of a full table
  // The button that opens the list of friends. It is shown while there are free seats, or while friends may take the
  // seats of computer players.
  Ref<Object> friendListBtn;
  Ref<Translation> waitingRoomName;
  Ref<Translation> waitingRoomCondition;
  Ref<Text> winNumber;
  Ref<Translation> remainingCount;  // how many players are missing, or what else is awaited

  void Show(const RoomView& room, const OnlineGameModeInfo& map);

  void OnClickStartRoom();
  void OnLeaveGameButtonClicked();
  void OnBack() override { OnLeaveGameButtonClicked(); }

  void Awake() override;
  static void Describe(Type& type);

 private:
  void SetWaitingRoomData(const OnlineGameModeInfo& map);
  void SetRemainingPlayers(const RoomView& room);
};

}  // namespace veloria
