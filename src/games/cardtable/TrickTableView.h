#pragma once

#include <array>

#include "games/cardtable/TeamTableView.h"
#include "rules/TrickTable.h"

namespace veloria {

class Image;

// The table of a card game in which tricks are taken and one suit is the trump.
class TrickTableView : public TeamTableView {
 public:
  Ref<Object> trickCards;  // the cards of the trick, in the order in which they were played
  Ref<Image> chosenCard;   // the sign of the trump
  Ref<Object> openTrump;   // the question mark in the place of that sign until the trump is known

  // Tells the players how many points win the game.
  void TellGoal(int points);

  // --- The trick ---
  void PutOnTable(const rules::CardPlayed& play);
  // Moves the trick to the seat that won it.
  Routine MoveWinnerCards(int seat);
  // Shows how a card is played into a trick; strong cards make the table shake.
  void ShowPlay(const rules::CardPlayed& play, rules::Trump trump);
  // Shows the end of a trick: it lies open for a moment, is taken, and is counted at both partners' names.
  Routine ShowTaken(int seat);

  // --- The player's turn ---
  // Shows the player which cards they may play, when they can't play all.
  void AskForCard(const rules::Cards& hand, const rules::Trick& trick);

  void ShowTrump(std::optional<rules::Trump> trump);

  void Clear() override;
  static void Describe(Type& type);

 protected:
  std::vector<Card*> TrickCards() const;
  bool HasPlayed() const override;
  Card* CardToFit() const override;
  Words Refusal() const override;
  // Shows that nobody has taken a trick yet in the hand that begins.
  void ClearTricks();

 private:
  std::array<int, 2> tricks_{};  // by team
};

}  // namespace veloria
