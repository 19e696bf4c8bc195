#pragma once

#include <string>

namespace veloria {

// A text in both languages of the game, always written with their names: {.fa = "سلام", .en = "Hello"}.
struct Words {
  // Stands first, so that two texts without their names don't compile: nobody can mix them up. It takes its byte, since
  // clang 16 made wrong code of [[no_unique_address]] here.
  struct OnlyByName {
    constexpr OnlyByName() = default;
    bool operator==(const OnlyByName&) const = default;
  };
  OnlyByName onlyByName = {};

  std::string fa;
  std::string en;

  // What reads alike in both, such as a name or a number.
  static Words Same(const std::string& text) { return {.fa = text, .en = text}; }
  // As configurations have them, joined: "Hello_سلام". What isn't joined reads alike in both.
  static Words Split(const std::string& text, char joint = '_') {
    return {.fa = text.substr(text.rfind(joint) + 1), .en = text.substr(0, text.find(joint))};
  }
  bool operator==(const Words&) const = default;
};

}  // namespace veloria
