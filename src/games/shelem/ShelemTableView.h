#pragma once

#include "games/cardtable/TrickTableView.h"
#include "rules/shelem/Game.h"

namespace veloria {

class ShelemUiHelper;

// The table of Shelem. It shows events of the rules, whether they come from an offline or an online game.
class ShelemTableView : public TrickTableView {
 public:
  Ref<ShelemUiHelper> shelemUiHelper;
  Ref<Object> tableCards;  // the four cards on the table that the hakem will take
  // The positions of the four cards on the table that the hakem will take. If the hakem is another player, the cards
  // that they discard lie there too.
  std::vector<Ref<Object>> firstHandTables;
  Ref<Object> localRemoveCardGrid;                // shown while the player discards cards
  std::vector<Ref<Object>> localFirstHandTables;  // the positions of the cards that the player discards

  // Shows these events one after the other; `table` is the table after all of them.
  Routine Show(rules::shelem::Events events, rules::shelem::Table table);
  // Shows whose turn it is. The empty spot for the player's card is only shown when they have to play a card into a
  // trick.
  void ShowTurn(std::optional<int> seat) override;
  // Asks the player for their bid or their card.
  void Ask(const rules::shelem::Game& game);
  // Clears the table for a hand that is about to be dealt.
  void StartHand();
  // Shows the points of both sides, and the list of the hands that brought them.
  void SetScores(const std::vector<rules::shelem::HandEnded>& hands, std::array<int, 2> totals);

  void Clear() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  Routine EndDeal();
  Routine GiveTableCards(rules::shelem::TableCardsTaken taken);
  void RemoveCard(const rules::CardRemoved& removed, int place);
  void ShowRoundScores(std::array<int, 2> taken);
  Routine EndHand(rules::shelem::HandEnded hand, std::array<int, 2> totals);
  void DisableObligations();
  void SetTotals(std::array<int, 2> totals);
};

}  // namespace veloria
