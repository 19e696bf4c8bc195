#pragma once

#include <array>

#include "games/cardtable/TrickTableView.h"
#include "rules/hokm/Game.h"

namespace veloria {

// A game of Hokm as it is seen. It shows events of the rules, wherever they come from.
class HokmTableView : public TrickTableView {
 public:
  Ref<Object> hokmChoice;  // the trump picker

  // Shows what happened, one after the other; `table` is how things stand after it.
  Routine Show(rules::hokm::Events events, rules::hokm::Table table);
  // Cards fall open to one seat after another; the Ace that ends this makes its seat the hakem.
  Routine ChoiceHakem(std::vector<rules::Play> draws);
  // Asks the player for the trump, with what he holds of each suit.
  void SetHokmChoice(const rules::Cards& hand);

  void Clear() override;
  static void Describe(Type& type);

 private:
  Routine EndDeal(bool isWhole);
  Routine EndHand(rules::hokm::HandEnded hand, rules::hokm::Table table);
  // The tricks of a team fly to its score, which then shows these points.
  Routine MoveToScores(int team, int tricks, std::array<int, 2> points);

  std::array<int, 4> seatTricks_{};
};

}  // namespace veloria
