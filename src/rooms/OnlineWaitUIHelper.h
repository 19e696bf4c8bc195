#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"
#include "ui/Panels.h"

namespace veloria {

class WaitingPlayer;
class Text;
class Translation;

// The waiting room: who has come to the table, and how many are still missing. Lies on its panel. It decides nothing;
// its buttons only ask the server.
class OnlineWaitUIHelper : public Component, public BackListener {
 public:
  std::vector<Ref<WaitingPlayer>> onlinePlayers;             // from the player's own place on, to the right
  std::vector<Ref<WaitingPlayer>> sevenDevilsOnlinePlayers;  // the same at a table of six
  Ref<Object> waitBackButton;
  Ref<Object> startRoomBtn;   // for the creator of a full table
  Ref<Object> friendListBtn;  // while there are free places, or he may give friends those of computer players
  Ref<Translation> waitingRoomName;
  Ref<Translation> waitingRoomCondition;
  Ref<Text> winNumber;
  Ref<Translation> remainingCount;  // or what else is awaited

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
