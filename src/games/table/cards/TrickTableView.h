#pragma once

#include <array>

#include "games/rules/TrickTable.h"
#include "games/table/cards/TeamTableView.h"

namespace veloria {

class Image;

// The table of a card game in which tricks are taken and one suit is the trump.
class TrickTableView : public TeamTableView {
 public:
  Ref<Object> trickCards;  // holds the cards of the present trick, in the order in which they were played
  Ref<Image> chosenCard;   // the picture that shows which suit is the trump
  Ref<Object> openTrump;   // the question mark that the bar shows until it has the trump's symbol
  Ref<Object> namedTrump;  // the star that comes down on the felt when a suit becomes the trump, and flies to the bar

  // Tells the players how many points win the game.
  void TellGoal(int points);

  // --- The trick ---
  void PutOnTable(const rules::CardPlayed& play, Blow blow = Blow::Lands);
  // Moves the cards of the trick to the player who won it.
  Routine MoveWinnerCards(int seat);
  // Shows how a card is played into a trick; strong cards make the table shake.
  void ShowPlay(const rules::CardPlayed& play, rules::Trump trump);
  // Shows the end of a trick: its cards lie face up for a moment, fly to the winner, and the trick is counted.
  Routine ShowTaken(int seat);

  // --- The player's turn ---
  // Shows the player which of their cards they may play, if some can't be played. The last card of a hand, with which
  // there is nothing to choose, plays itself after half a second.
  void AskForCard(const rules::Cards& hand, const rules::Trick& trick);

  void ShowTrump(std::optional<rules::Trump> trump);

  void Clear() override;
  void OnDisable() override;
  static void Describe(Type& type);

 protected:
  void PassTurn(std::optional<int> seat) override;
  std::vector<Card*> TrickCards() const;
  // Strong cards are heard to land harder than others.
  std::span<const Sound> LandingSounds(Blow blow) const override;
  bool HasPlayed() const override;
  Card* CardToFit() const override;
  Words Refusal() const override;
  // Shows how many tricks a team has taken in the present round: beside both partners' names, unless a game has another
  // place for this number.
  virtual void ShowTeamTricks(int team, int tricks);
  bool IsTrumpNamed() const { return trump_.has_value(); }
  // Resets the shown numbers of tricks to zero for a new hand.
  void ClearTricks();

 private:
  // Lets the star of the trump that was just named lie on the felt for a moment, and fly to the bar, which shows the
  // suit when the star arrives there.
  Routine SendStar();
  void ShowSuit();
  // Whether the trump is a suit, and not one of the modes that have none.
  bool IsSuitNamed() const;

  std::optional<rules::Trump> trump_;  // what was named, even if its star is still on the way to the bar
  std::optional<int> starDepth_;       // the place of `namedTrump` among the table's parts while it lies on the felt
  std::array<int, 2> tricks_{};        // how many tricks each team has taken in the present round
  RoutineHandle star_;
};

}  // namespace veloria
