#include "server/configuration/Expected.h"

#include <algorithm>

#include "models/backend/GiftRewardType.h"
#include "server/configuration/Things.h"

namespace veloria::configuration {

namespace {

std::string Quoted(std::string_view key) { return "\"" + std::string(key) + "\""; }

bool IsOf(const Json& value, Kind kind) {
  switch (kind) {
    case Kind::Integer:
      return value.IsInteger();
    case Kind::Number:
      return value.IsNumber();
    case Kind::Text:
    case Kind::PerhapsEmptyText:
      return value.IsText();
    case Kind::Flag:
      return value.IsBool();
    case Kind::List:
      return value.IsList();
    case Kind::Record:
    case Kind::Rewards:
      return value.IsRecord();
  }
  return false;
}

const char* NameOf(Kind kind) {
  constexpr const char* names[] = {"a whole number", "a number", "a text",   "a text",
                                   "true or false",  "a list",   "a record", "a record"};
  return names[static_cast<std::size_t>(kind)];
}

// What packs, gift codes and steps bring beside the things that a player is shown as rewards.
constexpr std::string_view otherRewards[] = {"tournament_point", "gold_spin",  "chat_pack",
                                             "avatar_range",     "real_price", "real_ticket"};

}  // namespace

void Expect(const Json& record, const Expected& member) {
  const Json* const value = record.Find(member.key);
  if (!value) throw Error(Quoted(member.key) + " is missing");
  if (member.kind == Kind::Text && *value == Json("")) throw Error(Quoted(member.key) + " is empty");
  if (!IsOf(*value, member.kind)) throw Error(Quoted(member.key) + " must be " + NameOf(member.kind));
  if (member.kind != Kind::Rewards) return;
  for (const auto& [name, amount] : value->Members()) {
    if (!IsReward(name)) throw Error(Quoted(member.key) + " has " + Quoted(name) + ", which is no reward");
    ExpectThing(name, amount);
  }
}

void ExpectNumber(const Json& record, std::string_view key) {
  const Json* const value = record.Find(key);
  if (!value) throw Error(Quoted(key) + " is missing");
  try {
    value->As<int>();
  } catch (const Error&) {
    throw Error(Quoted(key) + " must be a whole number");
  }
}

void ExpectAll(const Json& record, const std::vector<Expected>& members) {
  for (const Expected& member : members) Expect(record, member);
}

void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members) {
  Expect(record, {list, Kind::List});
  const Json::List& entries = record[list].Entries();
  for (std::size_t i = 0; i < entries.size(); ++i) {
    try {
      ExpectAll(entries[i], members);
    } catch (const Error& error) {
      throw Error(Quoted(list) + ", entry " + std::to_string(i + 1) + ": " + error.what());
    }
  }
}

bool IsReward(std::string_view name) {
  const auto& names = models::NamesOf(models::GiftRewardType());
  const auto number = names.NumberOf(name);
  return (number && names.NameOf(*number) == name) || std::ranges::find(otherRewards, name) != std::end(otherRewards);
}

}  // namespace veloria::configuration
