#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// The red mark on a button whose screen has news. There may be several such buttons; whoever has the news only tells
// how many there are: NewsMark::Set("friends", 3).
class NewsMark : public Component {
 public:
  std::string of;
  Ref<Object> badge;
  Ref<Text> label;  // the number; may be missing

  static void Set(const std::string& subject, int count);

  void OnEnable() override { Show(); }
  static void Describe(Type& type);

 private:
  void Show();
};

}  // namespace veloria
