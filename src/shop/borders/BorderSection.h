#pragma once

#include "engine/Component.h"

namespace veloria {

// The page of borders that are for sale, and the way to the prestige of a level.
class BorderSection : public Component {
 public:
  Ref<Object> items;
  Ref<Object> noContent;
  Ref<Object> prestigeBtn;

  void OpenPrestige();
  void Awake() override;
  void OnEnable() override { Fill(); }
  void Update() override;
  static void Describe(Type& type);

 private:
  void Fill();
};

}  // namespace veloria
