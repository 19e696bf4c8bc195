#pragma once

#include "engine/Component.h"

namespace veloria {

class CardTableView;
class Translation;

// The free place on the table while it is the player's turn. It says what the player is asked for and, while they have
// raised a card that they may play, how to play it.
class TurnPlace : public Component {
 public:
  Ref<Translation> label;
  Ref<Object> place;        // the place itself, which is hidden while news is shown
  bool leadsTrump = false;  // whether the suit of the player's card becomes the trump

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show();
  void GiveWay(const CardTableView* table);

  bool isRaised_ = false;
};

}  // namespace veloria
