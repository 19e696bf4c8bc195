/*
 * Reads JSON text into a tree of Json values, writes such a tree as text, and gives checked access
 * to its parts. For reading, the nlohmann parser reports events to Builder, which keeps unfinished
 * lists and records on a stack and puts each finished one into its parent, until the root is left.
 * Writing walks the tree recursively, compact or indented. Records are vectors in the order of
 * their text, so a search by key is linear. Set, FindOrAdd and Add turn null into the container
 * they need, and the conversions at the end share AsNumber and Write.
 */
#include "base/Json.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "base/Encoding.h"
#include "base/Error.h"
#include "base/Numbers.h"

namespace veloria {

namespace {

// If a key comes twice in a JSON record, its last value is used, at the position of the first.
void DropDoubles(Json::Record& members) {
  // Up to this size, comparing each key with those before it takes at most 120 comparisons and no
  // allocation. Larger records go straight to the map, so that the work doesn't grow with the
  // square of their size.
  constexpr std::size_t fewMembers = 16;
  const auto isDouble = [&](const auto& member) {
    return std::any_of(std::as_const(members).data(), &member,
                       [&](const auto& earlier) { return earlier.first == member.first; });
  };
  if (members.size() <= fewMembers && std::none_of(members.begin(), members.end(), isDouble)) return;
  std::unordered_map<std::string_view, std::size_t> places;
  std::vector<bool> isDropped(members.size());
  for (std::size_t i = 0; i < members.size(); ++i) {
    // The map holds views of the keys in `members`, so the keys must stay in place while it is in
    // use, and only values are moved. For {"a":1,"b":2,"a":3}, the 3 goes to place 0 and place 2
    // is marked, which leaves a=3, b=2.
    const auto [place, isNew] = places.try_emplace(members[i].first, i);
    if (isNew) continue;
    members[place->second].second = std::move(members[i].second);
    isDropped[i] = true;
  }
  if (places.size() == members.size()) return;
  std::size_t next = 0;
  // `next` is captured by reference, so the count goes on even if the algorithm copies the
  // predicate.
  std::erase_if(members, [&](const auto&) { return isDropped[next++]; });
}

// Builds a JSON value from the events that the parser of the nlohmann library reports while it reads a text.
class Builder : public nlohmann::json_sax<nlohmann::json> {
 public:
  Builder(std::string_view text, JsonLimits limits) : text_(text), limits_(limits) {}

  bool null() override { return Put(Json()); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(number_integer_t value) override { return Put(value); }
  bool number_unsigned(number_unsigned_t value) override {
    // The parser reports integers without a minus sign as unsigned. Those above
    // 9223372036854775807 don't fit into std::int64_t, so they become doubles and may lose their
    // last digits.
    if (value > static_cast<number_unsigned_t>(std::numeric_limits<std::int64_t>::max())) {
      return Put(static_cast<double>(value));
    }
    return Put(static_cast<std::int64_t>(value));
  }
  bool number_float(number_float_t value, const string_t&) override { return Put(value); }
  bool string(string_t& value) override { return Put(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(std::size_t) override { return Open(true); }
  bool start_array(std::size_t) override { return Open(false); }
  bool key(string_t& value) override {
    open_.back().key = std::move(value);
    return true;
  }
  bool end_object() override {
    // The members are moved out first because Close removes their holder. Doubles are dropped only
    // now, so they have already counted towards the limit of values.
    Json::Record members = std::move(open_.back().members);
    DropDoubles(members);
    return Close(std::move(members));
  }
  bool end_array() override { return Close(std::move(open_.back().entries)); }
  bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception&) override {
    Fail(position, "unreadable JSON");
  }

  Json root;

 private:
  [[noreturn]] void Fail(std::size_t position, const std::string& what) const {
    const std::string_view before = text_.substr(0, std::min(position, text_.size()));
    const auto line = 1 + std::count(before.begin(), before.end(), '\n');
    const auto column = before.size() - (before.rfind('\n') + 1);
    throw Error(what + " at line " + std::to_string(line) + ", column " + std::to_string(column));
  }

  // A JSON list or record whose end the parser hasn't reached yet.
  struct Holder {
    Json::List entries;
    Json::Record members;
    std::string key;  // the key of the record member that is read next; unused for lists
    bool isRecord = false;
  };

  // Takes a finished value to where it belongs: the innermost open container, or the root if none
  // is open. Containers are counted when they close, after their contents, so [1,2] counts as
  // three values.
  bool Put(Json value) {
    if (++count_ > limits_.values) {
      throw JsonTooLarge("JSON holds more than " + std::to_string(limits_.values) + " values");
    }
    if (open_.empty()) {
      root = std::move(value);
    } else if (open_.back().isRecord) {
      open_.back().members.emplace_back(std::move(open_.back().key), std::move(value));
    } else {
      open_.back().entries.push_back(std::move(value));
    }
    return true;
  }

  bool Open(bool isRecord) {
    // Checked before the push, so exactly `depth` levels may be open at once. With a depth of 2,
    // [[1]] passes and [[[1]]] throws at its third bracket.
    if (open_.size() == limits_.depth) {
      throw JsonTooLarge("JSON is nested deeper than " + std::to_string(limits_.depth));
    }
    open_.push_back({.isRecord = isRecord});
    return true;
  }

  bool Close(Json value) {
    open_.pop_back();
    return Put(std::move(value));
  }

  // Only a view, needed for the position in error messages. The text must outlive the builder.
  std::string_view text_;
  const JsonLimits limits_;
  std::size_t count_ = 0;
  std::vector<Holder> open_;
};

std::string NumberText(double value) {
  // JSON has no notation for infinity or NaN, so these are read back as null.
  if (!std::isfinite(value)) return "null";
  char buffer[32];
  // Gives the shortest digits that lead back to the same double, which fit into the buffer. A
  // whole number such as 3.0 becomes "3", so Parse makes an integer of it.
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

// Writes a value. An `indent` below zero stands for compact JSON.
void WriteValue(std::string& out, const Json& value, int indent) {
  const auto lineBreak = [&](int level) {
    if (indent < 0) return;
    out += '\n';
    out.append(static_cast<std::size_t>(level) * 2, ' ');
  };
  // A negative indent stays as it is, so compact form holds for the whole subtree.
  const int inner = indent < 0 ? indent : indent + 1;
  if (value.IsList()) {
    out += '[';
    for (bool first = true; const Json& entry : value.Entries()) {
      if (!std::exchange(first, false)) out += ',';
      lineBreak(inner);
      WriteValue(out, entry, inner);
    }
    // The closing bracket stands at the level of the container itself. An empty one gets no line
    // break and stays "[]".
    if (value.Size() > 0) lineBreak(indent);
    out += ']';
  } else if (value.IsRecord()) {
    out += '{';
    for (bool first = true; const auto& [key, member] : value.Members()) {
      if (!std::exchange(first, false)) out += ',';
      lineBreak(inner);
      AppendJsonText(out, key);
      out += indent < 0 ? ":" : ": ";
      WriteValue(out, member, inner);
    }
    if (value.Size() > 0) lineBreak(indent);
    out += '}';
  } else if (value.IsText()) {
    AppendJsonText(out, value.As<std::string>());
  } else if (value.IsNull()) {
    out += "null";
  } else if (value.IsBool()) {
    out += value.As<bool>() ? "true" : "false";
  } else if (value.IsInteger()) {
    out += std::to_string(value.As<std::int64_t>());
  } else {
    out += NumberText(value.As<double>());
  }
}

}  // namespace

Json Json::Parse(std::string_view text, JsonLimits limits) {
  Builder builder(text, limits);
  // The result needs no check, since damaged text and exceeded limits leave by exception. Text
  // after the first value counts as damage too.
  nlohmann::json::sax_parse(text.begin(), text.end(), &builder);
  return std::move(builder.root);
}

std::string Json::Write() const {
  std::string out;
  WriteValue(out, *this, -1);
  return out;
}

std::string Json::WriteIndented() const {
  std::string out;
  WriteValue(out, *this, 0);
  return out;
}

std::size_t Json::Size() const {
  if (const auto* list = std::get_if<List>(&value_)) return list->size();
  if (const auto* record = std::get_if<Record>(&value_)) return record->size();
  return 0;
}

// The pointer leads into the record's vector, so adding or removing members can make it invalid. A
// value that is no record gives nullptr, not an error.
const Json* Json::Find(std::string_view key) const {
  const auto* record = std::get_if<Record>(&value_);
  if (!record) return nullptr;
  const auto found =
      std::find_if(record->begin(), record->end(), [&](const auto& member) { return member.first == key; });
  return found == record->end() ? nullptr : &found->second;
}

const Json& Json::operator[](std::string_view key) const {
  if (const Json* member = Find(key)) return *member;
  throw Error("JSON has no member \"" + std::string(key) + "\"");
}

const Json& Json::operator[](std::size_t index) const {
  const List& list = Entries();
  // This also catches negative indexes from the `int` overload, because the cast turns them into
  // huge ones.
  if (index >= list.size()) {
    throw Error("JSON list has " + std::to_string(list.size()) + " entries, none at " + std::to_string(index));
  }
  return list[index];
}

Json& Json::Set(std::string_view key, Json value) { return FindOrAdd(key) = std::move(value); }

Json& Json::FindOrAdd(std::string_view key) {
  if (IsNull()) value_ = Record();
  auto* record = std::get_if<Record>(&value_);
  if (!record) throw Error("JSON value has no members, so \"" + std::string(key) + "\" can't be written");
  // The cast is allowed because this method isn't const, so the member isn't either.
  if (const Json* member = Find(key)) return const_cast<Json&>(*member);
  return record->emplace_back(std::string(key), Json()).second;
}

bool Json::Remove(std::string_view key) {
  auto* record = std::get_if<Record>(&value_);
  return record && std::erase_if(*record, [&](const auto& member) { return member.first == key; }) > 0;
}

Json& Json::Add(Json value) {
  if (IsNull()) value_ = List();
  auto* list = std::get_if<List>(&value_);
  if (!list) throw Error("JSON value is no list");
  return list->emplace_back(std::move(value));
}

const Json::List& Json::Entries() const& {
  if (const auto* list = std::get_if<List>(&value_)) return *list;
  // The excerpt is cut to 60 bytes, since the value may be a whole document.
  throw Error("JSON value is no list: " + Write().substr(0, 60));
}

const Json::Record& Json::Members() const& {
  if (const auto* record = std::get_if<Record>(&value_)) return *record;
  throw Error("JSON value is no record: " + Write().substr(0, 60));
}

bool Json::AsBool() const {
  if (const auto* value = std::get_if<bool>(&value_)) return *value;
  // Any number but 0 is true, so 0.5 is as well. Texts are stricter: "2" or "yes" throws, and so
  // does null.
  if (IsNumber()) return AsNumber() != 0;
  if (const auto* text = std::get_if<std::string>(&value_)) {
    if (*text == "true" || *text == "True" || *text == "1") return true;
    if (*text == "false" || *text == "False" || *text == "0") return false;
  }
  throw Error("not a truth value: " + Write().substr(0, 60));
}

std::int64_t Json::AsInteger(std::int64_t lowest, std::int64_t highest) const {
  std::int64_t result = 0;
  if (const auto* integer = std::get_if<std::int64_t>(&value_)) {
    result = *integer;
  } else {
    const double number = AsNumber();
    // Converting a double beyond the range of std::int64_t is undefined, so the bounds lie
    // slightly inside it. The negated form also rejects NaN. The cast then cuts off the fraction:
    // 2.9 becomes 2.
    if (!(number >= -9.2e18 && number <= 9.2e18)) throw Error("number out of range: " + Write());
    result = static_cast<std::int64_t>(number);
  }
  if (result < lowest || result > highest) throw Error("number out of range: " + Write());
  return result;
}

double Json::AsNumber() const {
  if (const auto* integer = std::get_if<std::int64_t>(&value_)) return static_cast<double>(*integer);
  if (const auto* number = std::get_if<double>(&value_)) return *number;
  if (const auto* truth = std::get_if<bool>(&value_)) return *truth ? 1 : 0;
  if (const auto* text = std::get_if<std::string>(&value_)) {
    double number = 0;
    const char* end = text->data() + text->size();
    const auto [rest, error] = ReadFraction(text->data(), end, number);
    // The whole text must be a number; with "12px" something is left over, and it throws.
    if (error == std::errc() && rest == end) return number;
  }
  throw Error("not a number: " + Write().substr(0, 60));
}

std::string Json::AsText() const {
  if (const auto* text = std::get_if<std::string>(&value_)) return *text;
  // Null throws here, as otherwise Write would return the text "null". Other kinds give their
  // compact JSON, such as "5" for 5.
  if (IsNull()) throw Error("not a text: null");
  return Write();
}

}  // namespace veloria
