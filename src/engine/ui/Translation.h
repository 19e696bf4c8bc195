#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// Holds a text in Persian and English, and writes it into the text component of the same object in the language that
// the player has chosen. If code has written another text there, that text stays.
class Translation : public Component, public LanguageListener {
 public:
  std::string fa;
  std::string en;

  // Replaces the text in both languages.
  void Set(Words words);
  // Shows a text from the game's servers that holds both languages.
  void SetBoth(const std::string& text);
  void OnLanguage() override;
  void Awake() override { OnLanguage(); }
  static void Describe(Type& type);

 private:
  std::string written_;
};

}  // namespace veloria
