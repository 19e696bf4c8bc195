#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;
class Toggle;
class Translation;

// The popup behind the table's menu button: sounds, and the way out with what it costs.
class InGameSetting : public Component {
 public:
  Ref<Translation> title;
  Ref<Toggle> music;
  Ref<Toggle> effects;
  Ref<Object> leaveWarningTitle;           // the game is lost
  Ref<Object> leaveSettledTitle;           // the game is over and paid
  Ref<Object> leaveWarningTitleCanRejoin;  // it can go on later
  Ref<Object> leaveTalkTitle;              // nothing is played there
  Ref<Object> leaveWarningTitleOnline;     // and its fee, too
  Ref<Object> roomIdObj;                   // by it a table of people is known
  Ref<Text> roomIdText;
  Ref<Translation> leaveLabel;

  static inline bool isTalk = false;  // people only talk there
  void LeaveTable();
  void CopyRoomId();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
