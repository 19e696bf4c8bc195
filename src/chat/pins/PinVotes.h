#pragma once

#include "engine/Component.h"

namespace veloria {

class Bar;
class Json;
class Text;

// The poll in a notice above the chat: buttons for "yes" and "no". The result appears after the player has voted.
class PinVotes : public Component {
 public:
  void VoteYes() { Vote("yes"); }
  void VoteNo() { Vote("no"); }
  void ShowVotes(const Json& result);

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Vote(const char* vote);
  // Asks the server for the result of the poll every few seconds, while the poll is visible.
  Routine FollowVotes();
  void AskVotes();
  void HidePin();

  bool isVoting_ = false;
  Ref<Object> choice_;
  Ref<Object> result_;
  Ref<Bar> yesBar_, noBar_;
  Ref<Text> totalText_;
};

}  // namespace veloria
