#pragma once

#include "base/Words.h"
#include "engine/Object.h"

namespace veloria {

// The language of the interface, and with it the direction in which everything is laid out. Persian is the one that
// scene files are measured in; English mirrors them.
enum class Language { Persian, English };

Language PresentLanguage();
inline bool IsRightToLeft() { return PresentLanguage() == Language::Persian; }
// The one of both texts that is read now.
inline std::string Present(const Words& words) { return IsRightToLeft() ? words.fa : words.en; }
// Tells everything in all scenes at once, hidden objects too.
void SetLanguage(Language language);

// A component that looks different in the other language.
class LanguageListener {
 public:
  virtual ~LanguageListener() = default;
  // May be told the same language twice.
  virtual void OnLanguage() = 0;
};

// Brings newly built objects in line with the present language.
void ApplyLanguage(Object& root);

}  // namespace veloria
