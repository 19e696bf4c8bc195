#include "engine/platform/OpenedLinks.h"

#include <filesystem>
#include <fstream>

#include "base/Log.h"

namespace veloria {

namespace {

std::string FileIn(const std::string& folder) { return folder + "/links"; }

}  // namespace

void OpenedLinks::HandOver(const std::string& folder, const std::string& link) {
  const bool isOneLine = link.find('\n') == std::string::npos;
  std::ofstream(FileIn(folder), std::ios::app) << (isOneLine ? link : "") + '\n' << std::flush;
}

bool OpenedLinks::Take(const std::string& folder) {
  if (!hear) return false;  // the game hasn't started yet, so the opened links stay in their file
  std::error_code isMissing;
  const auto size = std::filesystem::file_size(FileIn(folder), isMissing);
  // If the file is empty, another process is just about to write its link into it.
  if (isMissing || size == 0) return false;
  const std::string taken = FileIn(folder) + ".taken";
  // Renames the file with the links before reading it. If another process is writing a link at this moment, the link
  // comes into the renamed file or into a new one, and isn't lost.
  std::filesystem::rename(FileIn(folder), taken, isMissing);
  if (isMissing) return false;
  std::ifstream file(taken);
  for (std::string link; std::getline(file, link);) {
    if (!link.empty()) log::Guard("A link that was opened", [&] { hear(link); });
  }
  std::filesystem::remove(taken, isMissing);
  return true;
}

}  // namespace veloria
