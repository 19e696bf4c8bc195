#pragma once

#include <vector>

#include "rules/Card.h"

namespace veloria {

// The player's choice among several captures, which they make by tapping open cards.
class CaptureChoice {
 public:
  CaptureChoice() = default;
  explicit CaptureChoice(std::vector<rules::Cards> captures) : captures_(std::move(captures)) {}

  // Takes a card into the choice, or puts it back. When only one capture is left with the taken cards, all of that
  // capture is taken. A card that doesn't go with the taken ones takes their place.
  void Tap(rules::Card card);

  const rules::Cards& Taken() const { return taken_; }
  bool IsTaken(rules::Card card) const { return std::ranges::find(taken_, card) != taken_.end(); }
  // Whether any of the possible captures includes this card.
  bool IsCandidate(rules::Card card) const { return !CapturesWith({card}).empty(); }
  // Whether there is a capture with this card and those that the player has chosen already.
  bool GoesWithTaken(rules::Card card) const;

 private:
  std::vector<rules::Cards> CapturesWith(rules::Cards cards) const;

  std::vector<rules::Cards> captures_;
  rules::Cards taken_;
};

}  // namespace veloria
