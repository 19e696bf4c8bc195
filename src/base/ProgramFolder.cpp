/*
 * Finds each folder at the first call and keeps it for the rest of the run.
 */
#include "base/ProgramFolder.h"

namespace veloria {

const std::filesystem::path& ProgramFolder() {
  static const std::filesystem::path folder = [] {
    // With an error code, a failed read gives an empty path instead of an exception.
    std::error_code unknown;
    return std::filesystem::read_symlink("/proc/self/exe", unknown).parent_path();
  }();
  return folder;
}

const std::filesystem::path& RootFolder() {
  static const std::filesystem::path folder =
      std::filesystem::is_directory(ProgramFolder() / "assets") ? ProgramFolder() : VELORIA_SOURCES;
  return folder;
}

}  // namespace veloria
