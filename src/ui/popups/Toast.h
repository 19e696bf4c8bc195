#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class Animation;
class Translation;

// Short messages at the top of the screen that disappear by themselves.
class Toast {
 public:
  Ref<Animation> errorPanel;
  Ref<Translation> errorText;

  // Shows a short message. If another one is visible, its text is replaced, and the time after which it disappears
  // stays the same. A different animation may show the message elsewhere on the screen.
  void OpenErrorPanel(const Words& news, const std::string& clip = "");
  // Hides a short message at once if it is no longer true.
  void TakeBack(const Words& news);
  // Tells the player that this part of the game isn't available yet. Called by buttons for unfinished parts.
  void ComingSoon();

  static void Describe(Type& type);
};

}  // namespace veloria
