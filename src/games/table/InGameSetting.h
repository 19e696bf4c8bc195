#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;
class Toggle;
class Translation;

// The popup behind the table's menu button: sounds, and the way out with what leaving costs.
class InGameSetting : public Component {
 public:
  Ref<Translation> title;
  Ref<Toggle> music;
  Ref<Toggle> effects;
  Ref<Object> leaveWarningTitle;           // says that the game would be lost
  Ref<Object> leaveSettledTitle;           // says that the game is over and paid
  Ref<Object> leaveWarningTitleCanRejoin;  // says that the game can go on later
  Ref<Object> leaveTalkTitle;              // for tables where people only talk
  Ref<Object> leaveWarningTitleOnline;     // says that the fee would be lost, too
  Ref<Object> roomIdObj;                   // the id by which others find a table that people have made
  Ref<Text> roomIdText;
  Ref<Translation> leaveLabel;

  static inline bool isTalk = false;  // whether people only talk at that table
  void LeaveTable();
  void CopyRoomId();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
