#include "server/store/Database.h"

#include <sqlite3.h>

namespace veloria::server {

namespace {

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
      return std::string(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, column)));
    }
  }
}

}  // namespace

Database::Database(const std::filesystem::path& file) {
  if (sqlite3_open(file.c_str(), &connection_) != SQLITE_OK) {
    const std::string reason = sqlite3_errmsg(connection_);
    sqlite3_close(connection_);
    throw StoreError("Cannot open the store " + file.string() + ": " + reason);
  }
  // What is answered is in the file when the process dies; only a power failure may cost the last moments.
  Query("PRAGMA journal_mode = WAL");
  Query("PRAGMA synchronous = NORMAL");
  Query("PRAGMA foreign_keys = ON");
}

Database::~Database() {
  for (const auto& [text, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(connection_);
}

void Database::Transaction(const std::function<void()>& work) {
  const std::lock_guard lock(mutex_);
  Query("BEGIN");
  try {
    work();
    Query("COMMIT");
  } catch (...) {
    if (!sqlite3_get_autocommit(connection_)) Query("ROLLBACK");
    throw;
  }
}

Json::List Database::Query(const char* statement, std::initializer_list<Json> values) {
  sqlite3_stmt* prepared = Prepare(statement);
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
  const std::string reason = state == SQLITE_DONE ? "" : sqlite3_errmsg(connection_);
  sqlite3_reset(prepared);
  sqlite3_clear_bindings(prepared);
  if (state != SQLITE_DONE) throw StoreError("The store refused \"" + std::string(statement) + "\": " + reason);
  return rows;
}

Json Database::First(const char* statement, std::initializer_list<Json> values) {
  Json::List rows = Query(statement, values);
  return rows.empty() ? Json() : std::move(rows.front());
}

sqlite3_stmt* Database::Prepare(const char* statement) {
  sqlite3_stmt*& prepared = statements_[statement];
  if (!prepared && sqlite3_prepare_v2(connection_, statement, -1, &prepared, nullptr) != SQLITE_OK) {
    throw StoreError("The store cannot read \"" + std::string(statement) + "\": " + sqlite3_errmsg(connection_));
  }
  return prepared;
}

}  // namespace veloria::server
