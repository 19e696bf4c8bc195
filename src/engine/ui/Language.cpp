#include "engine/ui/Language.h"

#include "engine/Component.h"
#include "engine/World.h"

namespace veloria {

namespace {
Language present = Language::Persian;
}

Language PresentLanguage() { return present; }

void SetLanguage(Language language) {
  if (std::exchange(present, language) == language) return;
  for (const auto& scene : World::Get().Scenes()) ApplyLanguage(*scene);
}

void ApplyLanguage(Object& root) {
  for (LanguageListener* listener : root.AllBelow<LanguageListener>()) listener->OnLanguage();
}

}  // namespace veloria
