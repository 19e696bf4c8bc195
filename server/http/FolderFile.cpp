#include "server/http/FolderFile.h"

namespace veloria::server {

HttpResponse FolderFile(const std::filesystem::path& folder, const std::string& path, const std::string& type) {
  const std::filesystem::path file = (folder / path).lexically_normal();
  const bool inside = std::mismatch(folder.begin(), folder.end(), file.begin(), file.end()).first == folder.end();
  // Receives the error if the file can't be looked up, for example since its name is too long. Without this variable,
  // the function would throw an exception.
  std::error_code unreadable;
  if (!inside || !std::filesystem::is_regular_file(file, unreadable)) return {.status = 404};
  return {.type = type, .file = file};
}

}  // namespace veloria::server
