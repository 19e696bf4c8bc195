#pragma once

#include <string>

namespace veloria {

// A text in both languages of the game, always written with their names: {.fa = "سلام", .en = "Hello"}.
struct Words {
  // Stands first, so that two texts without their names don't compile: nobody can mix them up.
  struct OnlyByName {
    constexpr OnlyByName() = default;
    bool operator==(const OnlyByName&) const = default;
  };
  OnlyByName onlyByName = {};

  std::string fa;
  std::string en;

  // What reads alike in both, such as a name or a number.
  static Words Same(const std::string& text) { return {.fa = text, .en = text}; }
  bool operator==(const Words&) const = default;
};

}  // namespace veloria
