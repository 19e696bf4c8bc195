#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// Shows the end of the log on the screen, above everything else, for the rest of this run. It helps to find faults on
// devices whose log can't be read in another way.
class LogConsole : public Component {
 public:
  Ref<Text> lines;

  // Shows the log if the preference "console" asks for it. The preference is used up by this.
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
