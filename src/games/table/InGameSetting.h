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
  Ref<Object> leaveWarningTitle;           // warns that the player would lose the game by leaving
  Ref<Object> leaveSettledTitle;           // says that the game is over and paid, so leaving costs nothing
  Ref<Object> leaveWarningTitleCanRejoin;  // says that the player can continue the game later
  Ref<Object> leaveTalkTitle;              // the text for leaving a talk room, where people only talk
  Ref<Object> leaveWarningTitleOnline;     // warns that the player would also lose the entry fee by leaving
  Ref<Object> roomIdObj;                   // the id by which others find a table that a player has created
  Ref<Text> roomIdText;
  Ref<Translation> leaveLabel;

  static inline bool isTalk = false;  // whether the player is in a talk room, where people only talk
  void LeaveTable();
  void CopyRoomId();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
