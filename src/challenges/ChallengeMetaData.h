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
  BySteps StepsExtraChanceBase;  // for each step, a number above 0 if an honour cup is raffled there
  BySteps StepsExtraChanceMultiplier;
  BySteps StepsExtraChance;  // for each step, the chances in the raffle that the player has bought
  BySteps StepExtraChanceMax;
  bool IsEntryFeePaid = false;

  bool IsInitializedBefore() const { return !StepsSkipPrice.empty(); }
  void Fill(const std::vector<Challenge::Step>& steps, int level);

  static int Of(const BySteps& table, int step);  // the number that a table has for a step, or 0
  bool IsRaffle(int step) const { return Of(StepsExtraChanceBase, step) > 0; }
  // The price of one more chance in the raffle at this step.
  int ChancePrice(int step) const;
  bool CanBuyChance(int step) const;

  // Reads the text that `Write` has made. If the text can't be read, the result is new data.
  static ChallengeMetaData Read(const std::string& text);
  std::string Write() const;
};

}  // namespace veloria
