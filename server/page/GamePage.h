#pragma once

#include <filesystem>

#include "server/http/Message.h"

namespace veloria::server {

// Hands out the game as a web page, for phones.
class GamePage {
 public:
  // The page's files lie in this folder, with packed copies NAME.br and NAME.gz beside each large one. The folder may
  // come later; until then the file FOLDER.minutes holds how long that takes. FOLDER.old holds the files of earlier
  // pages. `certificate` is the file for an authority's one. `host` tells these services from all others.
  GamePage(const std::filesystem::path& folder, std::string certificate, std::string host)
      : folder_(std::filesystem::absolute(folder).lexically_normal()),
        certificate_(std::move(certificate)),
        host_(std::move(host)) {}

  HttpResponse Answer(const std::string& path, const HttpRequest& request) const;

 private:
  HttpResponse Pending() const;

  const std::filesystem::path folder_;
  const std::string certificate_;
  const std::string host_;
};

}  // namespace veloria::server
