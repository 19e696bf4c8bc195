#pragma once

#include "engine/Component.h"
#include "tablelist/ListedRoom.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// A row of the list of tables: who waits there, or the player's own game that goes on without him.
class VIP_Room : public Component {
 public:
  Ref<Text> roomNameTxt;
  Ref<Object> passwordLock;
  Ref<Object> ownGame;  // the golden ground
  Ref<Image> stateIcon;
  Ref<Translation> stateText;
  Ref<Translation> shelemSettings;
  Ref<Object> friendlyIcon;
  Ref<Object> sarasNarasIconObj;
  Ref<Object> predictPanel;
  Ref<Text> predictTeamName;
  std::vector<Ref<Object>> places;       // an empty one shows that somebody is missing
  std::vector<Ref<BasePlayer>> players;  // on the places

  // Called with the table when the row is tapped.
  std::function<void(const ListedRoom& room)> join;
  // A moderator's own way in; empty for others, and where there is none.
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
