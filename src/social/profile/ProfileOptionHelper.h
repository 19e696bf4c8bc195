#pragma once

#include <functional>

#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

// The small menu beside a face in the chat: it offers that player's profile and a private answer. Either choice closes
// the menu, and so does a tap anywhere else.
class ProfileOptionHelper : public Component, public BackStep {
 public:
  // Opens the menu at the face that was tapped.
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
