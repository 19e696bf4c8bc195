#pragma once

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "base/Error.h"
#include "base/Json.h"

namespace veloria::server {

// Thrown when the database itself fails, not because of a refused request.
class StoreError : public Error {
 public:
  using Error::Error;
};

// The services' lasting data in one SQLite file. Every access happens inside a transaction, so a handler never sees
// half of another's work and leaves nothing behind when it fails.
class Database {
 public:
  // Opens the file, or makes it; tables of an older version are brought up to date.
  explicit Database(const std::filesystem::path& file);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Runs `work` as one transaction. Only one runs at a time; its changes are kept when it returns, and undone when it
  // throws.
  void Transaction(const std::function<void()>& work);

  // Runs work that most likely only reads, side by side with all other work. If it wants to write, it begins anew as a
  // transaction.
  void Reading(const std::function<void()>& work);

  // Runs a part of the present transaction. If the part throws, only its own changes are undone.
  void Part(const std::function<void()>& work);

  // Runs one statement with these values for its question marks, by itself when no transaction runs. Returns the rows
  // as records by column name.
  Json::List Query(const char* statement, std::initializer_list<Json> values = {});
  // The first row that an SQL statement returns; null when there is none.
  Json First(const char* statement, std::initializer_list<Json> values = {});

 private:
  struct Connection;
  // Runs work on a connection, between the beginning and the end of a transaction.
  static void Enclose(Connection& connection, const std::function<void()>& work);

  std::unique_ptr<Connection> writer_;
  std::mutex writing_;
  std::vector<std::unique_ptr<Connection>> readers_;  // read-only connections that no thread uses now
  std::mutex lending_;
  const std::filesystem::path file_;
};

}  // namespace veloria::server
