#pragma once

#include <filesystem>

#include "base/Error.h"

namespace veloria {

// Another process works with the folder.
class FolderTaken : public Error {
 public:
  using Error::Error;
};

// Keeps a folder for one process for as long as this lives, and no longer, however that process ends.
class FolderLock {
 public:
  // Throws FolderTaken, or Error when the folder can't be written.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  const int file_;
};

}  // namespace veloria
