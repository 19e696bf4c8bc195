#pragma once

#include <map>

#include "chat/MessageData.h"
#include "chat/pins/PinData.h"
#include "engine/Component.h"

namespace veloria {

class Button;
class Image;
class Text;
class Translation;
class VoiceMessage;

// One pin on the screen. What its kind doesn't have is hidden.
class PinRow : public Component {
 public:
  void SetData(const PinData& pin);

  void Act();  // the button: where the pin leads
  void VoteYes() { Vote("yes"); }
  void VoteNo() { Vote("no"); }

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void ShowSouvenirs(const Json* ids);
  void Vote(const char* vote);
  // Asks how the poll stands, now and then, as long as it is seen.
  Routine FollowVotes();
  void AskVotes();
  void ShowVotes(const Json& result);

  PinData pin_;
  MsgProperty link_;
  bool isVoting_ = false;
  Ref<Text> nickName_;
  Ref<Image> verifyImage_;
  Ref<Text> time_;
  Ref<Translation> words_;
  Ref<VoiceMessage> voice_;
  Ref<Object> button_;
  Ref<Text> buttonText_;
  Ref<Object> votes_;
  Ref<Button> yesButton_, noButton_;
  Ref<Text> yesText_, noText_, totalText_;
  Ref<Object> souvenirs_;
};

// The pins above the public chat.
class PinHelper : public Component {
 public:
  // Shows a pin, or hides the one of its kind. The same one again changes nothing.
  void SetPinData(const PinData& pin);
  void UnpinMessage(PinType unpinType);  // None: all
  PinType GetLastPinType() const;

  static void Describe(Type&) {}

 private:
  struct Shown {
    std::string createdAt;
    Ref<PinRow> row;
  };
  std::map<PinType, Shown> pins_;
};

}  // namespace veloria
