/*
 * Reads at once, so `onRead` has already run when ReadLater returns.
 */
#include "engine/platform/Files.h"

namespace veloria {

void ReadLater(const std::string& path, std::function<void(std::string bytes)> onRead) {
  onRead(ReadFile(path).value_or(""));
}

bool AreFilesKept() { return true; }

}  // namespace veloria
