#include "server/rooms/Links.h"

#include <ranges>

#include "models/json/Packing.h"
#include "models/room/RecordPlaces.h"
#include "server/core/Secrets.h"
#include "server/rooms/Invitation.h"

namespace veloria::server {

namespace {

// How many letters of a link's code a page tells in plain text. The others can't be guessed from them.
constexpr std::size_t shownOfCode = 6, lengthOfCode = 12;
// How many may let a table wait while their game loads, until one of them comes.
constexpr int mostUnnamed = 6;
// How long a link waits for a host who sits at no table, and how often it looks for them.
constexpr std::chrono::hours linkOutlivesTable{1};
constexpr std::chrono::seconds lookPause{10};

}  // namespace

std::string Links::Make(const std::string& host, const std::string& invitation) {
  Room* const room = rooms_.Of(host);
  if (!room) return {};
  room->NoteChange();
  const auto known = std::ranges::find_if(links_, [&](const auto& entry) { return entry.second.host == host; });
  // So many letters can't be guessed, and none of them is taken for another one.
  const std::string code =
      known == links_.end() ? Secrets::NewText(lengthOfCode, "abcdefghjkmnpqrstuvwxyz23456789") : known->first;
  links_[code] = {.room = room->Id(), .map = room->Map(), .host = host, .invitation = invitation};
  return code;
}

Room* Links::RoomOf(const RoomLink& link) const {
  Room* const room = rooms_.Of(link.host);
  if (!room || room->Id() == link.room) return room;
  // The host hasn't sent friends to this room, so they don't follow into a talk, nor past somebody else's password.
  const bool isTable = room->GetProperties().contains(models::propertyOf<models::RoomMetaData>);
  return isTable && room->LetsInFriendsOf(link.host) ? room : nullptr;
}

std::optional<RoomLink> Links::Find(const std::string& code) const {
  const auto found = links_.find(code);
  if (found == links_.end()) return std::nullopt;
  RoomLink link = found->second;
  const Room* const room = RoomOf(link);
  const std::string made = std::exchange(link.room, room ? room->Id() : "");
  if (!room) return link;
  link.hasBegun = room->HasBegun() && !room->HasSeatsForFriends();
  if (link.room == made) return link;
  link.map = room->Map();
  const auto table =
      models::Deserialize<models::RoomMetaData>(room->GetProperties().at(models::propertyOf<models::RoomMetaData>));
  if (!table) {  // players can write what they like into rooms without a game
    link.room.clear();
    return link;
  }
  link.invitation = InvitationTo(link.room, link.map, *table).Write();
  return link;
}

bool Links::Follow(const std::string& code, const std::string& player) {
  const std::optional<RoomLink> link = Find(code);
  if (!link || link->room.empty() || link->host == player) return false;
  Room& room = *rooms_.Of(link->host);
  const bool isNew = link->hasBegun || links_.at(code).missed.insert(player).second;
  room.NoteLinkFollowed(link->host, player, isNew);
  return room.IsFullBeforeGame(player);
}

void Links::ExpectGuest(const std::string& beginning, const std::string& address) {
  const auto found = links_.lower_bound(beginning);
  const bool isRight = beginning.size() == shownOfCode && found != links_.end() && found->first.starts_with(beginning);
  // Friends may share an address, so only wrong beginnings count.
  const auto now = std::chrono::duration_cast<std::chrono::seconds>(Clock::now().time_since_epoch());
  const bool mayTry = allowances_.CountAction(limits::wrongBeginnings, address, now.count(), isRight ? 0 : 1);
  if (!isRight || !mayTry || found->second.unnamed >= mostUnnamed) return;
  if (Room* const room = RoomOf(found->second)) {
    ++found->second.unnamed;
    room->NoteLinkFollowed(found->second.host, {});
  }
}

void Links::OnEntered(const std::string& player, const Room& room) {
  for (auto& [code, link] : links_) {
    if (!link.missed.contains(player) || rooms_.Of(link.host) != &room) continue;
    link.missed.erase(player);
    link.unnamed = 0;
  }
}

void Links::Tick() {
  const Clock::time_point now = Clock::now();
  if (now < nextLook_) return;
  nextLook_ = now + lookPause;
  for (auto& [code, link] : links_) {
    if (rooms_.Of(link.host)) link.seatedAt = now;
  }
  std::erase_if(links_, [&](const auto& entry) { return now > entry.second.seatedAt + linkOutlivesTable; });
}

std::map<std::string, RoomLink> Links::To(const Room& room) const {
  auto links = links_ | std::views::filter([&](const auto& entry) { return room.HasSeat(entry.second.host); });
  return {links.begin(), links.end()};
}

}  // namespace veloria::server
