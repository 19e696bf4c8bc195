#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// The shop's page with the borders that are for sale, and with the button that buys a prestige: extra experience, once
// for each level.
class BorderSection : public Component {
 public:
  Ref<Object> items;
  Ref<Object> noContent;
  Ref<Translation> fromLevel;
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
