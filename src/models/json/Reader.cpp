/*
 * Reads JSON in one pass straight from the caller's buffer, which must outlive the reader because
 * keys are views into it. The caller leads: `Open`, then a key (in objects) and a value, then
 * `More`, until that returns false. `steps_` holds one entry for each open object or list with its
 * present key or index, from which `Fail` builds the place in the error message.
 */
#include "models/json/Reader.h"

#include <algorithm>
#include <charconv>

#include "base/Enum.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "base/Unicode.h"

namespace veloria::models {

namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

}  // namespace

inline char Reader::Peek() {
  while (next_ != end_ && (*next_ == ' ' || *next_ == '\n' || *next_ == '\r' || *next_ == '\t')) ++next_;
  return next_ == end_ ? '\0' : *next_;
}

// Doesn't skip white space, so callers that allow it call `Peek` first.
bool Reader::Take(std::string_view word) {
  if (!std::string_view(next_, end_).starts_with(word)) return false;
  next_ += word.size();
  return true;
}

inline void Reader::Need(char expected) {
  if (Peek() != expected) FailOn(expected);
  ++next_;
}

void Reader::FailOn(char expected) const { Fail(std::string("expected ") + expected); }

// For an empty object or list, this consumes the closing bracket, too, and adds no step. `More`
// must not be called after it has returned false.
bool Reader::Open(char bracket) {
  Need(bracket);
  // This limit of 64 levels also bounds the recursion of `Skip` and of nested records and lists.
  if (depth_ == steps_.size()) Fail("nested too deeply");
  const char end = bracket == '{' ? '}' : ']';
  if (Peek() == end) {
    ++next_;
    return false;
  }
  steps_[depth_++] = {end, {}, 0};
  return true;
}

// Consumes the comma or the closing bracket after a value. After a comma it returns true even if a
// bracket follows, and reading the next key or value then fails.
bool Reader::More() {
  Step& step = steps_[depth_ - 1];
  const char next = Peek();
  if (next != ',' && next != step.end) Fail(std::string("expected , or ") + step.end);
  ++next_;
  if (next == step.end) {
    --depth_;
    return false;
  }
  ++step.index;
  return true;
}

std::string_view Reader::Key() {
  Need('"');
  const std::string_view key = RawText();
  // The key is noted before the colon is checked, so that an error there already names it.
  steps_[depth_ - 1].key = key;
  Need(':');
  return key;
}

std::string Reader::KeyText() {
  // `Peek` moves `next_` to the opening quote. The step's key must be a view into the JSON text,
  // since the local string doesn't outlive this call.
  const char* const quote = (Peek(), next_);
  std::string key;
  Text(key);
  steps_[depth_ - 1].key = {quote + 1, next_ - 1};
  Need(':');
  return key;
}

std::int64_t Reader::KeyEnum(const MemberNames& names, std::int64_t lowest, std::int64_t highest) {
  return NumberOf(Key(), names, lowest, highest);
}

// Reads the characters of a JSON string up to its closing quote. Escapes are left as they are.
std::string_view Reader::RawText() {
  const char* const first = next_;
  for (; next_ != end_ && *next_ != '"'; ++next_) {
    // The character after a backslash is passed over, so an escaped quote doesn't end the text.
    if (*next_ == '\\' && ++next_ == end_) break;
  }
  if (next_ == end_) Fail("a text without an end");
  return {first, next_++};
}

bool Reader::Null() { return Peek() == 'n' && Take("null"); }

bool Reader::Bool() {
  Peek();
  if (Take("true")) return true;
  if (Take("false")) return false;
  Fail("not true or false");
}

std::int64_t Reader::Integer(std::int64_t lowest, std::int64_t highest) {
  Peek();
  std::int64_t value = 0;
  const auto [rest, error] = std::from_chars(next_, end_, value);
  // `from_chars` stops at the point of 1.5 and would give 1, so a fraction or exponent is refused
  // here.
  if (rest == next_ || (rest != end_ && (*rest == '.' || *rest == 'e' || *rest == 'E'))) Fail("not a whole number");
  if (error != std::errc() || value < lowest || value > highest) Fail("number out of range");
  next_ = rest;
  return value;
}

float Reader::Float() {
  NeedNumber();
  float value = 0;
  const auto [rest, error] = veloria::ReadFraction(next_, end_, value);
  if (error != std::errc()) Fail("number out of range");
  next_ = rest;
  return value;
}

// Refuses numbers such as "inf" and "nan". The standard library would accept them, but JSON doesn't allow them.
void Reader::NeedNumber() {
  const char first = Peek();
  if (!IsDigit(first) && !(first == '-' && end_ - next_ > 1 && IsDigit(next_[1]))) Fail("not a number");
}

void Reader::Text(std::string& value) {
  if (Peek() != '"') Fail("not a text");
  // Stretches without escapes are copied in one piece, so a text without any needs a single
  // `assign`.
  const char* plain = ++next_;
  const auto end = [&] { return next_ == end_ || *next_ == '"' || *next_ == '\\'; };
  while (!end()) ++next_;
  value.assign(plain, next_);
  while (next_ != end_ && *next_ != '"') {
    Escape(value);
    plain = next_;
    while (!end()) ++next_;
    value.append(plain, next_);
  }
  if (next_ == end_) Fail("a text without an end");
  ++next_;
}

// Replaces the JSON escape that begins at this backslash by its character.
void Reader::Escape(std::string& value) {
  constexpr std::string_view letters = "\"\\/bfnrt";
  constexpr std::string_view meanings = "\"\\/\b\f\n\r\t";
  ++next_;
  // Both strings have the same order: n is at index 5 of `letters`, and the line feed at index 5
  // of `meanings`.
  const std::size_t found = next_ == end_ ? std::string_view::npos : letters.find(*next_);
  if (found != std::string_view::npos) {
    value += meanings[found];
    ++next_;
    return;
  }
  if (!Take("u")) Fail("an unknown escape");
  unsigned code = Hex();
  if (code >= 0xD800 && code < 0xDC00 && Take("\\u")) {
    const unsigned low = Hex();
    // The pair D83D DE00 gives 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
    code = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
  }
  // In JSON some characters are escaped as a pair of codes (surrogates). One half alone has no meaning, and is read as
  // the replacement character U+FFFD.
  const char32_t character = code >= 0xD800 && code < 0xE000 ? 0xFFFD : code;
  value += ToUtf8({&character, 1});
}

unsigned Reader::Hex() {
  unsigned code = 0;
  // Takes at most four characters, so that a digit after the escape isn't read as part of it.
  // Fewer than four hex digits fail below.
  const char* const last = next_ + std::min<std::ptrdiff_t>(4, end_ - next_);
  const auto [rest, error] = std::from_chars(next_, last, code, 16);
  if (error != std::errc() || rest != next_ + 4) Fail("an unknown escape");
  next_ = rest;
  return code;
}

std::int64_t Reader::Enum(const MemberNames& names, std::int64_t lowest, std::int64_t highest) {
  // A number only has to be in the range. It isn't looked up among the names, so a value without a
  // name is accepted.
  if (Peek() != '"') return Integer(lowest, highest);
  ++next_;
  return NumberOf(RawText(), names, lowest, highest);
}

std::int64_t Reader::NumberOf(std::string_view name, const MemberNames& names, std::int64_t lowest,
                              std::int64_t highest) const {
  const std::optional<std::int64_t> number = names.NumberOf(name);
  if (!number || *number < lowest || *number > highest) Fail("no member of the enumeration");
  return *number;
}

void Reader::Skip() {
  switch (Peek()) {
    case '{':
      if (Open('{')) {
        do {
          Key();
          Skip();
        } while (More());
      }
      break;
    case '[':
      if (Open('[')) {
        do {
          Skip();
        } while (More());
      }
      break;
    case '"':
      ++next_;
      RawText();
      break;
    case 'n':
      if (!Null()) Fail("not a value");
      break;
    case 't':
    case 'f':
      Bool();
      break;
    default:
      NeedNumber();
      // Only the beginning of the number was checked. The rest is skipped without a look at the
      // order of its characters.
      next_ = std::find_if_not(next_, end_, [](char c) {
        return IsDigit(c) || std::string_view("+-.eE").find(c) != std::string_view::npos;
      });
  }
}

// Judges by the first characters and consumes nothing but white space. The end of the text counts
// as "Integer", so errors show only when the value is read.
std::string_view Reader::NextKind() {
  switch (Peek()) {
    case '"':
      return "String";
    case '{':
      return "StartObject";
    case '[':
      return "StartArray";
    case 't':
    case 'f':
      return "Boolean";
    case 'n':
      return "Null";
    default: {
      const char* const rest = std::find_if_not(next_, end_, [](char c) { return IsDigit(c) || c == '-'; });
      return rest != end_ && (*rest == '.' || *rest == 'e' || *rest == 'E') ? "Float" : "Integer";
    }
  }
}

void Reader::End() {
  // Compares the pointers because `Peek` also returns 0 for a zero byte within the text.
  if (Peek(); next_ != end_) Fail("more text than one value");
}

void Reader::Spend(std::size_t bytes) {
  // Compared before subtracting, because the unsigned budget would wrap around below 0. For
  // entries of 32 bytes, the 64 MiB last for 2,097,152 of them.
  if (bytes > budget_) Fail("too many entries");
  budget_ -= bytes;
}

void Reader::Fail(std::string_view what) const {
  std::string place;
  // Goes from the outermost step inward: a bad second entry in {"a":[1,x]} gives "a[1]". Long keys
  // are cut to 40 bytes to keep the message short.
  for (std::size_t i = 0; i < depth_; ++i) {
    const Step& step = steps_[i];
    if (step.end == ']') {
      place += '[' + std::to_string(step.index) + ']';
    } else {
      if (i > 0) place += '.';
      place += step.key.substr(0, 40);
    }
  }
  throw Error((place.empty() ? "at the top" : place) + ": " + std::string(what));
}

}  // namespace veloria::models
