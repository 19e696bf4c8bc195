/*
 * Checks parsed JSON settings: a check returns silently if the value fits and otherwise throws an
 * Error whose message names the key. Expect is the base of the others, which mostly call it first
 * to prove that a member exists and has the right kind before they read its content. Checks that
 * walk through a list catch the Error of an inner check and throw it again with the list's name or
 * the entry's position in front, so a message reads from the outside in. Nothing is remembered
 * between calls except in the set that the caller passes to ExpectNew.
 */
#include "server/configuration/Expected.h"

#include <algorithm>

#include "base/DateTime.h"
#include "models/backend/GiftRewardType.h"
#include "server/configuration/Sent.h"

namespace veloria::configuration {

namespace {

std::string Quoted(std::string_view key) { return "\"" + std::string(key) + "\""; }

// Gives a text without its JSON quotes, so that 12 and "12" look the same to the checks below.
std::string TextOf(const Json& value) { return value.IsText() ? value.As<std::string>() : value.Write(); }

bool IsNumber(const Json& value, const char* signs) {
  // Looks at the characters first, so a form such as 1e5 is refused for its "e" before any
  // conversion is tried.
  if (TextOf(value).find_first_not_of(signs) != std::string::npos) return false;
  try {
    value.As<std::int64_t>();
    return true;
  } catch (const Error&) {
    return false;
  }
}

bool IsOf(const Json& value, Kind kind) {
  static constexpr std::string_view flags[] = {"true", "false", "1", "0"};
  switch (kind) {
    case Kind::Integer:
      return IsNumber(value, "-0123456789");
    case Kind::Number:
      return IsNumber(value, "-.0123456789");
    case Kind::Text:
    // Both kinds of text are equal here; only Expect tells them apart, by refusing "" for
    // Kind::Text.
    case Kind::PerhapsEmptyText:
      return value.IsText();
    case Kind::Flag:
      return std::ranges::find(flags, TextOf(value)) != std::end(flags);
    case Kind::List:
      return value.IsList();
    case Kind::Record:
    case Kind::Gift:
      return value.IsRecord();
  }
  return false;
}

const char* NameOf(Kind kind) {
  // Indexed by the value of the Kind, so the order and number of these names must match the enum.
  constexpr const char* names[] = {"a whole number", "a number", "a text",   "a text",
                                   "true or false",  "a list",   "a record", "a record"};
  return names[static_cast<std::size_t>(kind)];
}

// Names that may stand in a list of rewards, although the game never shows them to players as rewards.
constexpr std::string_view otherRewards[] = {"tournament_point", "gold_spin",  "chat_pack",
                                             "avatar_range",     "real_price", "real_ticket"};
// Some names are also in otherRewards: "avatar_range" is a known reward and passes for a map or a
// draw, but not for a gift.
constexpr std::string_view notInGifts[] = {"none",         "cup",        "coin_donate", "NormalSpin",
                                           "avatar_range", "real_price", "real_ticket"};

// Whether this is the name of a reward that the game knows.
bool IsReward(std::string_view name) {
  const auto& names = NamesOf(models::GiftRewardType());
  const auto number = names.NumberOf(name);
  // The number must lead back to the same name, so only the exact spelling counts, whatever else
  // NumberOf accepts.
  return (number && names.NameOf(*number) == name) || std::ranges::find(otherRewards, name) != std::end(otherRewards);
}

}  // namespace

void Expect(const Json& record, const Expected& member) {
  const Json* const value = record.Find(member.key);
  if (!value) throw Error(Quoted(member.key) + " is missing");
  if (member.kind == Kind::Text && *value == Json("")) throw Error(Quoted(member.key) + " is empty");
  if (!IsOf(*value, member.kind)) throw Error(Quoted(member.key) + " must be " + NameOf(member.kind));
  // ExpectRewards calls Expect again, but with Kind::Record, so this recursion ends after one
  // round.
  if (member.kind == Kind::Gift) ExpectRewards(record, member.key, Place::Gift);
}

void ExpectNew(const Json& record, std::string_view key, std::set<std::string>& known) {
  // The insertion is itself the test, and it leaves the value in the set for later records. Each
  // key that is checked needs its own set.
  const bool isNew = known.insert(record[key].As<std::string>()).second;
  if (!isNew) throw Error(Quoted(key) + " " + record[key].Write() + " is there twice");
}

void ExpectRewards(const Json& record, std::string_view key, Place place) {
  Expect(record, {key, Kind::Record});
  const Json::Record& rewards = record[key].Members();
  if (rewards.empty() && place != Place::Map) throw Error(Quoted(key) + " is empty");
  for (const auto& [name, amount] : rewards) {
    if (!IsReward(name)) throw Error(Quoted(key) + " has " + Quoted(name) + ", which is no reward");
    const bool isUnfit = place == Place::Gift && std::ranges::find(notInGifts, name) != std::end(notInGifts);
    if (isUnfit) throw Error(Quoted(key) + " has " + Quoted(name) + ", which no gift brings");
    ExpectAmount(name, amount, place);
  }
}

void ExpectAmounts(const Json& record, const char* list, std::string_view reward) {
  Expect(record, {list, Kind::List});
  for (const Json& amount : record[list].Entries()) {
    try {
      ExpectAmount(reward, amount);
    } catch (const Error& error) {
      throw Error(Quoted(list) + ": " + error.what());
    }
  }
}

void ExpectSteps(const Json& record, const std::function<void(const Json& step, int number)>& check) {
  Expect(record, {"steps", Kind::List});
  int number = 0;
  for (const Json& step : record["steps"].Entries()) {
    ++number;
    try {
      check(step, number);
    } catch (const Error& error) {
      // The failed step may not even be a record, so this is tested before its name is looked up
      // for the message.
      const bool named = step.IsRecord() && step.Has("name");
      throw Error("step " + std::to_string(number) + (named ? " (" + step["name"].Write() + ")" : "") + ": " +
                  error.what());
    }
  }
}

void ExpectDay(const Json& record) {
  const Json* const day = record.Find("day");
  if (!day) return;
  const std::string text = day->As<std::string>();
  // 2024 is a leap year, so "02/29" is accepted. Writing the date out again and comparing it
  // refuses any other spelling that the parser might let through, such as "2/9".
  const auto date = DateTime::ParseUtc(text + "/2024", "MM/dd/yyyy");
  if (!date || date->FormatUtc("MM/dd") != text) throw Error("\"day\" must be month and day, such as \"12/21\"");
}

void ExpectNumber(const Json& record, std::string_view key) {
  const Json* const value = record.Find(key);
  if (!value) throw Error(Quoted(key) + " is missing");
  // The key also serves as the name of the reward whose rules ExpectAmount applies.
  ExpectAmount(key, *value);
}

void ExpectCurrency(const Json& record, std::string_view key) {
  Expect(record, {key, Kind::Text});
  const bool isKnown = record[key] == Json("coin") || record[key] == Json("ticket");
  if (!isKnown) throw Error(Quoted(key) + " must be \"coin\" or \"ticket\"");
}

void ExpectSoundNumbers(const Json& settings) {
  for (const auto& [key, value] : settings.Members()) {
    if (IsForReaders(key)) continue;
    // A single value is wrapped in a list of one, so that the same loop serves both cases.
    for (const Json& one : value.IsList() ? value.Entries() : Json::List{value}) {
      if (one.IsRecord()) ExpectSoundNumbers(one);
      if (!one.IsNumber() && !one.IsText()) continue;
      const std::string text = one.As<std::string>();
      // Only texts made up entirely of digits, commas and minus signs are refused for a comma:
      // "1,000" fails, while a sentence with a comma passes.
      const bool hasCommas = text.find(',') != text.npos && text.find_first_not_of("0123456789,-") == text.npos;
      // The text goes into a small record so that GetOr can read it as a number. The comparison is
      // strict: -1 passes and -20 doesn't.
      const bool isBelow = Json(Json::Record{{"number", text}}).GetOr("number", 0.0) < -1;
      if (hasCommas || isBelow) throw Error(Quoted(key) + " can't be " + one.Write());
    }
  }
}

void ExpectAll(const Json& record, const std::vector<Expected>& members) {
  // The order of the members decides which fault is reported, since the first one ends the check.
  for (const Expected& member : members) Expect(record, member);
}

void ExpectList(const Json& record, const char* list, const std::vector<Expected>& members) {
  Expect(record, {list, Kind::List});
  const Json::List& entries = record[list].Entries();
  for (std::size_t i = 0; i < entries.size(); ++i) {
    try {
      ExpectAll(entries[i], members);
    } catch (const Error& error) {
      // Entries are counted from 1 in the message, so a fault at index 0 is reported as entry 1.
      // An empty list passes.
      throw Error(Quoted(list) + ", entry " + std::to_string(i + 1) + ": " + error.what());
    }
  }
}

}  // namespace veloria::configuration
