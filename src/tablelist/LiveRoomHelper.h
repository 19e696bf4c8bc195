#pragma once

#include "engine/Component.h"
#include "tablelist/ListedRoom.h"

namespace veloria {

class BasePlayer;
class Text;
class Translation;

// A game that goes on, in the list for spectators: who plays, how it stands, and who the player thinks will win.
class LiveRoomHelper : public Component {
 public:
  Ref<Object> currentRoundPanel;
  Ref<Translation> currentRound;
  Ref<Object> roomFeeObj;  // where the owner of the table chose it
  Ref<Text> roomFee;
  // At tables of up to four, where two sides may meet:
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
  std::vector<Ref<BasePlayer>> players;  // in the order of the table

  // Called with the table when the cell is tapped.
  std::function<void(const ListedRoom& room)> join;
  // Calls the lobby's chat to this table; moderators alone have it.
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
