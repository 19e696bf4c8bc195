#pragma once

#include "engine/Component.h"
#include "tablelist/ListedRoom.h"

namespace veloria {

class BasePlayer;
class Text;
class Translation;

// A running game in the list for spectators. It shows the players, the score, and the winner whom the spectator has
// predicted.
class LiveRoomHelper : public Component {
 public:
  Ref<Object> currentRoundPanel;
  Ref<Translation> currentRound;
  Ref<Object> roomFeeObj;  // the fee of the table, shown if its maker has chosen it
  Ref<Text> roomFee;
  // The fields below are for tables with up to four players, where two teams can play.
  Ref<Object> teamA;
  Ref<Text> teamAscore;
  Ref<Object> teamB;
  Ref<Text> teamBscore;
  Ref<Text> versusObj;
  Ref<Translation> shelemSettings;
  Ref<Object> sarasNarasIconObj;
  Ref<Text> visitorCount;
  Ref<Object> yourPredictPanel;
  Ref<Text> yourPredictTeam;
  std::vector<Ref<BasePlayer>> players;  // the players, in the order of their seats

  // Called with the table when the row is tapped.
  std::function<void(const ListedRoom& room)> join;
  // Announces this table in the lobby's chat. Only moderators can do this.
  std::function<void(const ListedRoom& room)> pin;
  Ref<Object> adminBtn;

  void SetData(const ListedRoom& room);
  void JoinRoom() { join(room_); }
  void OnClickPinLive() { pin(room_); }

  static void Describe(Type& type);

 private:
  void ShowSides();

  ListedRoom room_;
};

}  // namespace veloria
