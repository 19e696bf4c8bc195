#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace veloria {
class MemberNames;
}

namespace veloria::models {

// Reads a JSON text from an untrusted source. If the text isn't what the caller expects, throws Error with the place of
// the mistake, such as "8[3].4: not a whole number". Limits how deep the text may be nested and how much memory its
// values may use.
class Reader {
 public:
  explicit Reader(std::string_view text) : next_(text.data()), end_(next_ + text.size()) {}

  // These two functions are used together to read a JSON object or list: if (in.Open('{')) do { in.Key(); ...the
  // value... } while (in.More());
  bool Open(char bracket);
  bool More();
  // Both functions read the key before a value. `Key` gives it as it stands in the JSON text, `KeyText` with its
  // escapes replaced.
  std::string_view Key();
  std::string KeyText();
  std::int64_t KeyEnum(const MemberNames& names, std::int64_t lowest, std::int64_t highest);

  // If the next JSON value is null, skips it and gives true.
  bool Null();
  bool Bool();
  std::int64_t Integer(std::int64_t lowest, std::int64_t highest);
  float Float();
  void Text(std::string& value);
  // Reads a member of an enumeration by its name or number.
  std::int64_t Enum(const MemberNames& names, std::int64_t lowest, std::int64_t highest);
  // Skips a JSON value of any kind.
  void Skip();
  // Tells which kind of value comes next in the JSON text: "String", "Integer", "Float", "Boolean", "Null",
  // "StartObject" or "StartArray".
  std::string_view NextKind();
  // Called at the end of the JSON text. Throws Error if anything but white space follows.
  void End();

  // Counts the memory that is needed for the values read so far, and throws Error above a limit. Without it a short
  // JSON text could fill gigabytes.
  void Spend(std::size_t bytes);

  [[noreturn]] void Fail(std::string_view what) const;

 private:
  struct Step {
    char end = 0;
    std::string_view key;
    std::size_t index = 0;
  };

  // Skips white space and returns the next character of the JSON text without reading past it; 0 at the end.
  char Peek();
  bool Take(std::string_view word);
  void Need(char expected);
  void NeedNumber();
  [[noreturn]] void FailOn(char expected) const;
  std::string_view RawText();
  void Escape(std::string& value);
  unsigned Hex();
  std::int64_t NumberOf(std::string_view name, const MemberNames& names, std::int64_t lowest,
                        std::int64_t highest) const;

  const char* next_;
  const char* end_;
  std::array<Step, 64> steps_;
  std::size_t depth_ = 0;
  std::size_t budget_ = std::size_t{64} << 20;
};

}  // namespace veloria::models
