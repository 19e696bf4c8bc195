/*
 * Builds per-step tables of prices and limits from a challenge's settings, answers price questions
 * from them, and converts them to and from stored JSON text. Fill picks the settings that suit the
 * player's level, and the query methods treat a step missing from a table as 0. Read and Write
 * walk the same list of members, so both use the same keys.
 */
#include "rewards/challenges/ChallengeMetaData.h"

#include <cstdint>
#include <limits>

#include "base/Json.h"
#include "base/Numbers.h"

namespace veloria {

namespace {

struct Member {
  const char* key;
  ChallengeMetaData::BySteps ChallengeMetaData::* table;
};
// A table is stored and loaded only if it is listed here. Renaming a key makes Read skip the
// values already stored under the old one.
constexpr std::array members = {
    Member{"skipPrices", &ChallengeMetaData::StepsSkipPrice},
    Member{"extraChanceBase", &ChallengeMetaData::StepsExtraChanceBase},
    Member{"extraChanceMultiplier", &ChallengeMetaData::StepsExtraChanceMultiplier},
    Member{"stepChance", &ChallengeMetaData::StepsExtraChance},
    Member{"stepExtraChanceMax", &ChallengeMetaData::StepExtraChanceMax},
};

}  // namespace

void ChallengeMetaData::Fill(const std::vector<Challenge::Step>& steps, int level) {
  // Levels 500 and 1000 both belong to the middle band; 499 is below it and 1001 above. The
  // spelling "abow" has to match the keys in the settings, which
  // ChallengeManager::IsLotteryChallenge also reads.
  const std::string band = level < 500 ? "below_500" : level <= 1000 ? "500_1000" : "abow_1000";
  for (std::size_t i = 0; i < steps.size(); ++i) {
    const auto read = [&](const std::string& key, BySteps& table) {
      int value = 0;
      if (ChallengeStepUtil::TryGetWinConditionItemIntValue(&steps[i], key, value)) {
        // Keeps an entry that already exists, and leaves a step without this setting out of the
        // table.
        table.emplace(static_cast<int>(i), value);
      }
    };
    read("step_skip_" + band, StepsSkipPrice);
    read("step_extra_chance_base_" + band, StepsExtraChanceBase);
    read("step_extra_chance_multiplier_" + band, StepsExtraChanceMultiplier);
    read("step_extra_max_chance", StepExtraChanceMax);
  }
}

int ChallengeMetaData::Of(const BySteps& table, int step) {
  const auto entry = table.find(step);
  return entry == table.end() ? 0 : entry->second;
}

int ChallengeMetaData::ChancePrice(int step) const {
  // With base 10, multiplier 5 and 3 chances bought, the next one costs 10 + 5 * 3 = 25. The
  // 64-bit product can't overflow before the clamp.
  const std::int64_t price =
      Of(StepsExtraChanceBase, step) + std::int64_t{Of(StepsExtraChanceMultiplier, step)} * Of(StepsExtraChance, step);
  return static_cast<int>(std::clamp<std::int64_t>(price, 0, std::numeric_limits<int>::max()));
}

bool ChallengeMetaData::CanBuyChance(int step) const {
  // A step without a maximum counts as 0, so no chance can be bought there.
  return IsRaffle(step) && Of(StepsExtraChance, step) < Of(StepExtraChanceMax, step);
}

ChallengeMetaData ChallengeMetaData::Read(const std::string& text) {
  try {
    const Json record = Json::Parse(text);
    ChallengeMetaData data;
    for (const Member& member : members) {
      const Json* table = record.Find(member.key);
      if (!table || table->IsNull()) continue;
      for (const auto& [step, value] : table->Members()) {
        (data.*member.table)[ParseNumber<int>(step)] = value.As<int>();
      }
    }
    data.IsEntryFeePaid = record.GetChecked("isEntryFeePaid", false);
    return data;
  } catch (const std::exception&) {
    // One unreadable value discards everything, including tables already read and the paid entry
    // fee.
    return {};
  }
}

std::string ChallengeMetaData::Write() const {
  Json record;
  for (const Member& member : members) {
    Json table = Json::Record();
    for (const auto& [step, value] : this->*member.table) table.Set(std::to_string(step), value);
    record.Set(member.key, std::move(table));
  }
  record.Set("isEntryFeePaid", IsEntryFeePaid);
  return record.Write();
}

}  // namespace veloria
