#pragma once

#include "games/cardtable/TeamTableView.h"
#include "games/fourstones/CaptureChoice.h"
#include "rules/fourstones/Game.h"

namespace veloria {

class FourStoneEndRound;

// A game of Four Stones as it is seen. It shows events of the rules, wherever they come from.
class FourStonesTableView : public TeamTableView {
 public:
  Ref<Object> tableCards;        // the cards that lie open
  Ref<Object> tableCardsPlaces;  // groups of places, in the order in which they fill
  Ref<Object> jackPlace;
  Ref<Text> rounds;  // in the star
  Ref<Translation> setText;
  Ref<Object> soorsA;  // the marks of the player's own side, then those of the other one
  Ref<Object> soorsB;
  Ref<FourStoneEndRound> fourStoneEndRound;

  // Hears which cards the player wants to take, after each tap; true when that is a capture.
  std::function<bool(const rules::Cards&)> takeCards;

  // Shows what happened, one after the other; `table` is how things stand after it.
  Routine Show(rules::fourstones::Events events, rules::fourstones::Table table);
  // Clears the table for a round that is about to be dealt.
  void StartRound(const rules::fourstones::Table& table, int rounds);
  // The cards that are not dealt yet stay in sight.
  void ShowStock(const rules::fourstones::Table& table);
  void SetSoorUI(int team, int soors);

  // Lets the player choose what his last card takes, among these moves.
  void OfferChoice(const std::vector<rules::fourstones::Move>& moves);
  void EndChoice();

  void Awake() override;
  void Clear() override;
  static void Describe(Type& type);

 private:
  bool IsFull() const override;
  void SetCurrentSetUI(int set, bool isLast);
  Routine EndDeal(rules::fourstones::Table table);
  // Finds a free place for a card and sends it there.
  void LayCard(Card& card, float tilt);
  Card* FindOnTable(rules::Card card) const;
  Routine PlayOnTable(rules::fourstones::CardPlayed played);
  Routine MoveWinnerCards(rules::fourstones::CardsTaken taken);
  Routine EndRound(rules::fourstones::RoundEnded ended, rules::fourstones::Table table);
  // Marks the cards that are taken, and those that may still go with them.
  void ShowChoice();
  bool SelectCard(Card& card);

  CaptureChoice choice_;
};

}  // namespace veloria
