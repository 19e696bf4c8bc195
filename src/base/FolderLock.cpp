/*
 * Holds a folder for one owner by locking a file in it, without waiting if another holds the lock.
 */
#include "base/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace veloria {

FolderLock::FolderLock(const std::filesystem::path& folder)
    : file_(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
  if (file_ < 0) throw Error("Cannot write in the folder " + folder.string() + ": " + std::strerror(errno));
  if (flock(file_, LOCK_EX | LOCK_NB) == 0) return;
  // The destructor doesn't run if the constructor throws.
  close(file_);
  throw FolderTaken("The folder " + folder.string() + " is in use already");
}

FolderLock::~FolderLock() { close(file_); }

}  // namespace veloria
