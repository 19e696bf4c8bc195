#pragma once

#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// Keeps small files such as voice messages until they expire. A file is fetched by a signed address that needs no
// token.
class FileStorage {
 public:
  explicit FileStorage(Core& core);

  HttpResponse Answer(const std::string& path, const HttpRequest& request);

 private:
  Json Create(const std::string& player, const Json& fields, const std::string& bytes);
  Json Information(const std::string& id);
  Json Ticket(const HttpRequest& request);
  Json Find(const std::string& player, const Json& wanted);
  HttpResponse Download(const std::string& id, const HttpRequest& request);
  std::string Signature(const std::string& id, const std::string& end) const;

  Core& core_;
};

}  // namespace veloria::server
