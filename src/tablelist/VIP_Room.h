#pragma once

#include "engine/Component.h"
#include "tablelist/ListedRoom.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// A row in the list of tables. It shows who waits at the table, or the player's own game that continues without them.
class VIP_Room : public Component {
 public:
  Ref<Text> roomNameTxt;
  Ref<Object> passwordLock;
  Ref<Object> ownGame;  // a golden background, shown behind the player's own game
  Ref<Image> stateIcon;
  Ref<Translation> stateText;
  Ref<Translation> shelemSettings;
  Ref<Object> friendlyIcon;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> predictPanel;
  Ref<Text> predictTeamName;
  std::vector<Ref<Object>> places;       // the seats of the table; an empty one shows that a player is missing
  std::vector<Ref<BasePlayer>> players;  // the players on the seats that are taken

  // Called with the table when the row is tapped.
  std::function<void(const ListedRoom& room)> join;
  // Called when a moderator enters the room without being seen. Empty for other players, and for rooms where this isn't
  // possible.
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
