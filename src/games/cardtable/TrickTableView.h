#pragma once

#include <array>

#include "games/cardtable/CardTableView.h"
#include "rules/TrickTable.h"

namespace veloria {

class Image;
class Particles;

// A table where tricks are taken in the middle: two teams with their scores, a hakem, a trump.
class TrickTableView : public CardTableView {
 public:
  Ref<Object> trickCards;  // the cards of the trick, in the order in which they were played
  Ref<Particles> cutSparks;
  Ref<Text> mainScoreALb;
  Ref<Text> mainScoreBLb;
  Ref<Image> choicedCard;  // the trump's sign
  Ref<Object> openTrump;   // the question mark in its place

  // --- The trick ---
  void PutOnTable(const rules::CardPlayed& play);
  // Points out the card that led the trick, for whoever doesn't follow it.
  void PointOutLed();
  // The last card was a mighty one.
  void ShakeTable();
  // The trick goes to the seat that won it.
  Routine MoveWinnerCards(int seat);

  // --- The bar. Teams are those of the rules; the player's own stands first. ---
  int OwnTeam() const { return rules::TeamOf(Seats().front()); }
  void SetMainScore(std::array<int, 2> points);
  void ScoreUp(int team);
  void ShowTrump(std::optional<rules::Trump> trump);
  void ChangeKingImage(int seat);

  void Clear() override;
  static void Describe(Type& type);

 protected:
  std::vector<Card*> TrickCards() const;
};

}  // namespace veloria
