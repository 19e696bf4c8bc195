#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// A text in both languages. The text for the present language is written into the text component of the same object,
// unless code has written something else there.
class Translation : public Component, public LanguageListener {
 public:
  std::string fa;
  std::string en;

  // Shows another text in place of the present one.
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
