#pragma once

#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// A text in both languages; the present one is written into the text component beside it, unless code has written
// something else there.
class Translation : public Component, public LanguageListener {
 public:
  std::string fa;
  std::string en;

  // Shows another pair of texts, whatever stood there.
  void Set(Words words);
  // The same from one text of the services.
  void SetBoth(const std::string& text);
  void OnLanguage() override;
  void Awake() override { OnLanguage(); }
  static void Describe(Type& type);

 private:
  std::string written_;
};

}  // namespace veloria
