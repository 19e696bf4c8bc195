#include "services/backend/AccountEnd.h"

#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Post.h"

namespace veloria {

void StartAnew(const std::function<void()>& keep) {
  Post::GiveUp();  // who hears of it still reads and writes the preferences
  Preferences::DeleteAll();
  if (keep) keep();
  Preferences::Save();
  World::Get().LoadScene("Scenes/StartUP");
}

}  // namespace veloria
