/*
 * Works out the reward for each pair of scores from 0 to one below the winning number, sorts the
 * rewards and shows the two ends of the list. The list is emptied before the fields are read, so
 * wrong input leaves no rewards from an earlier run.
 */
#include "app/devtools/TestPredictCupReward.h"

#include "base/Error.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(TestPredictCupReward)

void TestPredictCupReward::Describe(Type& type) {
  VELORIA_FIELDS(TestPredictCupReward, condition, predictOnA, predictOnB, roomFee, predictFee, divide, roomDivide,
                 result);
  VELORIA_OPERATIONS(TestPredictCupReward, SetRewardTest);
}

void TestPredictCupReward::SetRewardTest() {
  cupRewardList.clear();
  log::Guard("SetRewardTest", [this] {
    const auto read = [](const InputField& field) { return Json(field.Text()).As<std::int32_t>(); };
    const std::int64_t rounds = read(*condition), onA = read(*predictOnA), onB = read(*predictOnB);
    const std::int64_t fee = read(*roomFee), stake = read(*predictFee);
    const std::int64_t divisor = read(*divide), feeDivisor = read(*roomDivide);
    // At least one round means that the list has an entry, which front() and back() below rely on.
    // The upper limit keeps it to a million entries.
    if (rounds < 1 || rounds > 1000) throw Error("there must be from 1 to 1000 rounds to win");
    if (divisor == 0 || feeDivisor == 0) throw Error("nothing can be divided by 0");
    const std::int64_t share = (fee - stake) / feeDivisor;
    for (std::int64_t a = 0; a < rounds; ++a) {
      for (std::int64_t b = 0; b < rounds; ++b) {
        // With 7 rounds, 100 on A, 50 on B and a share of 200, a score of 6 to 0 gives 7 * (100 *
        // 1 + 50 * 13) * 200 = 1,050,000. The 64-bit numbers leave room for such products before
        // the division.
        const std::int64_t reward = rounds * (onA * (rounds - a + b) + onB * (rounds + a - b)) * share;
        cupRewardList.push_back(static_cast<std::int32_t>(reward / divisor));
      }
    }
    std::ranges::sort(cupRewardList);
    const auto text = [](std::int64_t number) { return std::to_string(number); };
    result->text = "condition = " + text(rounds) + " / roomFee = " + text(fee) + " / predictFee = " + text(stake) +
                   " / roomDivide = " + text(feeDivisor) + " / Min Value = " + text(cupRewardList.front()) +
                   " / Max Value = " + text(cupRewardList.back());
    log::Info(result->text);
  });
}

}  // namespace veloria
