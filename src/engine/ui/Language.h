#pragma once

#include "base/Words.h"
#include "engine/Object.h"

namespace veloria {

// The language of the interface. It also decides on the direction of the layout: scene files give positions for
// Persian, and English mirrors them.
enum class Language { Persian, English };

Language PresentLanguage();
inline bool IsRightToLeft() { return PresentLanguage() == Language::Persian; }
// Chooses the text in the present language.
inline std::string Present(const Words& words) { return IsRightToLeft() ? words.fa : words.en; }
// Changes the language in all scenes at once, also for hidden objects.
void SetLanguage(Language language);

// A component that looks different in another language.
class LanguageListener {
 public:
  virtual ~LanguageListener() = default;
  // Called when the language has changed, and sometimes again with the same language.
  virtual void OnLanguage() = 0;
};

// Shows newly built objects in the present language.
void ApplyLanguage(Object& root);

}  // namespace veloria
