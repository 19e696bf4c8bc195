#pragma once

#include <array>

#include "games/cardtable/TeamTableView.h"
#include "rules/TrickTable.h"

namespace veloria {

class Image;

// A table where tricks are taken in the middle, with a trump.
class TrickTableView : public TeamTableView {
 public:
  Ref<Object> trickCards;  // the cards of the trick, in the order in which they were played
  Ref<Image> chosenCard;   // the trump's sign
  Ref<Object> openTrump;   // the question mark in its place

  // Says how many points win the game.
  void TellGoal(int points);

  // --- The trick ---
  void PutOnTable(const rules::CardPlayed& play);
  // The trick goes to the seat that won it.
  Routine MoveWinnerCards(int seat);
  // A card of a trick comes down, mighty ones with a blow.
  void ShowPlay(const rules::CardPlayed& play, rules::Trump trump);
  // A trick ends: it is looked at for a moment, taken, and counted at both partners' names.
  Routine ShowTaken(int seat);

  // --- The player's turn ---
  // Shows him which cards he may play when he can't play all.
  void AskForCard(const rules::Cards& hand, const rules::Trick& trick);

  void ShowTrump(std::optional<rules::Trump> trump);

  void Clear() override;
  static void Describe(Type& type);

 protected:
  std::vector<Card*> TrickCards() const;
  bool HasPlayed() const override;
  Card* CardToFit() const override;
  Words Refusal() const override;
  // Nobody has taken anything in the hand that begins.
  void ClearTricks();

 private:
  std::array<int, 2> tricks_{};  // by team
};

}  // namespace veloria
