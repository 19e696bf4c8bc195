#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "server/configuration/Things.h"

// Functions that check the members of configuration files. Each throws an Error that names the first wrong member.
namespace veloria::configuration {

// The kinds of values that a setting can have. Numbers and flags may also be written as texts. A gift is a record of
// rewards, such as {"coin": 200}, in which some rewards aren't allowed.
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
// Throws Error if the settings contain, at any depth, a number written as "1,000", which the game would misread, or one
// below -1: with a price of -20 the player would get money. The number -1 itself switches some things off.
void ExpectSoundNumbers(const Json& settings);
void ExpectAll(const Json& record, const std::vector<Expected>& members);
// Throws Error unless the record has this list, and all entries of the list have these members.
void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members);

// Throws Error if an earlier record had the same value for this key, such as the same id. `known` holds the values of
// all earlier records.
void ExpectNew(const Json& record, std::string_view key, std::set<std::string>& known);

// Throws Error unless the record has a list of rewards, each with a known name and a valid amount. `place` tells where
// the rewards are given; the list may only be empty for game tables (`Place::Map`).
void ExpectRewards(const Json& record, std::string_view key, Place place);
// Throws Error unless the member is a list of amounts, all for the same reward.
void ExpectAmounts(const Json& record, const char* list, std::string_view reward);
// Runs a check for each entry of the record's list `steps`, whose number counts from 1. Throws Error if there is no
// such list, or if an entry fails.
void ExpectSteps(const Json& record, const std::function<void(const Json& step, int number)>& check);
// Throws Error if the record has a `day` that isn't a day of the year, written in the form "12/21".
void ExpectDay(const Json& record);

}  // namespace veloria::configuration
