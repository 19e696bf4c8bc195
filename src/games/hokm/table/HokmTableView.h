#pragma once

#include <array>
#include <functional>

#include "games/hokm/rules/Game.h"
#include "games/table/cards/TrickTableView.h"

namespace veloria {

class HokmDuel;

// Shows a table at which Hokm is played, offline or online.
class HokmTableView : public TrickTableView {
 public:
  Ref<Object> hokmChoice;  // the buttons for choosing the trump
  // The buttons shown instead of `hokmChoice` if the player may also choose a mode without a trump.
  Ref<Object> hokmChoiceNew;
  // What makes a point, below the messages on the table. It stands there until the first cards of a newcomer's first
  // online game are dealt, since nobody offers the rules to whoever follows an invitation.
  Ref<Object> lesson;
  Ref<HokmDuel> duel;
  Ref<Text> ownTricks;  // in the bar at the top: the tricks of the player's own team in this round
  Ref<Text> otherTricks;

  // --- The player's other choices, told to whoever runs the game ---
  std::function<void(rules::Trump trump)> chooseTrump;
  // Only for two players, who are offered cards in pairs: called when the player has chosen one card of a pair. `first`
  // is true if they keep the first card.
  std::function<void(bool first)> wantCard;
  // Called when the player taps the suit that they choose as the trump.
  void ChoiceHokm(int suit);

  // The cards that the players still hold when a team has won the hand early, by seat. They are then shown face up. The
  // lists are empty if nobody may see these cards.
  std::array<rules::Cards, 4> leftCards;

  // Crowns the hakem of a new hand.
  void ShowHakem(int seat);
  // Says which player has to choose the trump.
  void TellHakem(int seat);
  // Clears the table for a hand that is about to be dealt.
  void StartHand(const rules::hokm::Table& table);

  // Shows what has happened in the game, one event after the other. `table` is the state of the table after all these
  // events.
  Routine Show(rules::hokm::Events events, rules::hokm::Table table);
  // Shows how the hakem is drawn: cards are dealt face up to one seat after another until somebody gets an Ace and
  // becomes the hakem.
  Routine ChoiceHakem(std::vector<rules::Play> draws);
  // Asks the player for the trump, and shows how many cards they hold of each suit.
  void SetHokmChoice(const rules::Cards& hand, bool haveModes = false);
  void HideHokmChoice();
  void DisableHokmUI() override { SetChoiceEnabled(false); }
  bool IsChoiceOpen() const override { return hokmChoice->IsShown() || hokmChoiceNew->IsShown(); }

  void Clear() override;
  static void Describe(Type& type);

 protected:
  void ShowTeamTricks(int team, int tricks) override;

 private:
  void SetChoiceEnabled(bool isEnabled);
  // Sorts the cards in the player's hand by the value that they have when this suit is the trump.
  void SortFor(rules::Trump trump);
  Routine EndDeal(bool isWhole);
  Routine EndHand(rules::hokm::HandEnded hand, rules::hokm::Table table);
  Routine CardsUp();
  // Moves the tricks that a team has taken to the team's score on the table. Then the score shows the new points.
  // A kot, which is a hand that the others have lost without a trick, strikes the table behind that score.
  Routine MoveToScores(int team, int tricks, bool isKot, std::array<int, 2> points);

  bool isHakemDrawn_ = false;  // whether the crown has fallen already, on the ace that has made the hakem
};

}  // namespace veloria
