#pragma once

#include "server/core/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// Keeps small files of players, such as voice messages, until they expire. They are fetched from a signed address,
// which needs no token. The files aren't in the database, since reading them there would make all other requests wait
// for the disk.
class FileStorage {
 public:
  explicit FileStorage(Core& core);

  HttpResponse Answer(const std::string& path, const HttpRequest& request);

 private:
  void TakeOver();
  // Removes files that have no entry in the database, which a crash can leave behind. Only looks into the folders of
  // players whom the database knows, since others may belong to another database.
  void RemoveStrays();
  Json Create(const std::string& player, const Json& fields, const std::string& bytes);
  // Deletes as many of a player's oldest voice messages as a new file needs, and returns their rows.
  Json::List MakePlace(const std::string& player, std::int64_t size);
  Json Information(const std::string& id);
  Json Ticket(const HttpRequest& request);
  Json Find(const std::string& player, const Json& wanted);
  HttpResponse Download(const std::string& id, const HttpRequest& request);
  std::string Signature(const std::string& id, const std::string& end) const;
  // Returns where on the disk the file lies that this database row describes.
  std::filesystem::path PlaceOf(const Json& row) const;
  // Writes a file; leaves nothing behind when that fails.
  void Write(const Json& row, const std::string& bytes) const;
  void Remove(const Json& row) const;

  Core& core_;
};

}  // namespace veloria::server
