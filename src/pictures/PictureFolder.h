#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

namespace veloria {

// Downloaded files by their address, kept on disk for the next start. When they take too much room, the oldest go.
class PictureFolder {
 public:
  explicit PictureFolder(std::string folder, std::uintmax_t limit = 100u << 20);

  struct File {
    std::string bytes;
    bool isFresh = false;  // an older one may have changed on its server
  };
  std::optional<File> Read(const std::string& address) const;
  void Write(const std::string& address, const std::string& bytes);
  // All that is there now may have changed.
  void Distrust();

 private:
  std::string PathOf(const std::string& address) const;
  void Trim();

  std::string folder_;
  std::uintmax_t limit_;
  std::uintmax_t size_ = 0;
  std::filesystem::file_time_type distrustedUntil_ = std::filesystem::file_time_type::min();
};

}  // namespace veloria
