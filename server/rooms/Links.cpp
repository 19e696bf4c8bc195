#include "server/rooms/Links.h"

#include <ranges>

#include "server/core/Secrets.h"

namespace veloria::server {

namespace {

// How many letters of a link's code a page tells in plain text. The others can't be guessed from them.
constexpr std::size_t shownOfCode = 6, lengthOfCode = 12;
// How many may let a table wait while their game loads, until one of them comes.
constexpr int mostUnnamed = 6;
// How long a link waits for its host's next table.
constexpr std::chrono::minutes linkOutlivesRoom{5};

}  // namespace

std::string Links::Make(const std::string& host, const std::string& invitation) {
  Room* const room = rooms_.Of(host);
  if (!room) return {};
  room->NoteChange();
  const auto known = std::ranges::find_if(
      links_, [&](const auto& entry) { return entry.second.host == host && entry.second.room == room->Id(); });
  // So many letters can't be guessed, and none of them is taken for another one.
  const std::string code =
      known == links_.end() ? Secrets::NewText(lengthOfCode, "abcdefghjkmnpqrstuvwxyz23456789") : known->first;
  links_[code] = {.room = room->Id(), .map = room->Map(), .host = host, .invitation = invitation};
  return code;
}

std::optional<RoomLink> Links::Find(const std::string& code) const {
  const auto found = links_.find(code);
  const Room* const room = found == links_.end() ? nullptr : rooms_.Of(found->second.host);
  if (!room || room->Id() != found->second.room) return std::nullopt;
  RoomLink link = found->second;
  link.hasBegun = room->HasBegun();
  return link;
}

bool Links::Follow(const std::string& code, const std::string& player) {
  const std::optional<RoomLink> link = Find(code);
  if (!link || link->host == player) return false;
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
  if (const auto link = Find(found->first)) {
    ++found->second.unnamed;
    rooms_.Of(link->host)->NoteLinkFollowed(link->host, {});
  }
}

void Links::OnEntered(const std::string& player, const Room& room) {
  for (auto& [code, link] : links_) {
    if (link.room == room.Id() && link.missed.erase(player) > 0) link.unnamed = 0;
    if (link.host != player || link.room == room.Id() || link.map != room.Map()) continue;
    // Other tables may have another entry fee or other rules than the link tells.
    if (!services_.termsOf(link.map, 0).isSearched) continue;
    if (Room* const former = rooms_.Find(link.room)) former->NoteChange();
    link.room = room.Id();
    link.endedAt.reset();
  }
}

void Links::OnEnded(const std::string& room) {
  const Clock::time_point now = Clock::now();
  for (auto& [code, link] : links_) {
    if (link.room == room) link.endedAt = now;
  }
  const auto isOver = [&](const auto& entry) { return now > entry.second.endedAt.value_or(now) + linkOutlivesRoom; };
  std::erase_if(links_, isOver);
}

std::map<std::string, RoomLink> Links::To(const Room& room) const {
  auto links = links_ | std::views::filter([&](const auto& entry) { return entry.second.room == room.Id(); });
  return {links.begin(), links.end()};
}

}  // namespace veloria::server
