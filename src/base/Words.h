#pragma once

#include <string>

namespace veloria {

// A text in both languages of the game. It is always written with the languages' names: {.fa = "سلام", .en = "Hello"}.
struct Words {
  // This empty first member prevents code from creating a text without naming the languages (.fa and .en). It isn't
  // marked [[no_unique_address]], because clang 16 produced wrong code for that.
  struct OnlyByName {
    constexpr OnlyByName() = default;
    bool operator==(const OnlyByName&) const = default;
  };
  OnlyByName onlyByName = {};

  std::string fa;
  std::string en;

  // A text that reads alike in both languages, such as a name or a number.
  static Words Same(const std::string& text) { return {.fa = text, .en = text}; }
  // Splits a text of the configuration that holds both languages, joined by "_": "Hello_سلام". A text without "_" is
  // used for both languages.
  static Words Split(const std::string& text, char joint = '_') {
    return {.fa = text.substr(text.rfind(joint) + 1), .en = text.substr(0, text.find(joint))};
  }
  bool operator==(const Words&) const = default;
};

}  // namespace veloria
