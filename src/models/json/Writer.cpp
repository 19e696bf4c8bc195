#include "models/json/Writer.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/Error.h"
#include "models/json/Enum.h"

namespace veloria::models {

namespace {

template <typename Number>
void Append(std::string& text, Number value) {
  char buffer[32];
  text.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

bool IsPlain(char c) { return static_cast<unsigned char>(c) >= 0x20 && c != '"' && c != '\\'; }

void AppendEscaped(std::string& text, char c) {
  constexpr std::string_view special = "\"\\\b\f\n\r\t";
  constexpr std::string_view letters = "\"\\bfnrt";
  text += '\\';
  if (const std::size_t found = special.find(c); found != std::string_view::npos) {
    text += letters[found];
  } else {
    constexpr char hex[] = "0123456789abcdef";
    text += "u00";
    text += hex[c >> 4];
    text += hex[c & 15];
  }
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

void Writer::Text(std::string_view value) {
  text_ += '"';
  const char* next = value.data();
  const char* const end = next + value.size();
  while (next != end) {
    const char* const plain = std::find_if_not(next, end, IsPlain);
    text_.append(next, plain);
    next = plain;
    if (next != end) AppendEscaped(text_, *next++);
  }
  text_ += '"';
}

void Writer::Enum(const EnumNames& names, std::int64_t value) {
  if (enums_ == Enums::AsNumbers) return Integer(value);
  const std::string_view name = names.NameOf(value);
  text_ += '"';
  if (name.empty()) {
    Integer(value);
  } else {
    text_ += name;
  }
  text_ += '"';
}

}  // namespace veloria::models
