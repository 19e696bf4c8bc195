#pragma once

#include "games/cardtable/TeamTableView.h"
#include "games/fourstones/CaptureChoice.h"
#include "rules/fourstones/Game.h"

namespace veloria {

class FourStoneEndRound;

// The table of Four Stones. It shows events of the rules, whether they come from an offline or an online game.
class FourStonesTableView : public TeamTableView {
 public:
  Ref<Object> tableCards;        // holds the cards that lie face up on the table
  Ref<Object> tableCardsPlaces;  // groups of positions for cards, in the order in which they are filled
  Ref<Object> jackPlace;
  Ref<Text> rounds;  // the number of the round, in the star
  Ref<Translation> setText;
  Ref<Object> soorsA;  // the symbols for sweeps of the player's own team, then those of the other team
  Ref<Object> soorsB;
  Ref<FourStoneEndRound> fourStoneEndRound;

  // Called after each tap on the cards of the table, with the cards that the player wants to capture; returns whether
  // that capture is allowed.
  std::function<bool(const rules::Cards&)> takeCards;

  // Shows these events one after the other; `table` is the table after all of them.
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
  void Clear() override;
  static void Describe(Type& type);

 private:
  bool IsFull() const override;
  void SetCurrentSetUI(int set, bool isLast);
  Routine EndDeal(rules::fourstones::Table table);
  // Finds a free position for a card on the table and sends the card there.
  void LayCard(Card& card, float tilt);
  Card* FindOnTable(rules::Card card) const;
  Routine PlayOnTable(rules::fourstones::CardPlayed played);
  Routine MoveWinnerCards(rules::fourstones::CardsTaken taken);
  Routine EndRound(rules::fourstones::RoundEnded ended, rules::fourstones::Table table);
  // Highlights the cards that the player has chosen, and those that can still be captured with them.
  void ShowChoice();
  bool SelectCard(Card& card);

  CaptureChoice choice_;
};

}  // namespace veloria
