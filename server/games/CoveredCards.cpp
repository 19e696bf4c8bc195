/*
 * Works directly on the text of the record: the card at place n has its letter at sign 2n and its
 * viewers at 2n + 1. Numbers for clients are these places plus an offset, so they hold until Mix
 * moves the cards.
 */
#include "server/games/CoveredCards.h"

#include "base/Error.h"

namespace veloria::server {

void CoveredCards::Show(int card, int seat) {
  char& seenBy = record_[2 * PlaceOf(card) + 1];
  // '@' is 64, so seat 2 adds 4 and makes it 'D', and seat 0 then makes that 'E'. A card that
  // everybody sees keeps its own sign, which isn't such a sum.
  if (seenBy != everybody) seenBy = static_cast<char>(seenBy | 1 << seat);
}

void CoveredCards::ShowAll() {
  for (std::size_t sign = 1; sign < record_.size(); sign += 2) record_[sign] = everybody;
}

void CoveredCards::Mix(const rules::Cards& cards, Random& random) {
  std::vector<std::size_t> places;
  for (const rules::Card card : cards) places.push_back(PlaceOf(card.Index()));
  for (std::size_t left = places.size(); left > 1; --left) {
    const std::size_t other = places[random.Range(0, static_cast<int>(left))], place = places[left - 1];
    // Both signs move together, so the right to see a card follows it to its new number.
    std::swap_ranges(&record_[2 * place], &record_[2 * place] + 2, &record_[2 * other]);
  }
}

std::size_t CoveredCards::PlaceOf(int card) const {
  for (std::size_t sign = 0; sign < record_.size(); sign += 2) {
    if (record_[sign] == records::LetterOf(card)) return sign / 2;
  }
  throw Error("Card " + std::to_string(card) + " doesn't lie face down");
}

int CoveredCards::CardOf(int number) const {
  if (number < records::firstCovered) return number;
  const auto sign = 2 * static_cast<std::size_t>(number - records::firstCovered);
  return sign < record_.size() ? records::CardOfLetter(record_[sign]) : -1;
}

std::string CoveredCards::SeenFrom(std::optional<int> seat, std::string_view record) {
  std::string seen;
  for (std::size_t sign = 0; sign + 1 < record.size(); sign += 2) {
    const char seenBy = record[sign + 1];
    const bool isSeen = seenBy == everybody || (seat && (seenBy >> *seat & 1) != 0);
    // A hidden card still takes up its place, so positions in the result match the numbers.
    seen += isSeen ? record[sign] : records::unseenCard;
  }
  return seen;
}

}  // namespace veloria::server
