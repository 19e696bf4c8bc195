#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;
class Toggle;
class Translation;

// The popup behind the table's menu button: the sound settings, and the button for leaving the game, with a warning of
// what the player would lose.
class InGameSetting : public Component {
 public:
  Ref<Translation> title;
  Ref<Toggle> music;
  Ref<Toggle> effects;
  Ref<Object> leaveWarningTitle;  // in the popup for leaving the table: warns that the player would lose the game
  // Says that the game is over and its prize was paid, so that the player loses nothing by leaving.
  Ref<Object> leaveSettledTitle;
  // In the popup for leaving the table: says that the player can continue the game later.
  Ref<Object> leaveWarningTitleCanRejoin;
  // In the popup for leaving the table: the text for talk rooms, where people only talk.
  Ref<Object> leaveTalkTitle;
  // In the popup for leaving the table: warns that the player would lose the game and its entry fee.
  Ref<Object> leaveWarningTitleOnline;
  // Shows the id of a table that a player has created; friends need it to find the table.
  Ref<Object> roomIdObj;
  Ref<Text> roomIdText;
  Ref<Translation> leaveLabel;

  static inline bool isTalk = false;  // whether the player is in a talk room, where people only talk
  void LeaveTable();
  void CopyRoomId();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
