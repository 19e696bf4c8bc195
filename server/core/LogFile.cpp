#include "server/core/LogFile.h"

#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

namespace veloria::server {

void KeepLogSmall() {
  constexpr off_t largest = 20'000'000;
  struct stat facts{};
  if (fstat(STDERR_FILENO, &facts) != 0 || !S_ISREG(facts.st_mode) || facts.st_size < largest) return;
  // On a full disk there may be no copy. Then the old lines are lost, and the disk has room again.
  std::error_code ignored;
  const std::filesystem::path own = "/proc/self/fd/2";
  std::filesystem::copy_file(own, read_symlink(own, ignored) += ".old",
                             std::filesystem::copy_options::overwrite_existing, ignored);
  // Whoever has started this program may not have asked for lines to be written at the end of the file.
  if (ftruncate(STDERR_FILENO, 0) == 0) lseek(STDERR_FILENO, 0, SEEK_SET);
}

}  // namespace veloria::server
