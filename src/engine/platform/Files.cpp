/*
 * Reads and writes whole files, and checks names before they become part of a path. Writing goes
 * through a second file beside the target.
 */
#include "engine/platform/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>

#include "base/Error.h"

namespace veloria {

std::optional<std::string> ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  std::string bytes;
  std::array<char, 65536> block;
  // The last read usually fails for want of bytes but still delivers some, so gcount decides:
  // 70000 bytes come as 65536, then 4464, then 0.
  while (file.read(block.data(), block.size()), file.gcount() > 0) {
    bytes.append(block.data(), static_cast<std::size_t>(file.gcount()));
  }
  if (file.bad()) return std::nullopt;
  return bytes;
}

void WriteFile(const std::string& path, std::string_view bytes, FileAccess access) {
  const std::string beside = path + ".new";
  const auto fail = [&] { throw Error("can't write " + path + ": " + std::strerror(errno)); };
  const int file =
      open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, access == FileAccess::OwnerOnly ? 0600 : 0644);
  if (file < 0) fail();
  bool isWritten = true;
  for (std::size_t done = 0; done < bytes.size() && isWritten;) {
    const ssize_t count = write(file, bytes.data() + done, bytes.size() - done);
    if (count > 0) done += static_cast<std::size_t>(count);
    // A write may take only a part, or be interrupted by a signal; both go on with the rest.
    isWritten = count > 0 || errno == EINTR;
  }
  if (close(file) != 0 || !isWritten || std::rename(beside.c_str(), path.c_str()) != 0) {
    // The reason is kept, since unlink may change errno before `fail` reads it.
    const int reason = errno;
    unlink(beside.c_str());
    errno = reason;
    fail();
  }
}

bool IsPlainFileName(std::string_view name) {
  // A leading dot rules out "." and "..". The length 3 includes the zero byte in the search.
  return !name.empty() && name.front() != '.' && name.size() <= 200 &&
         name.find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos;
}

}  // namespace veloria
