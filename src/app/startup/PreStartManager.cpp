#include "app/startup/PreStartManager.h"

#include <filesystem>

#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "services/packs/AssetBundleStorageHelper.h"
#include "services/packs/PackCache.h"
#include "services/packs/PackLoad.h"

namespace veloria {

VELORIA_COMPONENT(PreStartManager)

namespace {

constexpr const char* splashKey = "splash_dlc";

void OpenStartup() { World::Get().LoadScene("Scenes/StartUP"); }

}  // namespace

void PreStartManager::Describe(Type& type) { VELORIA_FIELDS(PreStartManager, assetBundleVersions); }

void PreStartManager::Awake() { World::Get().Keep(GetObject()); }

void PreStartManager::Start() {
  const std::string name = Preferences::GetString(splashKey);
  const auto& builtIn = assetBundleVersions;
  // Checks whether the picture from this content pack can be shown at the start. Its name comes from the configuration,
  // so it must be a plain file name that can't lead to another folder. The picture may also have an end date.
  const auto end = DateTime::ParseUtc(Preferences::GetString("splash_dlc_end"), storedDatePattern);
  const bool isUsable = IsPlainFileName(name) && std::find(builtIn.begin(), builtIn.end(), name) == builtIn.end() &&
                        (!end || DateTime::Now() < *end);
  if (name.empty() || !isUsable) {
    if (!name.empty()) Preferences::SetString(splashKey, "");
    OpenStartup();
    return;
  }
  StartRoutine(LoadSplash(name));
}

Routine PreStartManager::LoadSplash(std::string packName) {
  const std::string path = AssetBundleConst::PackFile(packName);
  if (std::filesystem::exists(path)) {
    const auto load = std::make_shared<PackLoad>(path);
    co_await load;
    log::Guard("Splash pack", [&] {
      for (const AssetBundlePack& pack : load->Packs()) {
        if (pack.splashScreen) splashScreen = pack.splashScreen;
      }
      AssetBundleStorageHelper::opened = {packName, load};
    });
  }
  OpenStartup();
}

}  // namespace veloria
