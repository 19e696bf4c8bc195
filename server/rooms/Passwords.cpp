#include "server/rooms/Passwords.h"

#include "base/Clock.h"
#include "models/room/RecordPlaces.h"
#include "server/Limits.h"
#include "server/rooms/Unpack.h"

namespace veloria::server {

namespace {

std::chrono::minutes ThisMinute() { return std::chrono::floor<std::chrono::minutes>(Clock::now().time_since_epoch()); }

// Hands the password in one of the records to `use`, and writes the record again when that changed it. A record that
// can't be read is removed: nobody could tell what it gives away.
template <typename Record, typename Use>
void Visit(Properties& properties, const Use& use) {
  const auto found = properties.find(models::propertyOf<Record>);
  if (found == properties.end()) return;
  auto record = Unpack<Record>(found->second);
  if (!record) {
    properties.erase(found);
  } else if (use(record->roomPassword)) {
    found->second = models::Serialize(*record);
  }
}

template <typename Use>
void VisitAll(Properties& properties, const Use& use) {
  Visit<models::RoomMetaData>(properties, use);
  Visit<models::zoruzada::RoomStaticData>(properties, use);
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

bool MayHoldPassword(const std::string& property) {
  return property == models::propertyOf<models::RoomMetaData> ||
         property == models::propertyOf<models::zoruzada::RoomStaticData>;
}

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
