#include "services/backend/AccountEnd.h"

#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Post.h"

namespace veloria {

void StartAnew(const std::function<void()>& keep) {
  Post::GiveUp();  // who hears of it still reads and writes the preferences
  const std::string language = Preferences::GetString("lan");
  Preferences::DeleteAll();
  if (!language.empty()) Preferences::SetString("lan", language);
  if (keep) keep();
  Preferences::Save();
  World::Get().LoadScene("Scenes/StartUP");
}

}  // namespace veloria
