#pragma once

namespace veloria::server {

class Database;

// Brings the tables that an older version has left into today's form. Throws StoreError when a newer one has been here.
void TakeSteps(Database& store);

}  // namespace veloria::server
