#pragma once

#include <functional>

#include "games/sevendevils/rules/OldGame.h"
#include "games/shedding/table/SheddingTableView.h"
#include "games/table/cards/Card.h"
#include "games/uno/rules/Game.h"

// Converts the player's taps at the table of Zeviz Izevad or Uno to moves of the game.
namespace veloria::shedding {

inline rules::sevendevils::Move NameSuit(const rules::sevendevils::Game&, int suit) {
  return rules::sevendevils::ChooseHokm{static_cast<rules::Suit>(suit)};
}
inline rules::sevendevils::Move NameSuit(const rules::sevendevils::OldGame&, int suit) {
  return NameSuit(rules::sevendevils::Game(), suit);
}
inline rules::uno::Move NameSuit(const rules::uno::Game&, int color) {
  return rules::uno::ChooseColor{static_cast<rules::uno::Color>(color)};
}

// Converts the player's taps on the table to moves of the game. `choose` is called with each move and returns whether
// the move is allowed. `mayPlay` tells whether the player may play a card at the moment.
template <typename Game, typename Move>
void ListenToTaps(SheddingTableView& view, std::function<bool()> mayPlay, std::function<bool(const Move&)> choose) {
  using Card = typename Game::Cards::value_type;
  view.takeCard = [choose] { choose(rules::shedding::TakeCard{}); };
  view.nameSuit = [choose](int suit) { choose(NameSuit(Game(), suit)); };
  if constexpr (std::is_constructible_v<Move, rules::sevendevils::ChoosePlayer>) {
    view.choosePlayer = [choose](int seat) { choose(rules::sevendevils::ChoosePlayer{seat}); };
  }
  view.playCard = [&view, choose, mayPlay](const veloria::Card& card) {
    if (!mayPlay()) return false;
    if (!choose(rules::shedding::PlayCard<Card>{Card::At(card.index)})) view.RefuseCard();
    return true;
  };
}

// Shows the player what they may do now: choose a suit or colour, play one of the matching cards, or draw from the
// stock.
template <typename Move>
void ShowChoice(SheddingTableView& view, rules::shedding::Phase phase, const std::vector<Move>& moves) {
  view.yourTurn->SetActive(false);
  if (phase == rules::shedding::Phase::ChooseSuit) return view.SetHokmChoice();
  if (phase == rules::shedding::Phase::ChoosePlayer) return view.SetPlayerChoice();
  view.PlayTurnSound();
  std::vector<int> playable;
  for (const Move& move : moves) {
    if (const auto* play = std::get_if<0>(&move)) playable.push_back(play->card.Index());
  }
  view.yourTurn->SetActive(!playable.empty());
  view.CheckAvailableCards(playable);
  view.LetTakeCard(playable.size() < moves.size());
}

}  // namespace veloria::shedding
