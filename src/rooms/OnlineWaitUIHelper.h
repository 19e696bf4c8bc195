#pragma once

#include "games/maps/OnlineGameModeInfo.h"
#include "games/online/room/RoomView.h"
#include "ui/Panels.h"

namespace veloria {

class WaitingName;
class WaitingPlayer;
class Text;
class Translation;

// The waiting room of a table: shows which players have come, and how many are still missing. The server decides
// everything; the buttons only send it requests.
class OnlineWaitUIHelper : public Component, public BackListener {
 public:
  // The players' places in the waiting room of a table for up to four, beginning with the local player's and going to
  // the right.
  std::vector<Ref<WaitingPlayer>> onlinePlayers;
  // The players' places in the waiting room of a table for six, beginning with the local player's and going to the
  // right.
  std::vector<Ref<WaitingPlayer>> sevenDevilsOnlinePlayers;
  Ref<Object> waitBackButton;
  Ref<Object> startRoomBtn;  // the button that starts the game; the room's creator sees it when the table is full
  Ref<Object> stopButton;    // no longer waits for the friends to whom the player has sent a link
  // The button that opens the list of friends. It is shown while there are free seats, or while friends may take the
  // seats of computer players.
  Ref<Object> friendListBtn;
  Ref<Translation> waitingRoomName;
  Ref<Translation> waitingRoomCondition;
  Ref<Text> winNumber;
  // The text that tells who is awaited, how many players are missing, or what else the room is waiting for.
  Ref<Translation> remainingCount;

  Ref<WaitingName> ownName;

  void Show(const RoomView& room, const OnlineGameModeInfo& map);

  void OnClickStartRoom();
  void StopWaiting();
  void OnLeaveGameButtonClicked();
  void OnBack() override { OnLeaveGameButtonClicked(); }

  static void Describe(Type& type);

 private:
  void SetWaitingRoomData(const OnlineGameModeInfo& map);
  void SetRemainingPlayers(const RoomView& room, bool isForClan);
};

}  // namespace veloria
