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

  // A second call while one is shown replaces its text and lets it leave at its time, which is longer for a long first
  // text. Another clip than the usual one may show it elsewhere.
  void OpenErrorPanel(const Words& news, const std::string& clip = "");
  // What is no longer true leaves at once.
  void TakeBack(const Words& news);
  // For buttons of what is still to come.
  void ComingSoon();

  static void Describe(Type& type);
};

}  // namespace veloria
