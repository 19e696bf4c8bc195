#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// Shows the latest lines of the log on the screen, above everything else, until the game ends. This helps to find
// errors on devices on which the log can't be read in another way.
class LogConsole : public Component {
 public:
  Ref<Text> lines;

  // Shows the log on the screen if the stored setting "console" asks for it, and switches the setting off, so that the
  // next start doesn't show the log again.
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
