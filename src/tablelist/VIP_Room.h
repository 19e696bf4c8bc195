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
  Ref<Object> ownGame;  // a golden background
  Ref<Image> stateIcon;
  Ref<Translation> stateText;
  Ref<Translation> shelemSettings;
  Ref<Object> friendlyIcon;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> predictPanel;
  Ref<Text> predictTeamName;
  std::vector<Ref<Object>> places;       // an empty place shows that a player is missing
  std::vector<Ref<BasePlayer>> players;  // the players on these places

  // Called with the table when the row is tapped.
  std::function<void(const ListedRoom& room)> join;
  // Lets moderators enter without being seen. Empty for others, and for rooms where this isn't possible.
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
