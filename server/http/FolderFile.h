#pragma once

#include <filesystem>

#include "server/http/Message.h"

namespace veloria::server {

// Answers with the file that has this path in the folder; with 404 if there is none, or if it lies outside.
HttpResponse FolderFile(const std::filesystem::path& folder, const std::string& path,
                        const std::string& type = "application/octet-stream");

}  // namespace veloria::server
