#pragma once

#include <map>
#include <string>
#include <vector>

#include "settings/Challenge.h"

namespace veloria {

// The prices at the steps of a challenge, as they were for the player's level when he first met it, and what he paid.
struct ChallengeMetaData {
  using BySteps = std::map<int, int>;

  BySteps StepsSkipPrice;
  BySteps StepsExtraChanceBase;  // above 0: an honour cup is raffled at this step
  BySteps StepsExtraChanceMultiplier;
  BySteps StepsExtraChance;  // bought
  BySteps StepExtraChanceMax;
  bool IsEntryFeePaid = false;

  bool IsInitializedBefore() const { return !StepsSkipPrice.empty(); }
  void Fill(const std::vector<Challenge::Step>& steps, int level);

  static int Of(const BySteps& table, int step);  // 0 when there is none
  bool IsRaffle(int step) const { return Of(StepsExtraChanceBase, step) > 0; }
  // What one more chance costs.
  int ChancePrice(int step) const;
  bool CanBuyChance(int step) const;

  // As it is stored. What can't be read is a new one.
  static ChallengeMetaData Read(const std::string& text);
  std::string Write() const;
};

}  // namespace veloria
