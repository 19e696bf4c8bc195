#include "net/codec/Codec.h"

namespace veloria::net::codec {

void WriteKey(Writer& out, int number) {
  const char digits[] = {static_cast<char>('0' + number / 10), static_cast<char>('0' + number % 10)};
  out.Write(number < 10 ? std::string_view(digits + 1, 1) : std::string_view(digits, 2));
}

void PrintText(std::string& out, std::string_view text) {
  constexpr std::size_t longest = 200;
  out += '"';
  out += text.substr(0, longest);
  out += text.size() > longest ? "...\"" : "\"";
}

void PrintValue(std::string& out, const Value& value) {
  std::visit(
      [&](const auto& content) {
        using Kind = std::decay_t<decltype(content)>;
        if constexpr (std::is_same_v<Kind, std::monostate>) {
          out += "nil";
        } else if constexpr (std::is_same_v<Kind, Value::Map>) {
          out += '{';
          for (const auto& [key, entry] : content) {
            PrintValue(out, key);
            out += ": ";
            PrintValue(out, entry);
            out += ' ';
          }
          out += '}';
        } else if constexpr (std::is_floating_point_v<Kind> || std::is_same_v<Kind, std::uint64_t>) {
          out += std::to_string(content);
        } else {
          Print(out, content);
        }
      },
      value.kind);
}

std::string_view NextName(std::string_view& names) {
  const std::string_view name = names.substr(0, names.find(','));
  names.remove_prefix(std::min(names.size(), name.size() + 2));
  return name;
}

}  // namespace veloria::net::codec
