#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace veloria {
class MemberNames;
}

namespace veloria::models {

// Writes compact JSON, with all characters in UTF-8 instead of escapes.
class Writer {
 public:
  // Whether enumerations are written by their names or as numbers. Most records use names; numbers are only for some
  // records that stay on the device.
  enum class Enums { AsNames, AsNumbers };

  explicit Writer(Enums enums = Enums::AsNames) : enums_(enums) {}

  void Raw(char c) { text_ += c; }
  void Raw(std::string_view json) { text_ += json; }
  void Null() { text_ += "null"; }
  void Bool(bool value) { text_ += value ? "true" : "false"; }
  void Integer(std::int64_t value);
  // Writes a number with as few digits as are needed to read the same number back. Throws Error for infinite numbers,
  // which JSON can't hold.
  void Float(float value);
  void Text(std::string_view value);
  void Enum(const MemberNames& names, std::int64_t value);

  std::string Take() { return std::move(text_); }

 private:
  Enums enums_;
  std::string text_;
};

}  // namespace veloria::models
