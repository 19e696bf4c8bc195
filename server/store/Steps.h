#pragma once

namespace veloria::server {

class Database;

// Brings the tables of an older version into today's form. Throws StoreError when a newer version has used the store.
void TakeSteps(Database& store);

}  // namespace veloria::server
