#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "server/configuration/Things.h"

// What the checks of all files have in common. Each function throws Error that names the member.
namespace veloria::configuration {

// The kinds of members. Numbers and flags may be written as a text. A gift consists of rewards, written as {"coin":
// 200}; rewards that only maps and shops know aren't allowed in it.
enum class Kind { Integer, Number, Text, PerhapsEmptyText, Flag, List, Record, Gift };

struct Expected {
  std::string_view key;
  Kind kind;
};

// The record must have this member, and it must be of this kind.
void Expect(const Json& record, const Expected& member);
// The member must be a whole number, 0 or more, which may also be written as a text.
void ExpectNumber(const Json& record, std::string_view key);
// The member must be "coin" or "ticket".
void ExpectCurrency(const Json& record, std::string_view key);
// No number in these settings, at any depth, may be written as "1,000", which the game reads as another number, or be
// lower than -1, which switches some things off: with a price of -20 the player would get money.
void ExpectSoundNumbers(const Json& settings);
void ExpectAll(const Json& record, const std::vector<Expected>& members);
// The record must have a list whose entries all have these members.
void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members);

// No other record may have the same value under this key.
void ExpectNew(const Json& record, std::string_view key, std::set<std::string>& known);

// The record must have these rewards, each with a name that can be given and an amount; only maps may have none.
void ExpectRewards(const Json& record, std::string_view key, Place place);
// The member must be a list of amounts, all for the same reward.
void ExpectAmounts(const Json& record, const char* list, std::string_view reward);
// The record must have `steps`, and each must pass a check; steps are counted from 1.
void ExpectSteps(const Json& record, const std::function<void(const Json& step, int number)>& check);
// If something is on at a `day`, that must be a day of the year, such as "12/21".
void ExpectDay(const Json& record);

}  // namespace veloria::configuration
