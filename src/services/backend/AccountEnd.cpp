/*
 * Wipes the player's stored data in a fixed order and can then load the start-up scene, so that
 * the game begins again without it.
 */
#include "services/backend/AccountEnd.h"

#include <map>

#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "services/backend/Post.h"
#include "services/plugins/FileStorageUtil.h"

namespace veloria {

void ForgetPlayer(const std::function<void()>& keep) {
  // Ends all requests before the preferences are deleted, because their callbacks would still use them.
  Post::EndAllRequests();
  std::map<std::string, std::string> kept;
  for (const char* const key : {"lan", "music", "music_volume", "effects", "current_vfx_mode"}) {
    kept[key] = Preferences::GetString(key);
  }
  Preferences::DeleteAll();
  for (const auto& [key, value] : kept) {
    // A setting that was empty isn't written back, so its key stays deleted.
    if (!value.empty()) Preferences::SetString(key, value);
  }
  FileStorageUtil::FileStorageInitialized = false;
  Reminders::CancelAll();
  // Comes after the deletion, so that what it stores survives, and before Save, so that it is
  // saved together with the kept settings.
  if (keep) keep();
  Preferences::Save();
}

void StartAnew(const std::function<void()>& keep) {
  ForgetPlayer(keep);
  World::Get().LoadScene("Scenes/StartUP");
}

}  // namespace veloria
