#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria {

class Json;

// One record format serves two purposes: the timed challenges, and the keyed store of tunable data, in which a record
// is a group of settings, a step one named entry of it, and each condition or reward a key with its value.
struct Challenge {
  // An absent text is not the same as an empty one.
  struct Item {
    std::string item;
    std::optional<std::string> item_count;
  };
  struct Step {
    std::string description;
    std::string name;
    std::string price;
    std::optional<std::vector<Item>> rewards;
    std::optional<std::vector<Item>> win_conditions;
  };

  std::vector<Step> steps;
  int start_date = 0;  // Unix seconds
  int end_date = 0;
  std::string name;  // of a challenge: English title, "_", Persian title
  std::string price;
  std::string new_price;
  std::string uid;
  std::string version;
  std::string description;
  std::string type;
  bool active = false;

  // Throws Error when the JSON is no list of records.
  static std::vector<Challenge> ReadList(const Json& json);

  // The first step of this name, or null.
  const Step* FindStep(std::string_view stepName) const;
  // The first record of this name, or null.
  static const Challenge* Find(const std::vector<Challenge>& records, std::string_view recordName);
};

// Takes typed values out of a step. What is missing gives false and -1 or an empty text; what can't be read is logged
// too.
class ChallengeStepUtil {
 public:
  using Step = Challenge::Step;
  static bool TryGetWinConditionItemValue(const Step* step, std::string_view itemKey, std::string& itemValue);
  static bool TryGetWinConditionItemIntValue(const Step* step, std::string_view itemKey, int& itemValue);
  static bool TryGetWinConditionItemDoubleValue(const Step* step, std::string_view itemKey, double& itemValue);
  static bool TryGetRewardItemValue(const Step* step, std::string_view itemKey, std::string& itemValue);
  static bool TryGetRewardItemIntValue(const Step* step, std::string_view itemKey, int& itemValue);
  static bool IsTicketPayType(const Step* step);
  // The conditions "name_fa" and "name_en", for example. Where one is missing, the other one stands in.
  static Words WordsIn(const Step& step, const std::string& key);
};

}  // namespace veloria
