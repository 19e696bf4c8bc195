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
  // Takes news away at once that are no longer true.
  void TakeBack(const Words& news);
  // Tells that something isn't there yet; for its buttons.
  void ComingSoon();

  static void Describe(Type& type);
};

}  // namespace veloria
