#pragma once

#include <map>
#include <string>
#include <vector>

#include "settings/Challenge.h"

namespace veloria {

// The prices at the steps of a challenge, as they were for the player's level when they first saw the challenge, and
// what the player has bought.
struct ChallengeMetaData {
  using BySteps = std::map<int, int>;

  BySteps StepsSkipPrice;
  BySteps StepsExtraChanceBase;  // above 0 when an honour cup is raffled at this step
  BySteps StepsExtraChanceMultiplier;
  BySteps StepsExtraChance;  // chances that the player has bought
  BySteps StepExtraChanceMax;
  bool IsEntryFeePaid = false;

  bool IsInitializedBefore() const { return !StepsSkipPrice.empty(); }
  void Fill(const std::vector<Challenge::Step>& steps, int level);

  static int Of(const BySteps& table, int step);  // the value of a step; 0 when there is none
  bool IsRaffle(int step) const { return Of(StepsExtraChanceBase, step) > 0; }
  // What one more chance costs at this step.
  int ChancePrice(int step) const;
  bool CanBuyChance(int step) const;

  // Reads the stored form. A text that can't be read gives new data.
  static ChallengeMetaData Read(const std::string& text);
  std::string Write() const;
};

}  // namespace veloria
