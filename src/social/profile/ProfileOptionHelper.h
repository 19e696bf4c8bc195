#pragma once

#include <functional>

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// The small menu that opens at a player's picture in the chat: it offers that player's profile and a private message.
// It closes after a choice or a tap outside of it.
class ProfileOptionHelper : public Component, public BackStep {
 public:
  // Opens the menu beside the player's picture that was tapped.
  static void SetPanel(const Object& anchor, const std::string& playerId, std::function<void()> onPrivateChat);
  void ShowProfile();
  void ShowPrivateChat();
  void Close() { GetObject().SetActive(false); }

  bool StepBack() override;
  static void Describe(Type& type);

 private:
  std::string playerId_;
  std::function<void()> onPrivateChat_;
};

}  // namespace veloria
