#include "ui/pictures/PictureFolder.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include "engine/platform/Files.h"

namespace veloria {

namespace fs = std::filesystem;

namespace {

constexpr auto freshFor = std::chrono::hours(24);

struct Entry {
  fs::path path;
  fs::file_time_type writtenAt;
  std::uintmax_t size;
};

std::vector<Entry> EntriesOf(const std::string& folder) {
  std::vector<Entry> entries;
  std::error_code error;
  for (const auto& file : fs::directory_iterator(folder, error)) {
    if (file.is_regular_file(error)) {
      entries.push_back({file.path(), file.last_write_time(error), file.file_size(error)});
    }
  }
  return entries;
}

}  // namespace

PictureFolder::PictureFolder(std::string folder, std::uintmax_t limit) : folder_(std::move(folder)), limit_(limit) {
  std::error_code error;
  fs::create_directories(folder_, error);
  for (const Entry& entry : EntriesOf(folder_)) size_ += entry.size;
}

std::string PictureFolder::PathOf(const std::string& address) const {
  return folder_ + "/" + std::to_string(std::hash<std::string>()(address));
}

std::optional<PictureFolder::File> PictureFolder::Read(const std::string& address) const {
  const std::string path = PathOf(address);
  std::optional<std::string> file = ReadFile(path);
  // The first line of each stored file holds the web address from which it was downloaded, because two addresses may
  // lead to the same file name.
  if (!file || !file->starts_with(address + "\n")) return {};
  std::error_code error;
  const auto writtenAt = fs::last_write_time(path, error);
  const auto age = fs::file_time_type::clock::now() - writtenAt;
  const bool isFresh = !error && age >= age.zero() && age < freshFor && writtenAt > invalidUntil_;
  return File{file->substr(address.size() + 1), isFresh};
}

void PictureFolder::Write(const std::string& address, const std::string& bytes) {
  const std::string path = PathOf(address);
  std::error_code error;
  const std::uintmax_t old = fs::file_size(path, error);
  if (!error) size_ -= std::min(size_, old);
  WriteFile(path, address + "\n" + bytes);
  size_ += address.size() + 1 + bytes.size();
  if (size_ > limit_) Trim();
}

void PictureFolder::Invalidate() { invalidUntil_ = fs::file_time_type::clock::now(); }

void PictureFolder::Trim() {
  std::vector<Entry> entries = EntriesOf(folder_);
  std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.writtenAt > b.writtenAt; });
  // Deletes old downloads until only three quarters of the limit are used, so that the next download doesn't make this
  // necessary again.
  const std::uintmax_t kept = limit_ / 4 * 3;
  size_ = 0;
  for (const Entry& entry : entries) {
    std::error_code error;
    if (size_ + entry.size > kept && fs::remove(entry.path, error)) continue;
    size_ += entry.size;
  }
}

}  // namespace veloria
