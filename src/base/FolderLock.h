#pragma once

#include <filesystem>

#include "base/Error.h"

namespace veloria {

// Thrown when another process already works with a folder.
class FolderTaken : public Error {
 public:
  using Error::Error;
};

// Keeps a folder for one process for as long as this object lives. The lock ends with the process, however the process
// ends.
class FolderLock {
 public:
  // Throws FolderTaken if another process holds the folder, and Error if the folder can't be written.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  const int file_;
};

}  // namespace veloria
