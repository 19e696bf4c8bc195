#pragma once

#include <array>

#include "games/cardtable/CardTableView.h"

namespace veloria {

class Image;

// What Hokm adds to the table, as part of UIManager: the hakem and how he is found, the trump, the score.
class HokmTableView : public CardTableView {
 public:
  Ref<Text> mainScoreALb;
  Ref<Text> mainScoreBLb;
  Ref<Image> choicedCard;  // the trump's sign
  Ref<Object> openTrump;   // the question mark in its place
  Ref<Object> hokmChoice;  // the trump picker

  void SetMainScore(std::array<int, 2> points);
  void ScoreUp(int team);
  // The tricks of a team fly to its score, which then shows these points.
  Routine MoveToScores(int team, int tricks, std::array<int, 2> points);

  // Cards fall open to one seat after another; the Ace that ends this makes its seat the hakem.
  Routine ChoiceHakem(std::vector<rules::Play> draws);
  void ChangeKingImage(int seat);
  // Asks the player for the trump, with what he holds of each suit.
  void SetHokmChoice(const rules::Cards& hand);
  void ShowTrump(std::optional<rules::Trump> trump);
  void ClearKingLogo();

  static void Describe(Type& type);
};

}  // namespace veloria
