#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"

// What the checks of all files ask. Each throws Error that names the member.
namespace veloria::configuration {

// Rewards are things that can be given, written as {"coin": 200}.
enum class Kind { Integer, Number, Text, PerhapsEmptyText, Flag, List, Record, Rewards };

struct Expected {
  const char* key;
  Kind kind;
};

// The record must have this member, and of this kind.
void Expect(const Json& record, const Expected& member);
// The same for a whole number that may also be written as a text.
void ExpectNumber(const Json& record, std::string_view key);
void ExpectAll(const Json& record, const std::vector<Expected>& members);
// The record must have a list whose entries all have these members.
void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members);

// Whether something of this name can be given to a player.
bool IsReward(std::string_view name);

}  // namespace veloria::configuration
