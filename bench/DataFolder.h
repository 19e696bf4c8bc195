#pragma once

#include <filesystem>

#include "base/Random.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"

namespace veloria {

// The game's data folder for one benchmark, since the next one may not find it any more.
struct DataFolder {
  DataFolder() { Application::Start({.dataFolder = path}); }
  ~DataFolder() {
    Preferences::Save();  // saves the settings now, so that they aren't written after their folder was removed
    std::filesystem::remove_all(path);
  }

  const std::string path = std::filesystem::temp_directory_path() / ("veloria-bench-" + NewRandomId());
};

}  // namespace veloria
