#pragma once

namespace veloria::server {

class Database;

// Brings the database tables of an older server version up to date. Throws StoreError when a newer version has already
// used the database.
void MigrateTables(Database& store);

}  // namespace veloria::server
