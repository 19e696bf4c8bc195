#pragma once

#include <functional>

#include "engine/Component.h"
#include "rooms/tablelist/ListedRoom.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// A row in the list of tables. It shows who is waiting at a table. The row can also stand for the player's own
// unfinished game, to which they can return.
class VIP_Room : public Component {
 public:
  Ref<Text> roomNameTxt;
  Ref<Object> passwordLock;
  Ref<Object> ownGame;  // the golden background of the row with the player's own unfinished game
  Ref<Image> stateIcon;
  Ref<Translation> stateText;
  Ref<Translation> shelemSettings;
  Ref<Object> friendlyIcon;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> predictPanel;
  Ref<Text> predictTeamName;
  std::vector<Ref<Object>> places;       // the places for the players' pictures; an empty place shows a free seat
  std::vector<Ref<BasePlayer>> players;  // in the list of tables: the pictures of the players at this table

  // Called when the player taps this row, to join the table.
  std::function<void(const ListedRoom& room)> join;
  // Called when a moderator enters the table without being seen by the players. Empty if the player isn't a moderator,
  // or if this isn't possible here.
  std::function<void(const ListedRoom& room)> joinUnseen;

  virtual void SetData(const ListedRoom& room);
  void JoinRoom() { join(room_); }

  static void Describe(Type& type);

 protected:
  ListedRoom room_;

 private:
  void ShowPeople();
  void ShowState();
  void ShowRules();
};

}  // namespace veloria
