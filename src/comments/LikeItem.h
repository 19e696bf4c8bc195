#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// A mark such as a like, with the number of people who have set it. It is lit if the player has.
class LikeItem : public Component {
 public:
  Ref<Object> on;
  Ref<Object> off;
  Ref<Text> count;

  void Init(bool isOn, std::int64_t totalCount);
  static void Describe(Type& type);
};

}  // namespace veloria
