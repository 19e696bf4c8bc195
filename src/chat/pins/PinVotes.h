#pragma once

#include "engine/Component.h"

namespace veloria {

class Bar;
class Json;
class Text;

// The poll of a pin: two buttons and, after the player's own vote, how all have voted.
class PinVotes : public Component {
 public:
  void VoteYes() { Vote("yes"); }
  void VoteNo() { Vote("no"); }
  void ShowVotes(const Json& result);

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Vote(const char* vote);
  // Asks every few seconds how the poll stands, for as long as it is seen.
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
