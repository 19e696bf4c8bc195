#pragma once

#include <vector>

#include "rules/Card.h"

namespace veloria {

// The player's choice among several captures, by taps on the open cards.
class CaptureChoice {
 public:
  CaptureChoice() = default;
  explicit CaptureChoice(std::vector<rules::Cards> captures) : captures_(std::move(captures)) {}

  // Takes a card or puts it back. When only one capture is left with the taken ones, it takes all of that. A card that
  // doesn't go with them takes their place.
  void Tap(rules::Card card);

  const rules::Cards& Taken() const { return taken_; }
  bool IsTaken(rules::Card card) const { return std::ranges::find(taken_, card) != taken_.end(); }
  // Whether any capture has it.
  bool IsCandidate(rules::Card card) const { return !CapturesWith({card}).empty(); }
  // Whether it may still go with those that are taken.
  bool GoesWithTaken(rules::Card card) const;

 private:
  std::vector<rules::Cards> CapturesWith(rules::Cards cards) const;

  std::vector<rules::Cards> captures_;
  rules::Cards taken_;
};

}  // namespace veloria
