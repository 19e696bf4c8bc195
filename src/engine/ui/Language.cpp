/*
 * Keeps the interface language in one variable and, when it changes, notifies the listeners in
 * every scene.
 */
#include "engine/ui/Language.h"

#include "engine/Component.h"
#include "engine/World.h"

namespace veloria {

namespace {
Language presentLanguage = Language::Persian;
}

Language PresentLanguage() { return presentLanguage; }

void SetLanguage(Language language) {
  // The new language is stored before listeners run, because they read it back through
  // `PresentLanguage`.
  if (std::exchange(presentLanguage, language) == language) return;
  for (const auto& scene : World::Get().Scenes()) ApplyLanguage(*scene);
}

void ApplyLanguage(Object& root) {
  for (LanguageListener* listener : root.AllBelow<LanguageListener>()) listener->OnLanguage();
}

}  // namespace veloria
