#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class Animation;
class Translation;

// Short news at the top of the screen that leave by themselves.
class Toast {
 public:
  Ref<Animation> errorPanel;
  Ref<Translation> errorText;

  // Shows news. If others are shown already, these replace their text and leave at their time, which is longer when the
  // first text was long. Another clip than the usual one may show the news elsewhere.
  void OpenErrorPanel(const Words& news, const std::string& clip = "");
  // Closes a short message at once if it is no longer true.
  void TakeBack(const Words& news);
  // Tells the player that a part of the game isn't available yet; called by the buttons for such parts.
  void ComingSoon();

  static void Describe(Type& type);
};

}  // namespace veloria
