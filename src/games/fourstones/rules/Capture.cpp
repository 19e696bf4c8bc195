#include "games/fourstones/rules/Capture.h"

#include <algorithm>
#include <array>

namespace veloria::rules::fourstones {
namespace {

constexpr int captureSum = 11;
constexpr int mostTaken = 4;

bool IsNumeral(Card card) { return GetValue(card) < jack; }

// Finds all groups of number cards whose values add up to a sum. Groups with fewer cards come first; among these, the
// group with the highest card.
class SumSearch {
 public:
  explicit SumSearch(const Cards& cards) {
    for (Card card : cards) {
      if (IsNumeral(card)) byValue_[GetValue(card)].push_back(card);
    }
  }

  std::vector<Cards> Find(int sum, int mostCards) {
    for (int count = 1; count <= mostCards; ++count) FindValues(count, sum, sum);
    return std::move(found_);
  }

 private:
  // Finds all ways to write a sum as `count` card values of at most `highest`, and then looks for cards with these
  // values.
  void FindValues(int count, int sum, int highest) {
    if (count == 0) {
      PickCards(values_.size(), 0);
      return;
    }
    for (int value = std::min(highest, sum - count + 1); value * count >= sum; --value) {
      if (byValue_[value].empty()) continue;
      values_.push_back(value);
      FindValues(count - 1, sum - value, value);
      values_.pop_back();
    }
  }

  // Finds cards that have the first `count` of the chosen values, beginning with the lowest value. If two values are
  // equal, `start` makes sure that the same two cards aren't found twice.
  void PickCards(std::size_t count, std::size_t start) {
    if (count == 0) {
      found_.push_back(chosen_);
      return;
    }
    const int value = values_[count - 1];
    const bool isTwin = count > 1 && values_[count - 2] == value;
    for (std::size_t i = start; i < byValue_[value].size(); ++i) {
      chosen_.push_back(byValue_[value][i]);
      PickCards(count - 1, isTwin ? i + 1 : 0);
      chosen_.pop_back();
    }
  }

  std::array<Cards, captureSum> byValue_;
  std::vector<int> values_;  // the card values that the search has chosen so far to reach the sum, the highest first
  Cards chosen_;
  std::vector<Cards> found_;
};

}  // namespace

std::vector<Cards> GetPossibilities(Card played, const Cards& table) {
  std::vector<Cards> captures;
  if (IsNumeral(played)) {
    captures = SumSearch(table).Find(captureSum - GetValue(played), mostTaken);
  } else if (played.value == jack) {
    Cards all = table;
    std::erase_if(all, [](Card card) { return KindOf(card) == Kind::Picture; });
    if (!all.empty()) captures.push_back(std::move(all));
  } else {
    for (Card card : table) {
      if (card.value == played.value) captures.push_back({card});
    }
  }
  return captures;
}

std::vector<Cards> GetChoices(Card played, const Cards& table) {
  const std::vector<Cards> captures = GetPossibilities(played, table);
  if (captures.size() < 2 || !IsNumeral(played)) return captures;
  Cards candidates = table;
  std::erase_if(candidates, [&](Card card) {
    return std::ranges::none_of(captures, [&](const Cards& c) { return std::ranges::find(c, card) != c.end(); });
  });
  return SumSearch(candidates).Find(captureSum - GetValue(played), captureSum);
}

}  // namespace veloria::rules::fourstones
