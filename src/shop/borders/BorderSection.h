#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// The part of the shop that sells borders for the player's picture. It also has the button for buying a "prestige":
// extra experience points for coins, once at each level.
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
