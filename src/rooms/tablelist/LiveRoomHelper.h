#pragma once

#include <functional>

#include "engine/Component.h"
#include "rooms/tablelist/ListedRoom.h"

namespace veloria {

class BasePlayer;
class Text;
class Translation;

// A row in the list of games that can be watched. It shows the players, the score, and which team the spectator expects
// to win.
class LiveRoomHelper : public Component {
 public:
  Ref<Object> currentRoundPanel;
  Ref<Translation> currentRound;
  Ref<Object> roomFeeObj;  // shows the table's entry fee, if the player who made the table has chosen it
  Ref<Text> roomFee;
  // The parts below, such as the scores of two teams, are missing in rows for tables with six players.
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
  std::vector<Ref<BasePlayer>> players;  // the pictures of the players at the table, in the order of their seats

  // Called when the player taps this row, to watch the game.
  std::function<void(const ListedRoom& room)> join;
  // Called when a moderator taps the button that announces this game in the public chat.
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
