#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

namespace veloria {

// Keeps downloaded files on the disk for the next start of the game. They are found by their web addresses. If they
// take too much space, the oldest ones are deleted.
class PictureFolder {
 public:
  explicit PictureFolder(std::string folder, std::uintmax_t limit = 100u << 20);

  struct File {
    std::string bytes;
    bool isFresh = false;  // whether the stored picture can be used without asking the server for a newer one
  };
  std::optional<File> Read(const std::string& address) const;
  void Write(const std::string& address, const std::string& bytes);
  // Marks all stored files as possibly outdated, so that the server is asked for newer ones.
  void Invalidate();

 private:
  std::string PathOf(const std::string& address) const;
  void Trim();

  std::string folder_;
  std::uintmax_t limit_;
  std::uintmax_t size_ = 0;
  std::filesystem::file_time_type invalidUntil_ = std::filesystem::file_time_type::min();
};

}  // namespace veloria
