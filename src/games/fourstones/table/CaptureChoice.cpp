/*
 * Narrows the possible captures down as the player taps cards. `Tap` keeps the earlier cards only
 * if `CapturesWith` finds a capture that holds them together with the new one.
 */
#include "games/fourstones/table/CaptureChoice.h"

#include <algorithm>

namespace veloria {

void CaptureChoice::Tap(rules::Card card) {
  // Removing a card ends here, since completing a sole remaining capture would put it straight
  // back.
  if (!IsCandidate(card) || std::erase(taken_, card) > 0) return;
  if (!GoesWithTaken(card)) taken_.clear();
  taken_.push_back(card);
  const std::vector<rules::Cards> captures = CapturesWith(taken_);
  if (captures.size() == 1) taken_ = captures.front();
}

bool CaptureChoice::GoesWithTaken(rules::Card card) const {
  rules::Cards cards = taken_;
  cards.push_back(card);
  return !CapturesWith(cards).empty();
}

std::vector<rules::Cards> CaptureChoice::CapturesWith(rules::Cards cards) const {
  // `includes` needs both lists sorted; the captures themselves are returned in their own order.
  std::ranges::sort(cards);
  std::vector<rules::Cards> captures;
  for (const rules::Cards& capture : captures_) {
    rules::Cards sorted = capture;
    std::ranges::sort(sorted);
    if (std::ranges::includes(sorted, cards)) captures.push_back(capture);
  }
  return captures;
}

}  // namespace veloria
