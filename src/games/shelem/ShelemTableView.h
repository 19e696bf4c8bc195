#pragma once

#include "games/cardtable/TrickTableView.h"
#include "rules/shelem/Game.h"

namespace veloria {

class ShelemUiHelper;

// A game of Shelem as it is seen. It shows events of the rules, wherever they come from.
class ShelemTableView : public TrickTableView {
 public:
  Ref<ShelemUiHelper> shelemUiHelper;
  Ref<Object> tableCards;  // the four cards that wait for the hakem
  // Their places; cards that others put away lie there too.
  std::vector<Ref<Object>> firstHandTables;
  Ref<Object> localRemoveCardGrid;                // shown while the player puts cards away
  std::vector<Ref<Object>> localFirstHandTables;  // his places for them

  // Shows what happened, one after the other; `table` is how things stand after it.
  Routine Show(rules::shelem::Events events, rules::shelem::Table table);
  // The free place on the table is for a card of a trick.
  void ShowTurn(std::optional<int> seat) override;
  // Asks the player for his bid or his card.
  void Ask(const rules::shelem::Game& game);
  // Clears the table for a hand that is about to be dealt.
  void StartHand();
  // The totals, and the list of the hands that brought them.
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
