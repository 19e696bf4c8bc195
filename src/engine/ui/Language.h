#pragma once

#include "base/Words.h"
#include "engine/Object.h"

namespace veloria {

// The language of the interface. It also decides on the direction of the layout: scene files give positions for
// Persian, and English mirrors them.
enum class Language { Persian, English };

Language PresentLanguage();
inline bool IsRightToLeft() { return PresentLanguage() == Language::Persian; }
// Returns the Persian or the English words, depending on the language that the player has chosen.
inline std::string Present(const Words& words) { return IsRightToLeft() ? words.fa : words.en; }
// Changes the language of the interface. All objects of all scenes change at once, even hidden ones.
void SetLanguage(Language language);

// The base class of components that have to change when the player chooses another language.
class LanguageListener {
 public:
  virtual ~LanguageListener() = default;
  // Called when the player has changed the language. It may also be called when the language is still the same.
  virtual void OnLanguage() = 0;
};

// Adapts newly built objects to the language that the player has chosen.
void ApplyLanguage(Object& root);

}  // namespace veloria
