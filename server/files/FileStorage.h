#pragma once

#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// Keeps small files such as voice messages until they expire. A file is fetched from a signed address, which needs no
// token. The files lie beside the store, since reading them there would make all others wait for the disk.
class FileStorage {
 public:
  explicit FileStorage(Core& core);

  HttpResponse Answer(const std::string& path, const HttpRequest& request);

 private:
  void TakeOver();
  // Removes files without a row, which a program that ended in the middle of its work has left. Only the folders of
  // players whom the store knows are looked at: others belong to another store.
  void RemoveStrays();
  Json Create(const std::string& player, const Json& fields, const std::string& bytes);
  // Deletes as many of a player's oldest voice messages as a new file needs, and returns their rows.
  Json::List MakePlace(const std::string& player, std::int64_t size);
  Json Information(const std::string& id);
  Json Ticket(const HttpRequest& request);
  Json Find(const std::string& player, const Json& wanted);
  HttpResponse Download(const std::string& id, const HttpRequest& request);
  std::string Signature(const std::string& id, const std::string& end) const;
  // The path on the disk of the file that this row of the store describes.
  std::filesystem::path PlaceOf(const Json& row) const;
  // Writes a file; leaves nothing behind when that fails.
  void Write(const Json& row, const std::string& bytes) const;
  void Remove(const Json& row) const;

  Core& core_;
};

}  // namespace veloria::server
