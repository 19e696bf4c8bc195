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

  // Shows a short message. If another one is visible, only its text is replaced, and it doesn't stay longer for that.
  // `clip` can name another animation, which may show the message elsewhere on the screen.
  void OpenErrorPanel(const Words& news, const std::string& clip = "");
  // Hides this short message at once, if it is still visible, because it is no longer true.
  void TakeBack(const Words& news);
  // Tells the player that this feature will come soon. Called by the buttons of features that aren't finished yet.
  void ComingSoon();

  static void Describe(Type& type);
};

}  // namespace veloria
