#pragma once

#include "games/shelem/rules/Game.h"
#include "games/table/cards/TrickTableView.h"

namespace veloria {

class ShelemUiHelper;

// Shows a table at which Shelem is played, offline or online.
class ShelemTableView : public TrickTableView {
 public:
  Ref<ShelemUiHelper> shelemUiHelper;
  Ref<Object> tableCards;  // holds the four cards on the table that the winner of the bidding will take
  // The positions of the four cards on the table that the winner of the bidding will take. If this is another player,
  // the four cards that they discard are also laid there.
  std::vector<Ref<Object>> firstHandTables;
  // The area with the positions for the cards that the player discards. It is only visible while they do so.
  Ref<Object> localRemoveCardGrid;
  // The positions to which the player's own cards move when they discard them after winning the bidding.
  std::vector<Ref<Object>> localFirstHandTables;

  // Shows what has happened in the game, one event after the other. `table` is the state of the table after all these
  // events.
  Routine Show(rules::shelem::Events events, rules::shelem::Table table);
  // Lets the player choose their next move, which is a bid or a card.
  void Ask(const rules::shelem::Game& game);
  // Clears the table for a hand that is about to be dealt.
  void StartHand();
  // Shows the points of both sides, and the list of the hands that brought them.
  void SetScores(const std::vector<rules::shelem::HandEnded>& hands, std::array<int, 2> totals);

  bool IsChoiceOpen() const override;
  void Clear() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  // If the player has to play a card, an empty spot on the table shows where it will lie.
  void PassTurn(std::optional<int> seat) override;
  Routine EndDeal();
  Routine GiveTableCards(rules::shelem::TableCardsTaken taken);
  void RemoveCard(const rules::CardRemoved& removed, int place);
  void ShowRoundScores(std::array<int, 2> taken);
  Routine EndHand(rules::shelem::HandEnded hand, std::array<int, 2> totals);
  void DisableObligations();
  void SetTotals(std::array<int, 2> totals);
};

}  // namespace veloria
