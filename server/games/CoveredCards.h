#pragma once

#include <array>
#include <optional>
#include <string>

#include "games/records/CoveredCards.h"
#include "models/json/Nullable.h"

namespace veloria::server {

class Keeper;

// The cards of a table that lie face down, and who may see each of them. The records that everybody reads only have
// numbers for these cards (`games/records/CoveredCards.h`), so no game gets a card before its player may see it.
//
// The whole state is the text of a record, with two signs for each card: its letter, and the seats that may see it. The
// room keeps this record like its others, but gives each reader only what they may see of it.
class CoveredCards {
 public:
  // Covers more cards, which only this seat may see, or nobody yet. Returns the numbers that stand for them.
  models::List<std::uint8_t> Add(const auto& cards, std::optional<int> seat = {}) {
    models::List<std::uint8_t> numbers;
    for (const auto& card : cards) {
      record_ += {records::LetterOf(card.Index()), nobody};
      numbers.push_back(NumberOf(card.Index()));
    }
    if (seat) Show(cards, *seat);
    return numbers;
  }
  // Lets a seat see these cards from now on.
  void Show(const auto& cards, int seat) {
    for (const auto& card : cards) Show(card.Index(), seat);
  }
  void ShowAll();
  // Exchanges the numbers of these cards by chance, so that a number no longer tells where its card has come from.
  void Mix(const rules::Cards& cards, Random& random);

  std::uint8_t NumberOf(int card) const {
    return static_cast<std::uint8_t>(records::firstCovered + static_cast<int>(PlaceOf(card)));
  }
  // The card that a player's game names, by its index or by the number that stands for it; -1 when there is none.
  int CardOf(int number) const;

  const std::string& Record() const { return record_; }
  void Keep(Keeper& keeper);
  // What somebody may see of such a record: the player on this seat, or whoever only watches.
  static std::string SeenFrom(std::optional<int> seat, std::string_view record);

 private:
  // Each seat that may see a card adds a bit to the sign `nobody`.
  static constexpr char nobody = '@', everybody = '*';

  void Show(int card, int seat);
  std::size_t PlaceOf(int card) const;

  std::string record_;
};

}  // namespace veloria::server
