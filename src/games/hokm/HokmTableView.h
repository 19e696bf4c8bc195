#pragma once

#include <array>

#include "games/cardtable/TrickTableView.h"
#include "rules/hokm/Game.h"

namespace veloria {

class HokmDuel;

// A game of Hokm as it is seen. It shows events of the rules, wherever they come from.
class HokmTableView : public TrickTableView {
 public:
  Ref<Object> hokmChoice;     // the trump picker
  Ref<Object> hokmChoiceNew;  // the same with the modes that have no trump
  Ref<HokmDuel> duel;

  // --- The player's other choices, told to whoever plays here ---
  std::function<void(rules::Trump trump)> chooseTrump;
  std::function<void(bool first)> wantCard;  // in the duel, which one of a pair
  // The picker was tapped.
  void ChoiceHokm(int suit);

  // What is left in the hands, by seat, when one side has won: it is laid open. Nothing where that is nobody's
  // business.
  std::array<rules::Cards, 4> leftCards;

  // Says whose choice of the trump is awaited.
  void TellHakem(int seat);
  // Clears the table for a hand that is about to be dealt.
  void StartHand(const rules::hokm::Table& table);

  // Shows what happened, one after the other; `table` is how things stand after it.
  Routine Show(rules::hokm::Events events, rules::hokm::Table table);
  // Cards fall open to one seat after another; the Ace that ends this makes its seat the hakem.
  Routine ChoiceHakem(std::vector<rules::Play> draws);
  // Asks the player for the trump, with what he holds of each suit.
  void SetHokmChoice(const rules::Cards& hand, bool haveModes = false);
  void HideHokmChoice();
  void DisableHokmUI() override { SetChoiceEnabled(false); }

  void Clear() override;
  static void Describe(Type& type);

 private:
  void SetChoiceEnabled(bool isEnabled);
  // The cards of a hand lie by what they are worth.
  void SortFor(rules::Trump trump);
  Routine EndDeal(bool isWhole);
  Routine EndHand(rules::hokm::HandEnded hand, rules::hokm::Table table);
  Routine CardsUp();
  // The tricks of a team fly to its score, which then shows these points.
  Routine MoveToScores(int team, int tricks, std::array<int, 2> points);
};

}  // namespace veloria
