#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// The end of the log on the screen, over everything and for the rest of this run: for somebody who looks for a fault on
// a device where he can't read the log itself.
class LogConsole : public Component {
 public:
  Ref<Text> lines;

  // When the preference "console" asks for it, which it does but once.
  static void ShowOnce();

  void Awake() override;
  void OnDestroy() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  struct Heard;
  std::shared_ptr<Heard> heard_;
};

}  // namespace veloria
