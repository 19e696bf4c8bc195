#pragma once

#include "engine/Component.h"

namespace veloria {

// A lock on a button. It opens when the player reaches a certain level.
class LevelLock : public Component {
 public:
  int level = 1;
  Ref<Object> lock;

  virtual bool IsClosed() const;

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
