#pragma once

#include "engine/Component.h"

namespace veloria {

class Text;

// A mark that people can set, lit when the player did, and how many there are.
class LikeItem : public Component {
 public:
  Ref<Object> on;
  Ref<Object> off;
  Ref<Text> count;

  void Init(bool isOn, std::int64_t totalCount);
  static void Describe(Type& type);
};

}  // namespace veloria
