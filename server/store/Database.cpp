#include "server/store/Database.h"

#include <sqlite3.h>

#include <unordered_map>
#include <utility>

#include "server/store/Steps.h"

namespace veloria::server {

namespace {

// Whether many players wait for the present thread.
thread_local bool isHasty = false;

// Throws if many players would have to wait for this deed of the present thread.
void RequireTime(const char* deed) {
  if (isHasty) throw std::logic_error(std::string("Many players wait for a thread that ") + deed);
}

void Bind(sqlite3_stmt* statement, int place, const Json& value) {
  if (value.IsNull()) {
    sqlite3_bind_null(statement, place);
  } else if (value.IsInteger() || value.IsBool()) {
    sqlite3_bind_int64(statement, place, value.As<std::int64_t>());
  } else if (value.IsNumber()) {
    sqlite3_bind_double(statement, place, value.As<double>());
  } else {
    const std::string text = value.IsText() ? value.As<std::string>() : value.Write();
    sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()), SQLITE_TRANSIENT);
  }
}

Json ReadColumn(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
      return {};
    case SQLITE_INTEGER:
      return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    default: {
      const auto* text = static_cast<const char*>(sqlite3_column_blob(statement, column));
      const auto size = static_cast<std::size_t>(sqlite3_column_bytes(statement, column));
      if (size > Database::mostReadInHaste) RequireTime("reads a long text");
      return std::string(text ? text : "", size);
    }
  }
}

// Thrown when a statement on a read-only database connection tries to write.
struct WantsToWrite {};

}  // namespace

struct Database::Connection {
  Connection() = default;
  Connection(const std::filesystem::path& file, bool reads);
  ~Connection() {
    for (const auto& [text, statement] : statements) sqlite3_finalize(statement);
    sqlite3_close(store);
  }

  sqlite3_stmt* Prepare(const char* statement);
  Json::List Query(const char* statement, std::initializer_list<Json> values);
  // Makes an error message that tells why the last SQL statement has failed. If the database file is write-protected or
  // damaged, the message names the file, since the operator has to repair it.
  std::string Reason(const std::string& what) const;

  sqlite3* store = nullptr;
  bool isReader = false;
  std::unordered_map<std::string, sqlite3_stmt*> statements;
  // The database connection that the present transaction of this thread uses.
  static inline thread_local Connection* current = nullptr;
};

// Delegates to the default constructor, so that the destructor runs and closes the connection if opening the database
// fails.
Database::Connection::Connection(const std::filesystem::path& file, bool reads) : Connection() {
  if (sqlite3_open(file.c_str(), &store) != SQLITE_OK) {
    throw StoreError("Cannot open the store " + file.string() + ": " + sqlite3_errmsg(store));
  }
  sqlite3_busy_timeout(store, 5000);
  // With these settings every finished change stays in the file even if the process dies; only a power failure may lose
  // the latest changes.
  Query("PRAGMA journal_mode = WAL", {});
  Query("PRAGMA synchronous = NORMAL", {});
  Query("PRAGMA foreign_keys = ON", {});
  if (reads) Query("PRAGMA query_only = ON", {});
  isReader = reads;
}

Json::List Database::Connection::Query(const char* statement, std::initializer_list<Json> values) {
  sqlite3_stmt* prepared = Prepare(statement);
  // Ends the statement even if an exception leaves it halfway. Otherwise this connection would go on reading the
  // database as it is now, whatever changes later.
  const std::unique_ptr<sqlite3_stmt, void (*)(sqlite3_stmt*)> running(prepared, [](sqlite3_stmt* ended) {
    sqlite3_reset(ended);
    sqlite3_clear_bindings(ended);
  });
  int place = 0;
  for (const Json& value : values) Bind(prepared, ++place, value);
  Json::List rows;
  int state = sqlite3_step(prepared);
  for (; state == SQLITE_ROW; state = sqlite3_step(prepared)) {
    Json::Record row;
    for (int i = 0; i < sqlite3_column_count(prepared); ++i) {
      row.emplace_back(sqlite3_column_name(prepared, i), ReadColumn(prepared, i));
    }
    rows.emplace_back(std::move(row));
  }
  if (state == SQLITE_READONLY && isReader) throw WantsToWrite();
  if (state != SQLITE_DONE) throw StoreError(Reason("The store refused \"" + std::string(statement) + "\""));
  return rows;
}

sqlite3_stmt* Database::Connection::Prepare(const char* statement) {
  sqlite3_stmt*& prepared = statements[statement];
  if (!prepared && sqlite3_prepare_v2(store, statement, -1, &prepared, nullptr) != SQLITE_OK) {
    throw StoreError(Reason("The store cannot read \"" + std::string(statement) + "\""));
  }
  return prepared;
}

std::string Database::Connection::Reason(const std::string& what) const {
  const int code = sqlite3_errcode(store);
  const std::string name = "The store " + std::string(sqlite3_db_filename(store, "main"));
  if (code == SQLITE_READONLY) return name + " is write-protected";
  if (code == SQLITE_FULL) return "The disk is full: " + std::string(sqlite3_db_filename(store, "main"));
  if (code != SQLITE_CORRUPT && code != SQLITE_NOTADB) return what + ": " + sqlite3_errmsg(store);
  return name + " is damaged: put back a copy of it, or empty the folder to begin anew";
}

Database::Database(const std::filesystem::path& file) : Database(file, MigrateTables) {}

Database::Database(const std::filesystem::path& file, const std::function<void(Database&)>& prepare)
    : writer_(std::make_unique<Connection>(file, false)), file_(file) {
  Transaction([&] { prepare(*this); });
}

Database::~Database() = default;

void Database::Enclose(Connection& connection, const std::function<void()>& work) {
  Connection* const outer = std::exchange(Connection::current, &connection);
  try {
    connection.Query("BEGIN", {});
    work();
    connection.Query("COMMIT", {});
  } catch (...) {
    if (!sqlite3_get_autocommit(connection.store)) connection.Query("ROLLBACK", {});
    Connection::current = outer;
    throw;
  }
  Connection::current = outer;
}

void Database::KeepThreadFast() { isHasty = true; }

bool Database::IsInUse() { return Connection::current != nullptr; }

void Database::Transaction(const std::function<void()>& work) {
  RequireTime("writes into a database");
  const std::lock_guard lock(writing_);
  Enclose(*writer_, work);
}

void Database::NestedTransaction(const std::function<void()>& work) {
  Query("SAVEPOINT part");
  try {
    work();
  } catch (...) {
    Query("ROLLBACK TO part");
    Query("RELEASE part");
    throw;
  }
  Query("RELEASE part");
}

void Database::Reading(const std::function<void()>& work) {
  std::unique_ptr<Connection> reader;
  {
    const std::lock_guard lock(lending_);
    if (!readers_.empty()) {
      reader = std::move(readers_.back());
      readers_.pop_back();
    }
  }
  if (!reader) reader = std::make_unique<Connection>(file_, true);
  const auto giveBack = [&] {
    const std::lock_guard lock(lending_);
    readers_.push_back(std::move(reader));
  };
  try {
    Enclose(*reader, work);
    giveBack();
  } catch (const WantsToWrite&) {
    giveBack();
    Transaction(work);
  } catch (...) {
    giveBack();
    throw;
  }
}

Json::List Database::Query(const char* statement, std::initializer_list<Json> values) {
  if (Connection::current) return Connection::current->Query(statement, values);
  RequireTime("uses a database without `Reading`");
  const std::lock_guard lock(writing_);
  return writer_->Query(statement, values);
}

Json Database::First(const char* statement, std::initializer_list<Json> values) {
  Json::List rows = Query(statement, values);
  return rows.empty() ? Json() : std::move(rows.front());
}

}  // namespace veloria::server
