/*
 * Checks one challenge of the configuration and throws an Error at the first fault that it finds.
 * CheckChallenge looks at the challenge's own fields, then has its steps checked one at a time by
 * CheckStep, which hands goals on to CheckGoal. The caller supplies `maps`, the names that count
 * as goals besides the deeds listed here.
 */
#include <algorithm>

#include "base/Version.h"
#include "models/backend/GiftRewardType.h"
#include "server/configuration/Checks.h"
#include "server/configuration/Expected.h"

namespace veloria::configuration {

namespace {

// The actions that a challenge can ask of players, apart from winning games on a certain map. The game counts them with
// `Deeds::Count`.
constexpr std::string_view deeds[] = {"exp",
                                      "break",
                                      "break_a",
                                      "kot",
                                      "h_kot",
                                      "Shelem",
                                      "shelem_more_obligate_score",
                                      "shelem_more_set_score_15",
                                      "shelem_more_set_score_20",
                                      "soor",
                                      "a_stone",
                                      "j_stone",
                                      "collect_two_stone",
                                      "collect_ten_stone",
                                      "hit_nut",
                                      "avatar",
                                      "back_card",
                                      "front_card",
                                      "uno_card",
                                      "four_stones_card",
                                      "buy_dice",
                                      "visitor_panel",
                                      "predict",
                                      "donation",
                                      "news_open",
                                      "news_like",
                                      "news_open_comments",
                                      "news_write_comment",
                                      "cinema_end_video",
                                      "cinema_video_like"};

// The settings that a step of a challenge may have besides its goal, such as the price for skipping it.
constexpr std::string_view stepSettings[] = {"step_skip_below_500",
                                             "step_skip_500_1000",
                                             "step_skip_abow_1000",
                                             "step_extra_chance_base_below_500",
                                             "step_extra_chance_base_500_1000",
                                             "step_extra_chance_base_abow_1000",
                                             "step_extra_chance_multiplier_below_500",
                                             "step_extra_chance_multiplier_500_1000",
                                             "step_extra_chance_multiplier_abow_1000",
                                             "step_extra_max_chance",
                                             "step_raffle_tickets"};

// Whether the goal of a challenge, such as "roll_6", consists of the text `kind` and a number from `first` to `last`.
bool IsCounted(const std::string& deed, const std::string& kind, int first, int last) {
  // Compares whole names instead of reading the number, so only the plain spelling fits: with
  // `kind` "roll_" and the range 1 to 6, "roll_6" matches in the last round, while "roll_7" and
  // "roll_06" match nothing.
  for (int value = first; value <= last; ++value) {
    if (deed == kind + std::to_string(value)) return true;
  }
  return false;
}

// Looks up the name before the count, so a misspelt setting that CheckStep passes on is reported
// as an unknown goal, whatever its value. A goal with a count of 0 is refused as well.
void CheckGoal(const std::string& goal, const Json& count, const std::set<std::string>& maps) {
  const bool isKnown = std::ranges::find(deeds, goal) != std::end(deeds) || IsCounted(goal, "play_", 1, 14) ||
                       IsCounted(goal, "roll_", 1, 6) || maps.contains(goal);
  if (!isKnown) throw Error("the goal \"" + goal + "\" is neither a map nor a deed that the game counts");
  ExpectAmount(goal, count);
  if (count.As<int>() < 1) throw Error("the goal \"" + goal + "\" must be at least 1");
}

void CheckStep(const Json& step, const std::set<std::string>& maps) {
  ExpectAll(
      step,
      {{"name", Kind::Text}, {"description", Kind::Text}, {"rewards", Kind::Gift}, {"win_conditions", Kind::Record}});
  const Json::Record& rewards = step["rewards"].Members();
  // Rewards are looked up by name among those of GiftRewardType, so a new kind of reward needs a
  // name there before a step can give it.
  for (const auto& [name, amount] : rewards) {
    const bool isGiven = NamesOf(models::GiftRewardType()).NumberOf(name).has_value();
    if (!isGiven) throw Error("\"" + name + "\" can't be a step's reward");
  }
  const Json::Record& conditions = step["win_conditions"].Members();
  if (conditions.empty()) throw Error("\"win_conditions\" is empty");
  // The order of the conditions matters: the first must be a goal, even if its name is that of a
  // setting. With "roll_6" first and "step_raffle_tickets" second both find their check; the other
  // way round, the setting is taken for a goal and refused, unless a map has that name.
  CheckGoal(conditions.front().first, conditions.front().second, maps);
  for (auto setting = conditions.begin() + 1; setting != conditions.end(); ++setting) {
    const auto& [name, value] = *setting;
    if (std::ranges::find(stepSettings, name) == std::end(stepSettings)) {
      // A name that isn't one of the known settings must be a further goal, which players have to reach in this step of
      // the challenge.
      CheckGoal(name, value, maps);
      continue;
    }
    ExpectAmount(name, value);
    // A base chance above 0 makes the step a raffle. "step_extra_chance_base_below_500" with the
    // value 5 demands that "chamber_cup" is the first reward, not merely one of them; with 0 it
    // demands nothing, and neither do the "multiplier" settings.
    const bool isRaffle = name.starts_with("step_extra_chance_base") && value.As<int>() > 0;
    if (isRaffle && rewards.front().first != "chamber_cup") {
      throw Error("the first of the \"rewards\" must be the \"chamber_cup\" that is raffled");
    }
  }
}

}  // namespace

void CheckChallenge(const Json& challenge, const std::set<std::string>& maps) {
  ExpectAll(challenge, {{"uid", Kind::Text},
                        {"name", Kind::Text},
                        {"description", Kind::Text},
                        {"version", Kind::Text},
                        {"active", Kind::Flag}});
  ParseVersion(challenge["version"].As<std::string>());
  ExpectDay(challenge);
  // Both prices are optional: an empty one is passed over, and only one that is filled in must be
  // an amount.
  for (const char* price : {"price", "new_price"}) {
    if (!challenge.GetChecked(price, "").empty()) ExpectAmount(price, challenge[price]);
  }
  ExpectSteps(challenge, [&](const Json& step, int) { CheckStep(step, maps); });
  // CheckStep runs once for each step, so it can't notice that there are none.
  if (challenge["steps"].Size() == 0) throw Error("\"steps\" is empty");
}

}  // namespace veloria::configuration
