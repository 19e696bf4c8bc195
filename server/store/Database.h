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

// The store itself failed.
class StoreError : public Error {
 public:
  using Error::Error;
};

// The services' lasting data in one SQLite file. Every access happens inside a transaction, so a handler never sees
// half of another's work and leaves nothing behind when it fails.
class Database {
 public:
  // Opens the file, or makes it; what an older version has left is brought up to date.
  explicit Database(const std::filesystem::path& file);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Runs `work` as one transaction, one at a time: kept when it returns, undone when it throws.
  void Transaction(const std::function<void()>& work);

  // The same for work that most likely only reads, which happens side by side with all other. When it does want to
  // write, it begins anew as a transaction.
  void Reading(const std::function<void()>& work);

  // A part of the work at hand, which is undone alone when it throws.
  void Part(const std::function<void()>& work);

  // Runs one statement, by itself when no transaction runs, with values for its question marks and returns the rows as
  // records by column name.
  Json::List Query(const char* statement, std::initializer_list<Json> values = {});
  // The first row, or null when there is none.
  Json First(const char* statement, std::initializer_list<Json> values = {});

 private:
  struct Connection;
  // Runs work on one connection, between its beginning and its end.
  static void Enclose(Connection& connection, const std::function<void()>& work);

  std::unique_ptr<Connection> writer_;
  std::mutex writing_;
  std::vector<std::unique_ptr<Connection>> readers_;  // those that nobody uses now
  std::mutex lending_;
  const std::filesystem::path file_;
};

}  // namespace veloria::server
