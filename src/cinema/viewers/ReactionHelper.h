#pragma once

#include <functional>

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// Asks the player after a film whether they liked it.
class ReactionHelper : public Component, public BackListener {
 public:
  // `onReactionDone` is called with true if the player's like was counted.
  void Init(int contentId, std::function<void(bool)> onReactionDone);
  void OnClickLike();
  void OnClickDislike();
  void OnBack() override { OnClickDislike(); }
  static void Describe(Type& type);

 private:
  int contentId_ = 0;
  std::function<void(bool)> onReactionDone_;
};

}  // namespace veloria
