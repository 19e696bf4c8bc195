#pragma once

#include "engine/Component.h"

namespace veloria {

class Translation;

// The empty spot on the table where the player's card will lie, shown while it is their turn. It says what the player
// has to do and, once they have raised a playable card, how to play it.
class TurnPlace : public Component {
 public:
  Ref<Translation> label;
  Ref<Object> place;        // the empty spot for the player's card, hidden while the table shows a short message
  bool leadsTrump = false;  // whether the suit of the card that the player is about to play becomes the trump

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show();

  bool isRaised_ = false;
};

}  // namespace veloria
