#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// An icon such as a heart, with the number of people who like something. The icon is lit if the player is one of them.
class LikeItem : public Component {
 public:
  Ref<Object> on;
  Ref<Object> off;
  Ref<Text> count;

  void Init(bool isOn, std::int64_t totalCount);
  static void Describe(Type& type);
};

}  // namespace veloria
