#pragma once

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <mutex>
#include <string>
#include <unordered_map>

#include "base/Error.h"
#include "base/Json.h"

struct sqlite3;
struct sqlite3_stmt;

namespace veloria::server {

// The store itself failed.
class StoreError : public Error {
 public:
  using Error::Error;
};

// The services' lasting data in one SQLite file. Every access happens inside a transaction, one at a time, so a handler
// never sees half of another's work and leaves nothing behind when it fails.
class Database {
 public:
  explicit Database(const std::filesystem::path& file);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Runs `work` as one transaction: kept when it returns, undone when it throws.
  void Transaction(const std::function<void()>& work);

  // Runs one statement with values for its question marks and returns the rows as records by column name.
  Json::List Query(const char* statement, std::initializer_list<Json> values = {});
  // The first row, or null when there is none.
  Json First(const char* statement, std::initializer_list<Json> values = {});

 private:
  sqlite3_stmt* Prepare(const char* statement);

  sqlite3* connection_ = nullptr;
  std::unordered_map<std::string, sqlite3_stmt*> statements_;
  std::mutex mutex_;
};

}  // namespace veloria::server
