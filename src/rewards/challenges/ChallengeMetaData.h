#pragma once

#include <map>
#include <string>
#include <vector>

#include "services/settings/Challenge.h"

namespace veloria {

// What a player can buy at each step of a challenge, at which price, and what they have already bought. The prices
// depend on the level that the player had when they first saw the challenge.
struct ChallengeMetaData {
  using BySteps = std::map<int, int>;

  BySteps StepsSkipPrice;
  BySteps StepsExtraChanceBase;  // the price of the first extra raffle chance at each step that has a raffle
  BySteps StepsExtraChanceMultiplier;
  BySteps StepsExtraChance;  // for each step, the chances in the raffle that the player has bought
  BySteps StepExtraChanceMax;
  bool IsEntryFeePaid = false;

  bool IsInitializedBefore() const { return !StepsSkipPrice.empty(); }
  void Fill(const std::vector<Challenge::Step>& steps, int level);

  // Each `table` has a number for some steps of the challenge, for instance a price. Returns the number for this step,
  // or 0 if the table has none.
  static int Of(const BySteps& table, int step);
  bool IsRaffle(int step) const { return Of(StepsExtraChanceBase, step) > 0; }
  // The price of one more chance to win the trophy that is raffled at this step.
  int ChancePrice(int step) const;
  bool CanBuyChance(int step) const;

  // Reads from a stored text what the player has bought in the challenge. If the text is damaged, the result is empty.
  static ChallengeMetaData Read(const std::string& text);
  std::string Write() const;
};

}  // namespace veloria
