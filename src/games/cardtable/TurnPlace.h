#pragma once

#include "engine/Component.h"

namespace veloria {

class CardTableView;
class Translation;

// The free place on the table while it is the player's turn: it says what he is asked for, and while a card of his is
// raised that he may play, how that is done.
class TurnPlace : public Component {
 public:
  Ref<Translation> label;
  Ref<Object> place;        // news that lie there are read first
  bool leadsTrump = false;  // the suit of his card becomes the trump

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show();
  void GiveWay(const CardTableView* table);

  bool isRaised_ = false;
};

}  // namespace veloria
