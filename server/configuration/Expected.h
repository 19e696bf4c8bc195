#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "server/configuration/Things.h"

// Functions that the checks of all configuration files use. Each throws Error with the name of the wrong member.
namespace veloria::configuration {

// The kinds of members. Numbers and flags may be written as a text. A gift consists of rewards, written as {"coin":
// 200}; rewards that only maps and shops know aren't allowed in it.
enum class Kind { Integer, Number, Text, PerhapsEmptyText, Flag, List, Record, Gift };

struct Expected {
  std::string_view key;
  Kind kind;
};

// Throws Error unless a record of the configuration has this member, and its value is of the right kind.
void Expect(const Json& record, const Expected& member);
// Throws Error unless the member is a whole number, 0 or more, which may also be written as a text.
void ExpectNumber(const Json& record, std::string_view key);
// Throws Error unless the member of the record names a currency: "coin" or "ticket".
void ExpectCurrency(const Json& record, std::string_view key);
// No number in these settings, at any depth, may be written as "1,000", which the game reads as another number, or be
// lower than -1, which switches some things off: with a price of -20 the player would get money.
void ExpectSoundNumbers(const Json& settings);
void ExpectAll(const Json& record, const std::vector<Expected>& members);
// Throws Error unless the record has this list, and all entries of the list have these members.
void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members);

// Throws Error if another record had the same value under this key before.
void ExpectNew(const Json& record, std::string_view key, std::set<std::string>& known);

// Throws Error unless the record has rewards, each with an amount and a name that can be given; only maps may have
// none.
void ExpectRewards(const Json& record, std::string_view key, Place place);
// Throws Error unless the member is a list of amounts, all for the same reward.
void ExpectAmounts(const Json& record, const char* list, std::string_view reward);
// Throws Error unless the record has `steps` that all pass a check; steps are counted from 1.
void ExpectSteps(const Json& record, const std::function<void(const Json& step, int number)>& check);
// Throws Error if the record has a `day` that is no day of the year, such as "12/21".
void ExpectDay(const Json& record);

}  // namespace veloria::configuration
