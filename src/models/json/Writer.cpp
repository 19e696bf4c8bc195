/*
 * Appends JSON values to one growing string, which stays in the writer until `Take` moves it out.
 * No commas are added here, so the caller has to write them.
 */
#include "models/json/Writer.h"

#include <charconv>
#include <cmath>

#include "base/Encoding.h"
#include "base/Enum.h"
#include "base/Error.h"

namespace veloria::models {

namespace {

template <typename Number>
void Append(std::string& text, Number value) {
  // The longest std::int64_t has 20 characters with its sign, so 32 are enough.
  char buffer[32];
  text.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

}  // namespace

void Writer::Integer(std::int64_t value) {
  if (value >= 0 && value < 10) {
    text_ += static_cast<char>('0' + value);
  } else {
    Append(text_, value);
  }
}

void Writer::Float(float value) {
  if (!std::isfinite(value)) throw Error("an infinite number can't be written as JSON");
  Append(text_, value);
}

void Writer::Text(std::string_view value) { AppendJsonText(text_, value); }

void Writer::Enum(const MemberNames& names, std::int64_t value) {
  if (enums_ == Enums::AsNumbers) return Integer(value);
  const std::string_view name = names.NameOf(value);
  text_ += '"';
  if (name.empty()) {
    // A value without a name, say 12, becomes "12" in quotes.
    Integer(value);
  } else {
    text_ += name;
  }
  text_ += '"';
}

}  // namespace veloria::models
