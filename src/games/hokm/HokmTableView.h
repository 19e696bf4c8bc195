#pragma once

#include <array>

#include "games/cardtable/TrickTableView.h"
#include "rules/hokm/Game.h"

namespace veloria {

class HokmDuel;

// The table of Hokm. It shows events of the rules, whether they come from an offline or an online game.
class HokmTableView : public TrickTableView {
 public:
  Ref<Object> hokmChoice;     // the buttons for choosing the trump
  Ref<Object> hokmChoiceNew;  // the buttons for choosing the trump or a mode without a trump
  Ref<HokmDuel> duel;

  // --- The player's other choices, told to whoever runs the game ---
  std::function<void(rules::Trump trump)> chooseTrump;
  // In the two-player game: told whether the player wants the first card of a pair.
  std::function<void(bool first)> wantCard;
  // Called when the player taps the suit that they choose as the trump.
  void ChoiceHokm(int suit);

  // The cards that are left in each hand when one team has won, by seat: they are shown face up. Empty at tables where
  // nobody may see them.
  std::array<rules::Cards, 4> leftCards;

  // Says which player has to choose the trump.
  void TellHakem(int seat);
  // Clears the table for a hand that is about to be dealt.
  void StartHand(const rules::hokm::Table& table);

  // Shows these events one after the other; `table` is the table after all of them.
  Routine Show(rules::hokm::Events events, rules::hokm::Table table);
  // Shows how the hakem, who chooses the trump, is drawn: cards are dealt face up to one seat after another until
  // somebody gets an Ace and becomes the hakem.
  Routine ChoiceHakem(std::vector<rules::Play> draws);
  // Asks the player for the trump, and shows how many cards they hold of each suit.
  void SetHokmChoice(const rules::Cards& hand, bool haveModes = false);
  void HideHokmChoice();
  void DisableHokmUI() override { SetChoiceEnabled(false); }

  void Clear() override;
  static void Describe(Type& type);

 private:
  void SetChoiceEnabled(bool isEnabled);
  // Sorts the player's cards by their value under this trump.
  void SortFor(rules::Trump trump);
  Routine EndDeal(bool isWhole);
  Routine EndHand(rules::hokm::HandEnded hand, rules::hokm::Table table);
  Routine CardsUp();
  // Moves the tricks of a team to its score, which then shows these points.
  Routine MoveToScores(int team, int tricks, std::array<int, 2> points);
};

}  // namespace veloria
