#pragma once

#include "engine/Component.h"

namespace veloria {

// For pages that cover the screen while the game waits for something. Such a page keeps touches away at once, but is
// seen only if the wait is long, because the screen would flash otherwise.
class LongWait : public Component {
 public:
  // Lets the page be seen now, for words that the player should read.
  void Reveal();

  void OnEnable() override;
  void Update() override;

 private:
  double seenFrom_ = 0;  // when the page begins to appear
};

}  // namespace veloria
