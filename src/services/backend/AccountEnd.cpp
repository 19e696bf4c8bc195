#include "services/backend/AccountEnd.h"

#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "services/backend/Post.h"
#include "services/plugins/FileStorageUtil.h"

namespace veloria {

void ForgetPlayer(const std::function<void()>& keep) {
  Post::GiveUp();  // who hears of it still reads and writes the preferences
  const std::string language = Preferences::GetString("lan");
  Preferences::DeleteAll();
  if (!language.empty()) Preferences::SetString("lan", language);
  FileStorageUtil::FileStorageInitialized = false;
  Reminders::CancelAll();
  if (keep) keep();
  Preferences::Save();
}

void StartAnew(const std::function<void()>& keep) {
  ForgetPlayer(keep);
  World::Get().LoadScene("Scenes/StartUP");
}

}  // namespace veloria
