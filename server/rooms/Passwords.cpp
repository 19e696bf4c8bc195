#include "server/rooms/Passwords.h"

#include "base/Clock.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "models/room/ZoruZada.h"
#include "server/Limits.h"

namespace veloria::server {

namespace {

constexpr const char* metaData = "room_meta_data";
constexpr const char* staticData = "room_static_data";

std::chrono::minutes ThisMinute() { return std::chrono::floor<std::chrono::minutes>(Clock::now().time_since_epoch()); }

// Hands the password in one of the records to `use`, and writes the record again when that changed it. A record that
// can't be read is removed: nobody could tell what it gives away.
template <typename Record, typename Use>
void Visit(Properties& properties, const char* key, const Use& use) {
  const auto found = properties.find(key);
  if (found == properties.end()) return;
  auto record = models::Deserialize<Record>(found->second, limits::roomRecord);
  if (!record) {
    properties.erase(found);
  } else if (use(record->roomPassword)) {
    found->second = models::Serialize(*record);
  }
}

template <typename Use>
void VisitAll(Properties& properties, const Use& use) {
  Visit<models::RoomMetaData>(properties, metaData, use);
  Visit<models::zoruzada::RoomStaticData>(properties, staticData, use);
}

}  // namespace

std::string PasswordIn(const Properties& properties) {
  std::string password;
  Properties copy = properties;
  VisitAll(copy, [&](const models::Text& found) {
    if (password.empty()) password = found;
    return false;
  });
  return password;
}

bool MayHoldPassword(const std::string& property) { return property == metaData || property == staticData; }

Properties WithoutPassword(Properties properties) {
  VisitAll(properties, [](models::Text& password) {
    if (password.empty()) return false;
    password = std::string("*");
    return true;
  });
  return properties;
}

void WrongPasswords::Add() {
  const std::chrono::minutes now = ThisMinute();
  count_ = now == minute_ ? count_ + 1 : 1;
  minute_ = now;
}

bool WrongPasswords::AreTooMany() const { return count_ >= limits::wrongPasswords && minute_ == ThisMinute(); }

}  // namespace veloria::server
