/*
 * Converts flags and whole numbers that stand as text in messages. Each converter is a Kind made
 * of a writer, a reader and the comparison of the plain type. Both write text, but the flag's
 * reader refuses what isn't a number, while the integer's reader turns such text into 0.
 */
#include "models/json/Converters.h"

#include <charconv>

#include "base/Trim.h"

namespace veloria::models {

namespace {

// Reads a decimal 32-bit integer. A sign before it and white space around it are allowed.
std::optional<std::int32_t> ParseInteger(std::string_view text) {
  text = Trim(text);
  // std::from_chars accepts a minus but no plus. In "+-5" the plus stays, so that the text is
  // refused.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  std::int32_t number = 0;
  const char* const end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number);
  // Text with a rest, such as "12a", and numbers beyond 32 bits give no result.
  return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
}

std::string NeedText(Reader& in) {
  if (const std::string_view kind = in.NextKind(); kind != "String") {
    in.Fail("Unexpected token type: " + std::string(kind));
  }
  std::string text;
  in.Text(text);
  return text;
}

void WriteBool(Writer& out, const void* value) { out.Text(*static_cast<const bool*>(value) ? "1" : "0"); }

void ReadBool(Reader& in, void* value) {
  const std::string text = NeedText(in);
  const std::optional<std::int32_t> number = ParseInteger(text);
  // Only 1 means true; 0, 2 or -1 give false.
  if (!number) in.Fail("Unexpected value: " + text.substr(0, 40));
  *static_cast<bool*>(value) = *number == 1;
}

void WriteInteger(Writer& out, const void* value) {
  out.Text(std::to_string(*static_cast<const std::int32_t*>(value)));
}

void ReadInteger(Reader& in, void* value) {
  auto& number = *static_cast<std::int32_t*>(value);
  // A bare number is accepted as well as text.
  if (in.NextKind() == "Integer") {
    ReadValue(in, number);
  } else {
    number = ParseInteger(NeedText(in)).value_or(0);
  }
}

}  // namespace

const Kind intStringToBoolConverter = {WriteBool, ReadBool, kindOf<bool>.equal};
const Kind stringToIntConverter = {WriteInteger, ReadInteger, kindOf<std::int32_t>.equal};

}  // namespace veloria::models
