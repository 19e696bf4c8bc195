#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "server/configuration/Things.h"

// What the checks of all files ask. Each throws Error that names the member.
namespace veloria::configuration {

// Numbers and flags may be written as a text. A gift is made of rewards, written as {"coin": 200}, but of none that
// only maps and shops know.
enum class Kind { Integer, Number, Text, PerhapsEmptyText, Flag, List, Record, Gift };

struct Expected {
  std::string_view key;
  Kind kind;
};

// The record must have this member, and of this kind.
void Expect(const Json& record, const Expected& member);
// The same for a whole number, 0 or more, that may also be written as a text.
void ExpectNumber(const Json& record, std::string_view key);
// It must be "coin" or "ticket".
void ExpectCurrency(const Json& record, std::string_view key);
// No number in these settings, at any depth, may be written as "1,000", which the game reads as another one, or lie
// below -1, which switches some things off: a price of -20 would pay who should pay.
void ExpectSoundNumbers(const Json& settings);
void ExpectAll(const Json& record, const std::vector<Expected>& members);
// The record must have a list whose entries all have these members.
void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members);

// No other record may have said the same under this key.
void ExpectNew(const Json& record, std::string_view key, std::set<std::string>& known);

// The record must have these rewards, each with a name that can be given and an amount; only maps may have none.
void ExpectRewards(const Json& record, std::string_view key, Place place);
// A list of amounts, all of one reward.
void ExpectAmounts(const Json& record, const char* list, std::string_view reward);
// The record must have `steps`, and each must pass a check; they count from 1.
void ExpectSteps(const Json& record, const std::function<void(const Json& step, int number)>& check);
// Where there is a `day` on which something is on, it must be one of a year, as "12/21".
void ExpectDay(const Json& record);

}  // namespace veloria::configuration
