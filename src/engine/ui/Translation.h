#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// A text in both languages; the present one is written into the text component beside it.
class Translation : public Component, public LanguageListener {
 public:
  std::string fa;
  std::string en;

  void OnLanguage() override;
  void Awake() override;
  static void Describe(Type& type);

 private:
  Language written_ = Language::Persian;
  bool isWritten_ = false;
};

}  // namespace veloria
