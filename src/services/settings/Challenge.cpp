#include "services/settings/Challenge.h"

#include "base/Error.h"
#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"

namespace veloria {

namespace {

std::optional<std::vector<Challenge::Item>> ReadItems(const Json* list) {
  if (!list || list->IsNull()) return std::nullopt;
  std::vector<Challenge::Item> items;
  for (const Json& entry : list->Entries()) {
    Challenge::Item& item = items.emplace_back();
    item.item = entry.GetChecked("item", "");
    if (const Json* count = entry.Find("item_count"); count && !count->IsNull()) {
      item.item_count = count->As<std::string>();
    }
  }
  return items;
}

Challenge ReadOne(const Json& json) {
  Challenge challenge;
  challenge.start_date = json.GetChecked("start_date", 0);
  challenge.end_date = json.GetChecked("end_date", 0);
  challenge.name = json.GetChecked("name", "");
  challenge.price = json.GetChecked("price", "");
  challenge.new_price = json.GetChecked("new_price", "");
  challenge.uid = json.GetChecked("uid", "");
  challenge.version = json.GetChecked("version", "");
  challenge.description = json.GetChecked("description", "");
  challenge.type = json.GetChecked("type", "");
  challenge.active = json.GetChecked("active", false);
  if (const Json* steps = json.Find("steps"); steps && !steps->IsNull()) {
    for (const Json& entry : steps->Entries()) {
      challenge.steps.push_back({entry.GetChecked("description", ""), entry.GetChecked("name", ""),
                                 entry.GetChecked("price", ""), ReadItems(entry.Find("rewards")),
                                 ReadItems(entry.Find("win_conditions"))});
    }
  }
  return challenge;
}

using Items = std::optional<std::vector<Challenge::Item>> Challenge::Step::*;

const std::optional<std::string>* FindItem(const Challenge::Step* step, Items items, std::string_view key) {
  if (!step) throw Error("there is no step");
  if (!(step->*items)) throw Error("the step \"" + step->name + "\" has no such list");
  for (const Challenge::Item& item : *(step->*items)) {
    if (item.item == key) return &item.item_count;
  }
  return nullptr;
}

// Reads a value from a step of a challenge, and converts it with `read`. If the value is missing or invalid, `value`
// becomes `fallback`. An invalid value is also logged, in a line that begins with `label`.
template <typename Value, typename Read>
bool TryGet(const Challenge::Step* step, Items items, std::string_view key, const std::string& label, Value& value,
            Value fallback, Read read) {
  value = fallback;
  try {
    const std::optional<std::string>* found = FindItem(step, items, key);
    if (!found) return false;
    value = read(*found);
    return true;
  } catch (const std::exception& error) {
    log::Error(label + " Err: " + error.what());
    return false;
  }
}

std::string Label(const char* operation, std::string_view key) {
  return std::string(operation) + " [" + std::string(key) + "],";
}

std::string ReadText(const std::optional<std::string>& text) { return text.value_or(""); }

template <typename Number>
Number ReadNumber(const std::optional<std::string>& text) {
  if (!text) throw Error("there is no value");
  return ParseNumber<Number>(*text);
}

}  // namespace

std::vector<Challenge> Challenge::ReadList(const Json& json) {
  std::vector<Challenge> records;
  for (const Json& entry : json.Entries()) records.push_back(ReadOne(entry));
  return records;
}

int Challenge::Step::Number(std::string_view key, int fallback) const {
  int value = 0;
  return ChallengeStepUtil::TryGetWinConditionItemIntValue(this, key, value) ? value : fallback;
}

std::string Challenge::Step::Text(std::string_view key, const std::string& fallback) const {
  std::string value;
  return ChallengeStepUtil::TryGetWinConditionItemValue(this, key, value) ? value : fallback;
}

const Challenge::Step* Challenge::FindStep(std::string_view stepName) const {
  return FindBy(steps, &Step::name, stepName);
}

const Challenge* Challenge::Find(const std::vector<Challenge>& records, std::string_view recordName) {
  return FindBy(records, &Challenge::name, recordName);
}

bool ChallengeStepUtil::TryGetWinConditionItemValue(const Step* step, std::string_view itemKey,
                                                    std::string& itemValue) {
  return TryGet(step, &Step::win_conditions, itemKey, Label("TryGetWinConditionItemValue", itemKey), itemValue,
                std::string(), ReadText);
}

bool ChallengeStepUtil::TryGetWinConditionItemIntValue(const Step* step, std::string_view itemKey, int& itemValue) {
  return TryGet(step, &Step::win_conditions, itemKey, Label("TryGetWinConditionItemIntValue", itemKey), itemValue, -1,
                ReadNumber<int>);
}

bool ChallengeStepUtil::TryGetWinConditionItemDoubleValue(const Step* step, std::string_view itemKey,
                                                          double& itemValue) {
  return TryGet(step, &Step::win_conditions, itemKey, Label("TryGetWinConditionItemDoubleValue", itemKey), itemValue,
                -1.0, ReadNumber<double>);
}

bool ChallengeStepUtil::TryGetRewardItemValue(const Step* step, std::string_view itemKey, std::string& itemValue) {
  return TryGet(step, &Step::rewards, itemKey, "TryGetRewardItemValue", itemValue, std::string(), ReadText);
}

bool ChallengeStepUtil::TryGetRewardItemIntValue(const Step* step, std::string_view itemKey, int& itemValue) {
  return TryGet(step, &Step::rewards, itemKey, "TryGetRewardItemIntValue", itemValue, -1, ReadNumber<int>);
}

bool ChallengeStepUtil::IsTicketPayType(const Step* step) {
  std::string payType;
  return TryGet(step, &Step::win_conditions, "payType", "IsTicketPayType", payType, std::string(), ReadText) &&
         payType == "ticket";
}

Words ChallengeStepUtil::WordsIn(const Step& step, const std::string& key) {
  Words words;
  TryGetWinConditionItemValue(&step, key + "_fa", words.fa);
  TryGetWinConditionItemValue(&step, key + "_en", words.en);
  if (words.fa.empty()) words.fa = words.en;
  if (words.en.empty()) words.en = words.fa;
  return words;
}

}  // namespace veloria
