#include "server/rooms/RoomLists.h"

#include "server/configuration/Limits.h"
#include "server/rooms/Seekers.h"

namespace veloria::server {

namespace {

// How long a room without connected players stays in the lists, as connections may be lost for a moment only.
constexpr std::chrono::seconds desertedRoomsShow{3};

// Whether a player who looks for any seat can take one in this room. That is never so in clan wars, where clans choose
// whom they meet.
bool WaitsForAnybody(const Room& room) {
  const auto category = room.GetProperties().find("category_type");
  const bool isClanWar = category != room.GetProperties().end() &&
                         category->second == std::to_string(static_cast<int>(models::MapType::ClanWars));
  return room.IsPublic() && room.Places() > 0 && !isClanWar;
}

// Whether all players of a room have been away for longer than a moment.
bool IsDeserted(const Room& room) {
  return room.PlayerCount() == 0 || Clock::now() - room.DesertedSince().value_or(Clock::now()) > desertedRoomsShow;
}

// Describes rooms for the list that this player sees. If the list would get too long for one message, the rooms with
// the shortest descriptions come first, and the others are left out.
std::vector<net::RoomInfo> Summaries(std::vector<const Room*> rooms, const std::string& player = {}) {
  std::size_t size = 0;
  for (const Room* const room : rooms) size += room->Size();
  if (size > limits::listedRooms) std::ranges::sort(rooms, {}, &Room::Size);
  size = 0;
  std::vector<net::RoomInfo> summaries;
  for (const Room* const room : rooms) {
    if ((size += room->Size()) > limits::listedRooms) break;
    summaries.push_back(room->Summary(player));
  }
  return summaries;
}

}  // namespace

bool RoomLists::Find(const std::string& player, const net::FindRoomsRequestPacket& request) const {
  std::vector<const Room*> found;
  const std::string type = request.roomType.value_or("");
  // Friends who come from the same game want to sit at one table, so a player only gets one with seats for all of them.
  // That doesn't hold for a clan's duels: a table for two never has such seats, and two members would wait alone.
  const bool looksForSeat = Seekers::LooksForSeat(request);
  const std::string map = looksForSeat ? request.properties->at("game_mode") : std::string();
  const std::size_t friends =
      map.empty() || services_.termsOf(map, 0).isForClan ? 0 : services_.companions->ComingTo(player, map).size();
  const auto keepsPlace = [&](const Room* room) { return room->IsPublic() && room->KeepsPlaceFor(player); };
  for (const auto& [id, room] : rooms_.All()) {
    if (!room->IsFoundBy(type, request.properties, request.isRequiredProperties)) continue;
    const bool hasSeats = !room->IsFullFor(player) && (friends == 0 || room->Places() > friends);
    const bool isFree = (hasSeats && room->IsPublic()) || keepsPlace(room.get());
    const bool isOfUse = !IsDeserted(*room) && (isFree || !looksForSeat);
    if (isOfUse || room->HasSeat(player) || room->IsOwnedBy(player)) found.push_back(room.get());
  }
  // A player who is expected by friends only finds the friends' tables, however many other tables wait for players.
  const bool isAwaitedByFriend = looksForSeat && std::ranges::any_of(found, keepsPlace);
  if (isAwaitedByFriend) std::erase_if(found, std::not_fn(keepsPlace));
  audience_.Send(player, Audience::Action::FindRooms, net::FindRoomsResponsePacket{Summaries(found, player)});
  return isAwaitedByFriend || std::ranges::any_of(found, [](const Room* room) { return WaitsForAnybody(*room); });
}

void RoomLists::Count(const std::string& player, const net::CounterRequestPacket& request) const {
  net::CounterResponsePacket reply{.roomType = request.roomType, .extraData = request.extraData};
  const std::string type = request.roomType.value_or("");
  for (const auto& [id, room] : rooms_.All()) {
    const bool isMeant = room->IsFoundBy(type, request.properties, request.isRequiredProperties);
    if (!isMeant || room->IsGivenUp()) continue;
    ++reply.roomsCount;
    reply.roomPlayersCount += room->PlayerCount();
  }
  audience_.Send(player, Audience::Action::Counter, reply);
}

std::vector<net::RoomInfo> RoomLists::ToWatch(const std::string& map) const {
  std::vector<const Room*> found;
  for (const auto& [id, room] : rooms_.All()) {
    if (!room->TakesSpectators() || !room->IsPublic() || IsDeserted(*room)) continue;
    if (const std::string own = room->Map(); !own.empty() && (map.empty() || own == map)) found.push_back(room.get());
  }
  return Summaries(std::move(found));
}

models::CounterResponse RoomLists::CountAll() const {
  models::CounterResponse counters;
  for (const auto& [id, room] : rooms_.All()) {
    const int players = room->PlayerCount();
    // A finished game's room stays for some minutes after everybody has left, but is no table for the lobby any more.
    if (players == 0 || room->IsGivenUp()) continue;
    ++counters.allRooms;
    counters.allPlayers += players;
    const Properties& properties = room->GetProperties();
    const auto mode = properties.find("game_mode"), category = properties.find("category_type");
    if (mode == properties.end() || category == properties.end()) continue;
    const auto type = static_cast<models::MapType>(std::atoi(category->second.c_str()));
    auto& maps = counters.gameModesCounter[type];
    auto map = std::ranges::find(maps, mode->second, &models::CounterCacheItemData::gameMode);
    if (map == maps.end()) map = maps.insert(maps.end(), {.gameMode = mode->second});
    for (models::CounterCacheItemData* counter : {&*map, &counters.categoriesCounter[type]}) {
      counter->playersCount += players;
      ++counter->roomCounter;
    }
  }
  return counters;
}

}  // namespace veloria::server
