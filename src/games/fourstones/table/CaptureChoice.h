#pragma once

#include <algorithm>
#include <vector>

#include "games/rules/Card.h"

namespace veloria {

// In Four Stones, a played card can sometimes capture different groups of cards on the table. This is the choice that
// the player makes among them by tapping cards.
class CaptureChoice {
 public:
  CaptureChoice() = default;
  explicit CaptureChoice(std::vector<rules::Cards> captures) : captures_(std::move(captures)) {}

  // Adds a tapped card to the player's choice, or removes it. When only one capture is left that includes the chosen
  // cards, that whole capture is chosen. A card that can't be captured with the chosen ones replaces them.
  void Tap(rules::Card card);

  const rules::Cards& Taken() const { return taken_; }
  bool IsTaken(rules::Card card) const { return std::ranges::find(taken_, card) != taken_.end(); }
  // Whether any of the possible captures includes this card.
  bool IsCandidate(rules::Card card) const { return !CapturesWith({card}).empty(); }
  // Whether some capture includes both this card and those that the player has chosen already.
  bool GoesWithTaken(rules::Card card) const;

 private:
  std::vector<rules::Cards> CapturesWith(rules::Cards cards) const;

  std::vector<rules::Cards> captures_;
  rules::Cards taken_;
};

}  // namespace veloria
