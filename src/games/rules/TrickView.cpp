/*
 * Narrows the table to what one seat may know, and draws conclusions from it. The constructor cuts
 * its copy of `played` down to the cards of tricks, and VoidsOf counts on that to find each lead.
 */
#include "games/rules/TrickView.h"

namespace veloria::rules {

TrickView::TrickView(const TrickTable& table, int seat, const Cards& hand) : table(table), seat(seat), hand(hand) {
  std::vector<Play>& played = this->table.played;
  // The cards of tricks stand at the end of the list. With 4 seats, 3 full tricks and 2 cards on
  // the table, the last 14 entries stay, and those before them were put away.
  const auto firstLead = played.end() - table.SumRound() * table.seats - static_cast<int>(table.trick.size());
  for (auto play = played.begin(); play != firstLead; ++play) {
    if (play->seat == seat) putAway.push_back(play->card);
  }
  played.erase(played.begin(), firstLead);
}

Cards TrickView::Unseen() const {
  Cards unseen = FullDeck();
  std::erase_if(unseen, [&](Card card) {
    return std::ranges::find(hand, card) != hand.end() || std::ranges::find(putAway, card) != putAway.end() ||
           std::ranges::find(table.played, card, &Play::card) != table.played.end();
  });
  return unseen;
}

std::array<bool, suitCount> TrickView::VoidsOf(int player) const {
  std::array<bool, suitCount> voids{};
  Suit led{};
  for (std::size_t i = 0; i < table.played.size(); ++i) {
    const auto& [seat, card] = table.played[i];
    if (i % table.seats == 0) led = card.suit;
    if (seat == player && card.suit != led) voids[static_cast<int>(led)] = true;
  }
  return voids;
}

bool TrickView::MayBeCut(Suit suit) const {
  // When this player leads, all others come after them; otherwise only those before the leader do,
  // and nobody if this seat plays last.
  const int end = table.trick.empty() ? seat : table.trick.front().seat;
  for (int other = table.NextSeat(seat); other != end; other = table.NextSeat(other)) {
    if (TeamOf(other) != TeamOf(seat) && VoidsOf(other)[static_cast<int>(suit)]) return true;
  }
  return false;
}

bool TrickView::IsSafeAce(Card card) const {
  return table.Value(card) == ace && !IsTrump(card, *table.trump) && !MayBeCut(card.suit);
}

int TrickView::HandSize(int player) const {
  const bool hasPlayed = std::ranges::find(table.trick, player, &Play::seat) != table.trick.end();
  // Assumes that this player is still to play: if they hold 5 cards, those who have played hold 4.
  return static_cast<int>(hand.size()) - hasPlayed;
}

}  // namespace veloria::rules
