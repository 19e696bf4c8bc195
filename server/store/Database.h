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

// The SQLite database that holds all lasting data of the server. Every access runs inside a transaction: requests never
// see each other's unfinished changes, and a request that fails changes nothing.
class Database {
 public:
  // Opens the database file, or creates it. Tables of an older version are brought up to date.
  explicit Database(const std::filesystem::path& file);
  // Opens a file that holds something else. `prepare` creates its tables.
  Database(const std::filesystem::path& file, const std::function<void(Database&)>& prepare);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Runs `work` as one transaction. Only one runs at a time; its changes are kept when it returns, and undone when it
  // throws.
  void Transaction(const std::function<void()>& work);

  // Runs work that probably only reads, in parallel with other work. If it tries to write, it is started again as a
  // full transaction.
  void Reading(const std::function<void()>& work);

  // Makes the calling thread one for which many players wait: from now on it may only read, inside of `Reading`, and no
  // text that is longer than `mostReadInHaste`. Everything else would take long there, or wait for other threads, so it
  // throws std::logic_error.
  static void KeepThreadFast();
  static constexpr std::size_t mostReadInHaste = 32 * 1024;
  // Whether the calling thread is in the middle of a transaction, or of `Reading`.
  static bool IsInUse();

  // Runs a part of the present transaction. If the part throws, only its own changes are undone.
  void NestedTransaction(const std::function<void()>& work);

  // Runs one SQL statement, with these values in the places of its question marks. If no transaction runs, the
  // statement is a transaction by itself. Returns the rows as JSON records, whose keys are the names of the columns.
  Json::List Query(const char* statement, std::initializer_list<Json> values = {});
  // The first row that an SQL statement returns; null when there is none.
  Json First(const char* statement, std::initializer_list<Json> values = {});

 private:
  struct Connection;
  // Begins a transaction on this connection, runs the work, and ends the transaction.
  static void Enclose(Connection& connection, const std::function<void()>& work);

  std::unique_ptr<Connection> writer_;
  std::mutex writing_;
  // Read-only connections to the database that no thread uses at the moment.
  std::vector<std::unique_ptr<Connection>> readers_;
  std::mutex lending_;
  const std::filesystem::path file_;
};

}  // namespace veloria::server
