#pragma once

#include <functional>

#include "games/fourstones/rules/Game.h"
#include "games/fourstones/table/CaptureChoice.h"
#include "games/table/cards/TeamTableView.h"

namespace veloria {

class FourStoneEndRound;

// Shows a table at which Four Stones is played, offline or online.
class FourStonesTableView : public TeamTableView {
 public:
  Ref<Object> tableCards;  // holds the cards that lie face up on the table
  // The positions for cards that lie on the table, in groups; the first group is filled first.
  Ref<Object> tableCardsPlaces;
  Ref<Object> jackPlace;
  Ref<Text> rounds;  // the label on the table with the number of the present round and the number of all rounds
  Ref<Translation> setText;
  // Shows how many sweeps (captures that clear the table) the player's own team has made. `soorsB` does so for the
  // other team.
  Ref<Object> soorsA;
  Ref<Object> soorsB;
  Ref<Object> sweepMark;  // the mark of a new sweep while it flies to the others
  Ref<FourStoneEndRound> fourStoneEndRound;

  // Called after each tap on the cards of the table, with the cards that the player wants to capture; returns whether
  // that capture is allowed.
  std::function<bool(const rules::Cards&)> takeCards;

  // Shows what has happened in the game, one event after the other. `table` is the state of the table after all these
  // events.
  Routine Show(rules::fourstones::Events events, rules::fourstones::Table table);
  // Clears the table for a round that is about to be dealt.
  void StartRound(const rules::fourstones::Table& table, int rounds);
  // Shows the cards that haven't been dealt yet.
  void ShowStock(const rules::fourstones::Table& table);
  void SetSoorUI(int team, int soors);

  // Lets the player choose which cards their last card captures.
  void OfferChoice(const std::vector<rules::fourstones::Move>& moves);
  void EndChoice();

  void Awake() override;
  void Update() override;
  void Clear() override;
  static void Describe(Type& type);

 private:
  bool IsFull() const override;
  Object& MarksOf(int team) const;
  // Lets the last card strike the table that it has cleared, and a mark fly from there to the team's other marks.
  Routine ShowSweep(int team, int soors);
  void SetCurrentSetUI(int set, bool isLast);
  Routine EndDeal(rules::fourstones::Table table);
  // Finds a free position on the table for a played or dealt card, and sends the card there.
  void LayCard(Card& card, float tilt);
  Card* FindOnTable(rules::Card card) const;
  Routine PlayOnTable(rules::fourstones::CardPlayed played);
  Routine MoveWinnerCards(rules::fourstones::CardsTaken taken);
  Routine EndRound(rules::fourstones::RoundEnded ended, rules::fourstones::Table table);
  // Highlights the cards that the player has chosen, and those that can still be captured with them.
  void ShowChoice();
  bool SelectCard(Card& card);

  CaptureChoice choice_;
  int raised_ = -1;                // the card of the player's hand that is raised on their turn, or -1
  std::vector<Ref<Card>> dimmed_;  // the cards on the table that the raised card wouldn't take
};

}  // namespace veloria
