#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria {

class Json;

// A record from the back end. It describes a timed challenge with its steps, conditions and rewards. The back end uses
// the same format for settings and catalogues: there, a record is a group of settings, a step is an entry of that
// group, and conditions and rewards are pairs of a key and a value.
struct Challenge {
  // A condition or a reward: a key with a value. The value may be missing, which doesn't mean the same as an empty
  // text.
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

    // The value of a condition, or `fallback` if the step lacks it. A number that can't be read is also logged.
    int Number(std::string_view key, int fallback = 0) const;
    std::string Text(std::string_view key, const std::string& fallback = "") const;
  };

  std::vector<Step> steps;
  int start_date = 0;  // when the challenge begins, in Unix seconds
  int end_date = 0;
  // The title of the challenge in English and in Persian, joined by "_"; in other records a plain name.
  std::string name;
  std::string price;
  std::string new_price;
  std::string uid;
  std::string version;
  std::string description;
  std::string type;
  bool active = false;

  // Reads a list of challenges or settings from JSON. Throws Error if the JSON is no such list.
  static std::vector<Challenge> ReadList(const Json& json);

  // Finds the record's first step with this name, or gives null.
  const Step* FindStep(std::string_view stepName) const;
  // Finds the first record with this name in a list, or gives null.
  static const Challenge* Find(const std::vector<Challenge>& records, std::string_view recordName);
};

// Reads values from a step of a challenge. If a value is missing or can't be read, the functions return false, and set
// it to -1 or to an empty text.
class ChallengeStepUtil {
 public:
  using Step = Challenge::Step;
  static bool TryGetWinConditionItemValue(const Step* step, std::string_view itemKey, std::string& itemValue);
  static bool TryGetWinConditionItemIntValue(const Step* step, std::string_view itemKey, int& itemValue);
  static bool TryGetWinConditionItemDoubleValue(const Step* step, std::string_view itemKey, double& itemValue);
  static bool TryGetRewardItemValue(const Step* step, std::string_view itemKey, std::string& itemValue);
  static bool TryGetRewardItemIntValue(const Step* step, std::string_view itemKey, int& itemValue);
  static bool IsTicketPayType(const Step* step);
  // Reads a text in Persian and English from two conditions of a step, such as "name_fa" and "name_en". If one of them
  // is missing, the other is used for both languages.
  static Words WordsIn(const Step& step, const std::string& key);
};

}  // namespace veloria
