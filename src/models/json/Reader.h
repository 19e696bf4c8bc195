#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace veloria::models {

class EnumNames;

// Walks through a JSON text that may come from anywhere. If something doesn't fit, it throws Error with the place, such
// as "8[3].4: not a whole number". Nesting and memory are limited.
class Reader {
 public:
  explicit Reader(std::string_view text) : next_(text.data()), end_(next_ + text.size()) {}

  // Shows how objects and lists are read: if (in.Open('{')) do { in.Key(); ...the value... } while (in.More());
  bool Open(char bracket);
  bool More();
  // Both functions read the key before a value. `Key` gives it as it stands in the JSON text, `KeyText` with its
  // escapes replaced.
  std::string_view Key();
  std::string KeyText();
  std::int64_t KeyEnum(const EnumNames& names, std::int64_t lowest, std::int64_t highest);

  // If the next JSON value is null, skips it and gives true.
  bool Null();
  bool Bool();
  std::int64_t Integer(std::int64_t lowest, std::int64_t highest);
  float Float();
  void Text(std::string& value);
  // Reads a member of an enumeration by its name or number.
  std::int64_t Enum(const EnumNames& names, std::int64_t lowest, std::int64_t highest);
  // Skips a JSON value of any kind.
  void Skip();
  // The kind of the next value: "String", "Integer", "Float", "Boolean", "Null", "StartObject" or "StartArray".
  std::string_view NextKind();
  // Called at the end of the JSON text. Throws Error if anything but white space follows.
  void End();

  // Counts the memory that the entries read so far take up, and throws Error when it becomes too much. Otherwise a
  // short text could grow into gigabytes of records.
  void Spend(std::size_t bytes);

  [[noreturn]] void Fail(std::string_view what) const;

 private:
  struct Step {
    char end = 0;
    std::string_view key;
    std::size_t index = 0;
  };

  // The next character of the JSON text that isn't white space; 0 at the end.
  char Peek();
  bool Take(std::string_view word);
  void Need(char expected);
  void NeedNumber();
  [[noreturn]] void FailOn(char expected) const;
  std::string_view RawText();
  void Escape(std::string& value);
  unsigned Hex();
  std::int64_t NumberOf(std::string_view name, const EnumNames& names, std::int64_t lowest, std::int64_t highest) const;

  const char* next_;
  const char* end_;
  std::array<Step, 64> steps_;
  std::size_t depth_ = 0;
  std::size_t budget_ = std::size_t{64} << 20;
};

}  // namespace veloria::models
