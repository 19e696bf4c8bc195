#include "server/rooms/Passwords.h"

#include "base/Clock.h"
#include "games/records/CoveredCards.h"
#include "models/room/RecordPlaces.h"
#include "server/configuration/Limits.h"
#include "server/rooms/Unpack.h"

namespace veloria::server {

namespace {

// Removes the decks, and the names of the friends for whom a table waits: only the people at the table may know whom
// they have invited. Returns whether there were any.
bool HideFromOutsiders(models::RoomMetaData& table) {
  auto& named = table.orderedRoomOnlinePlayers;
  if (table.roomState == models::RoomState::Waiting && !named.empty()) {
    named = {};
  } else if (table.shuffledCards.empty()) {
    return false;
  }
  table.shuffledCards = {};
  return true;
}
bool HideFromOutsiders(const models::zoruzada::RoomStaticData&) { return false; }

// Removes the password from a room's record before people outside the room see it. A record that can't be decoded is
// left out completely, since it might contain the password.
template <typename Record>
void Hide(const Properties& properties, ShownRecords& shown) {
  const auto found = properties.find(models::propertyOf<Record>);
  if (found == properties.end()) return;
  auto record = Unpack<Record>(found->second);
  if (!record) return;
  bool isChanged = HideFromOutsiders(*record);
  if (!record->roomPassword.empty()) {
    shown.password = std::exchange(record->roomPassword, std::string("*"));
    isChanged = true;
  }
  shown.records.insert(isChanged ? models::Property(*record) : *found);
}

}  // namespace

bool MayHoldSecret(const std::string& property) {
  return property == records::coveredCards || property == models::propertyOf<models::RoomMetaData> ||
         property == models::propertyOf<models::zoruzada::RoomStaticData>;
}

ShownRecords HidePassword(const Properties& properties) {
  ShownRecords shown;
  Hide<models::zoruzada::RoomStaticData>(properties, shown);
  Hide<models::RoomMetaData>(properties, shown);
  return shown;
}

bool WrongPasswords::CountAttempt(const std::string& player, bool isRight) {
  const auto today = std::chrono::floor<std::chrono::days>(Clock::now().time_since_epoch());
  if (std::exchange(day_, today) != today) {
    count_ = 0;
    counts_.clear();
  }
  const auto own = counts_.find(player);
  if (own != counts_.end() && own->second >= limits::wrongPasswords) return false;
  if (count_ >= limits::wrongPasswordsOfAll) return false;
  if (!isRight) {
    ++count_;
    ++counts_[player];
  }
  return isRight;
}

}  // namespace veloria::server
