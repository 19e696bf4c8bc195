#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// The red mark on a button that leads to something new, such as friends' messages. Several buttons can show the same
// mark. Other code only sets the number of new things: NewsMark::Set("friends", 3).
class NewsMark : public Component {
 public:
  std::string of;
  Ref<Object> badge;
  Ref<Text> label;  // in the red mark on a button: the text with the number of new things; some marks have none

  static void Set(const std::string& subject, int count);

  void OnEnable() override { Show(); }
  static void Describe(Type& type);

 private:
  void Show();
};

}  // namespace veloria
