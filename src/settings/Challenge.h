#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria {

class Json;

// A record format that serves two purposes. It describes the timed challenges. And it holds all settings and
// catalogues: there, a record is a group of settings, each step is an entry with a name, and each condition or reward
// is a key with a value.
struct Challenge {
  // A key with a value. A missing value doesn't mean the same as an empty one.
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
  int start_date = 0;  // when the challenge begins, in Unix seconds
  int end_date = 0;
  std::string name;  // for a challenge, the English title, "_", and the Persian title
  std::string price;
  std::string new_price;
  std::string uid;
  std::string version;
  std::string description;
  std::string type;
  bool active = false;

  // Reads a list of records. Throws Error if the JSON is no such list.
  static std::vector<Challenge> ReadList(const Json& json);

  // Finds the first step with this name, or gives null.
  const Step* FindStep(std::string_view stepName) const;
  // Finds the first record with this name in a list, or gives null.
  static const Challenge* Find(const std::vector<Challenge>& records, std::string_view recordName);
};

// Reads values from a step. If a value is missing, the functions return false and set it to -1 or to an empty text. The
// same happens if a value can't be read, which is also logged.
class ChallengeStepUtil {
 public:
  using Step = Challenge::Step;
  static bool TryGetWinConditionItemValue(const Step* step, std::string_view itemKey, std::string& itemValue);
  static bool TryGetWinConditionItemIntValue(const Step* step, std::string_view itemKey, int& itemValue);
  static bool TryGetWinConditionItemDoubleValue(const Step* step, std::string_view itemKey, double& itemValue);
  static bool TryGetRewardItemValue(const Step* step, std::string_view itemKey, std::string& itemValue);
  static bool TryGetRewardItemIntValue(const Step* step, std::string_view itemKey, int& itemValue);
  static bool IsTicketPayType(const Step* step);
  // Reads a text in both languages from two conditions, such as "name_fa" and "name_en". If one is missing, the other
  // one is used for both.
  static Words WordsIn(const Step& step, const std::string& key);
};

}  // namespace veloria
