#include "server/rooms/Rooms.h"

#include <numeric>

#include "base/FindBy.h"
#include "base/Log.h"
#include "base/Random.h"
#include "server/configuration/Limits.h"
#include "server/core/Secrets.h"
#include "server/rooms/Keeper.h"

namespace veloria::server {

namespace {

using Action = Audience::Action;

constexpr std::chrono::milliseconds tickInterval{100};
// How long a room without connected players stays in the lists, as connections may be lost for a moment only.
constexpr std::chrono::seconds desertedRoomsShow{3};
constexpr std::size_t mostRooms = 10'000;
// The longest message that a member's game may send to the others, in bytes, since their connections have to carry it
// beside the game.
constexpr std::size_t longestSaying = 1024;
// How many letters of a link's code a page tells in plain text. The others can't be guessed from them.
constexpr std::size_t shownOfCode = 4;

// How long a link waits for its host's next table.
constexpr std::chrono::minutes linkOutlivesRoom{5};

// The longest time for which a game waits for the disk, which is at its end.
constexpr std::chrono::milliseconds longestWaitForDisk{20};

// The type of packet that tells a client that its request was refused.
Action ErrorOf(Action action) {
  switch (action) {
    case Action::CreateRoom:
      return Action::CreateRoomError;
    case Action::JoinRoom:
    case Action::JoinOrCreateRoom:
      return Action::JoinRoomError;
    case Action::LeaveRoom:
      return Action::LeaveRoomError;
    default:
      return Action::RoomDataError;
  }
}

// Whether a player may choose this id for a new room. Ids that look like those of voice channels, which end in "-voice"
// or the like, are refused: the player could otherwise get control over the voice channel of another room or a clan.
bool MayBeChosen(const std::string& id) {
  constexpr std::size_t randomId = 32;
  return id.size() < randomId && id.find_first_of("-_") == id.npos;
}

// Refuses long messages from one player's game to another's, since the game itself only sends short ones, such as a
// ready-made phrase or a heart.
void RequireShort(const net::Envelope& request) {
  if (request.payload && request.payload->size() > longestSaying) {
    throw RoomRefusal(RoomRefusal::InternalError, "That is too much for the others' links");
  }
}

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

// Whether somebody still needs a room that everybody has left for now: a player may come back to it, or somebody
// outside waits for the end of its game.
bool IsAwaited(const Room& room) { return room.PlayerCount() > 0 || room.OwesResult(); }

}  // namespace

Rooms::Rooms(net::Loop& loop, RoomServices services)
    : services_(std::move(services)), ticks_(loop, [this] { Tick(); }) {
  services_.findCompany = [this](const Vacancy& seat) {
    return seat.isForClan ? FindClanMate(seat) : FindCompany(seat);
  };
  services_.roomOf = [this](const std::string& player) {
    const Room* const room = RoomOf(player);
    return room ? room->Id() : std::string();
  };
  services_.isSeeking = [this](const std::string& player) { return seekers_.HasAsked(player); };
  if (services_.kept) {
    services_.keepNow = [this](Room& room) {
      if (!room.OutlivesServices()) return;
      services_.kept->Write({{room.Id(), Keep(room)}});
      services_.kept->Await(longestWaitForDisk);
    };
    Resume();
  }
  loop.Run([this] { ticks_.Every(tickInterval); });
}

std::optional<net::RoomInfo> Rooms::Summary(const std::string& id, const std::string& player) const {
  const auto room = rooms_.find(id);
  if (room == rooms_.end() || !room->second->HasSeat(player)) return std::nullopt;
  return room->second->Summary(player);
}

SeatInRoom Rooms::SeatOf(const std::string& player) const {
  const Room* const room = RoomOf(player);
  return room ? SeatInRoom{room->Id(), room->HasResultFor(player)} : SeatInRoom();
}

std::optional<PresentTable> Rooms::TableOf(const std::string& player) const {
  const Room* room = RoomOf(player);
  if (room && !room->IsPresent(player)) return std::nullopt;
  if (const auto visited = rooms_.find(VisitedBy(player)); visited != rooms_.end()) room = visited->second.get();
  if (!room) return std::nullopt;
  const bool isOpen = room->TakesSpectators() && room->IsPublic();
  return isOpen ? PresentTable{room->Id(), room->Map()} : PresentTable();
}

bool Rooms::Awaits(const std::string& id, const std::string& player) const {
  const auto room = rooms_.find(id);
  return room != rooms_.end() && room->second->Awaits(player);
}

std::vector<net::RoomInfo> Rooms::ToWatch(const std::string& map) const {
  std::vector<const Room*> found;
  for (const auto& [id, room] : rooms_) {
    if (!room->TakesSpectators() || !room->IsPublic() || IsDeserted(*room)) continue;
    if (const std::string own = room->Map(); !own.empty() && (map.empty() || own == map)) found.push_back(room.get());
  }
  return Summaries(std::move(found));
}

models::CounterResponse Rooms::CountAll() const {
  models::CounterResponse counters;
  for (const auto& [id, room] : rooms_) {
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

void Rooms::OnArrived(const std::string& player, net::RemoteConfigPacket& config) {
  seekers_.Forget(player);
  Room* const room = RoomOf(player);
  std::optional<net::RoomSnapshot> snapshot = room ? room->Return(player) : std::nullopt;
  if (snapshot) config.roomCacheData = net::RoomCacheResponsePacket{std::move(*snapshot)};
}

void Rooms::OnGone(const std::string& player) {
  seekers_.Forget(player);
  if (Room* const room = RoomOf(player)) room->OnLinkLost(player);
}

void Rooms::OnRequest(const std::string& player, const net::Envelope& request) {
  try {
    Handle(player, request);
  } catch (const RoomRefusal& refusal) {
    Send(player, ErrorOf(request.action), net::ErrorPacket{refusal.code, refusal.what()});
  }
}

void Rooms::Handle(const std::string& player, const net::Envelope& request) {
  const bool wantsIn = request.action == Action::CreateRoom || request.action == Action::JoinOrCreateRoom ||
                       request.action == Action::JoinRoom;
  const auto now = std::chrono::duration_cast<std::chrono::seconds>(Clock::now().time_since_epoch());
  if (wantsIn && !allowances_.CountAction(limits::rooms, player, now.count())) {
    throw RoomRefusal(RoomRefusal::InternalError, "Too many rooms in a minute");
  }
  const bool asks = request.action == Action::FindRooms || request.action == Action::Counter;
  if (asks) EnterLobby(player);
  if (asks && !allowances_.CountAction(limits::searches, player, now.count())) {
    throw RoomRefusal(RoomRefusal::InternalError, "Too many searches in a minute");
  }
  if (wantsIn && services_.isBanned(player)) {
    // Tells a banned player that they are banned. If they were only told that the room is closed, their game would at
    // once look for another room.
    throw RoomRefusal(RoomRefusal::InternalError, "Who is banned from online play comes into no room");
  }
  switch (request.action) {
    case Action::CreateRoom: {
      const auto packet = Read<net::CreateRoomRequestPacket>(request);
      return Create(player, NewRandomId(), packet.type, packet.roomOption);
    }
    case Action::JoinOrCreateRoom:
      return JoinOrCreate(player, Read<net::JoinOrCreateRoomRequestPacket>(request));
    case Action::JoinRoom: {
      const auto packet = Read<net::JoinRoomRequestPacket>(request);
      const auto found = rooms_.find(packet.roomId.value_or(""));
      if (found == rooms_.end()) throw RoomRefusal(RoomRefusal::RoomIdNotExist, "There is no such room");
      return Join(player, *found->second, packet.roomPassword);
    }
    case Action::FindRooms:
      return seekers_.Ask(player, Read<net::FindRoomsRequestPacket>(request));
    case Action::Counter:
      return Count(player, Read<net::CounterRequestPacket>(request));
    case Action::LeaveRoom: {
      const auto packet = Read<net::LeaveRoomRequestPacket>(request);
      return RoomOf(player, packet.roomId).Leave(player, packet.becomeInactive);
    }
    case Action::RoomData: {
      const auto packet = Read<net::RoomDataRequestPacket>(request);
      return RoomOf(player, packet.roomId).ChangeSetting(player, packet);
    }
    case Action::RoomRpc: {
      const auto packet = Read<net::RpcRequestPacket>(request);
      if (packet.fullMethodName) RequireShort(request);
      return RoomOf(player, packet.roomId).Call(player, packet);
    }
    case Action::RoomSendData: {
      RequireShort(request);
      const auto packet = Read<net::RoomSendDataRequestPacket>(request);
      return RoomOf(player, packet.roomId).SendData(player, packet, request.sendType);
    }
    case Action::RoomPropertiesUpdate: {
      const auto packet = Read<net::RoomPropertiesRequestPacket>(request);
      return RoomOf(player, packet.roomId)
          .SetProperties(player, packet.roomProperties.value_or(Properties()), packet.notifyPlayers);
    }
    case Action::RoomPropertiesRemove: {
      const auto packet = Read<net::RoomPropertiesRequestPacket>(request);
      return RoomOf(player, packet.roomId)
          .RemoveProperties(player, packet.keysToRemove.value_or(std::vector<std::string>()), packet.notifyPlayers);
    }
    case Action::RoomPlayerPropertiesUpdate: {
      RequireShort(request);
      const auto packet = Read<net::RoomPlayerPropertiesRequestPacket>(request);
      return RoomOf(player, packet.roomId)
          .SetPlayerProperties(player, player, packet.playerProperties.value_or(Properties()), packet.notifyPlayers);
    }
    case Action::RoomPlayerPropertiesRemove: {
      RequireShort(request);
      const auto packet = Read<net::RoomPlayerPropertiesRequestPacket>(request);
      return RoomOf(player, packet.roomId)
          .RemovePlayerProperties(player, packet.keysToRemove.value_or(std::vector<std::string>()),
                                  packet.notifyPlayers);
    }
    default:
      throw Error("Rooms don't know action " + std::to_string(static_cast<int>(request.action)));
  }
}

void Rooms::Create(const std::string& player, const std::string& id, const net::Text& type,
                   const std::optional<net::RoomOption>& option) {
  if (rooms_.size() >= mostRooms) {
    // Sorts the rooms that everybody has left by how soon they are deleted: the one that has been empty for longest
    // comes first, but rooms for which somebody waits come last.
    const auto rank = [](const auto& entry) {
      const Room& room = *entry.second;
      return std::pair(IsAwaited(room), room.DesertedSince().value_or(Clock::time_point::max()));
    };
    const auto oldest = std::min_element(rooms_.begin(), rooms_.end(),
                                         [&](const auto& left, const auto& right) { return rank(left) < rank(right); });
    if (!oldest->second->DesertedSince()) throw RoomRefusal(RoomRefusal::InternalError, "There are too many rooms");
    Remove(oldest->first);
  }
  auto made = std::make_unique<Room>(*this, services_, id, type.value_or(""), option.value_or(net::RoomOption()));
  Room& room = *(rooms_[id] = std::move(made));
  Move(player, room);
  room.Open(player);
}

void Rooms::Join(const std::string& player, Room& room, const net::Text& password) {
  room.Join(player, password.value_or(""));
  Move(player, room);
}

void Rooms::JoinOrCreate(const std::string& player, const net::JoinOrCreateRoomRequestPacket& request) {
  const std::string id = request.roomId.value_or("");
  const auto found = rooms_.find(id);
  if (found != rooms_.end()) {
    return Join(player, *found->second, request.roomOption ? request.roomOption->password : net::Text());
  }
  if (!MayBeChosen(id) || id == player) {
    throw RoomRefusal(RoomRefusal::RoomIdNotExist, "A room can't have this id");
  }
  Create(player, id.empty() ? NewRandomId() : id, request.roomType, request.roomOption);
}

bool Rooms::Find(const std::string& player, const net::FindRoomsRequestPacket& request) {
  std::vector<const Room*> found;
  const std::string type = request.roomType.value_or("");
  // Friends who come from the same game want to sit at one table, so a player only gets one with seats for all of them.
  // That doesn't hold for a clan's duels: a table for two never has such seats, and two members would wait alone.
  const std::string map = Seekers::LooksForSeat(request) ? request.properties->at("game_mode") : std::string();
  const std::size_t friends =
      map.empty() || services_.termsOf(map, 0).isForClan ? 0 : services_.companions->ComingTo(player, map).size();
  const auto keepsPlace = [&](const Room* room) { return room->IsPublic() && room->KeepsPlaceFor(player); };
  for (const auto& [id, room] : rooms_) {
    const bool isWanted = room->IsFoundBy(type, request.properties, request.isRequiredProperties);
    if (!isWanted) continue;
    const bool hasSeats = !room->IsFullFor(player) && (friends == 0 || room->Places() > friends);
    const bool isFree = (hasSeats && room->IsPublic()) || keepsPlace(room.get());
    const bool isOfUse = !IsDeserted(*room) && (isFree || !Seekers::LooksForSeat(request));
    if (isOfUse || room->HasSeat(player) || room->IsOwnedBy(player)) found.push_back(room.get());
  }
  // A player who is expected by friends only finds the friends' tables, however many other tables wait for players.
  const bool isAwaitedByFriend = Seekers::LooksForSeat(request) && std::ranges::any_of(found, keepsPlace);
  if (isAwaitedByFriend) std::erase_if(found, std::not_fn(keepsPlace));
  const bool isAwaited =
      isAwaitedByFriend || std::ranges::any_of(found, [](const Room* room) { return WaitsForAnybody(*room); });
  Send(player, Action::FindRooms, net::FindRoomsResponsePacket{Summaries(std::move(found), player)});
  return isAwaited;
}

std::vector<net::RoomInfo> Rooms::Summaries(std::vector<const Room*> rooms, const std::string& player) {
  const auto sum = [](std::size_t size, const Room* room) { return size + room->Size(); };
  if (std::accumulate(rooms.begin(), rooms.end(), std::size_t(), sum) > limits::listedRooms) {
    std::ranges::sort(rooms, {}, &Room::Size);
  }
  std::vector<net::RoomInfo> summaries;
  std::size_t size = 0;
  for (const Room* const room : rooms) {
    if ((size += room->Size()) > limits::listedRooms) break;
    summaries.push_back(room->Summary(player));
  }
  return summaries;
}

void Rooms::Count(const std::string& player, const net::CounterRequestPacket& request) {
  net::CounterResponsePacket reply{.roomType = request.roomType, .extraData = request.extraData};
  for (const auto& [id, room] : rooms_) {
    const bool isMeant =
        room->IsFoundBy(request.roomType.value_or(""), request.properties, request.isRequiredProperties);
    if (!isMeant || room->IsGivenUp()) continue;
    ++reply.roomsCount;
    reply.roomPlayersCount += room->PlayerCount();
  }
  Send(player, Action::Counter, reply);
}

Room* Rooms::RoomOf(const std::string& player) const {
  const auto id = roomIds_.find(player);
  if (id == roomIds_.end()) return nullptr;
  const auto room = rooms_.find(id->second);
  return room != rooms_.end() && room->second->HasSeat(player) ? room->second.get() : nullptr;
}

Room& Rooms::RoomOf(const std::string& player, const net::Text& id) {
  Room* const room = RoomOf(player);
  if (!room || room->Id() != id) throw RoomRefusal(RoomRefusal::RoomPlayerNotExist, "You are not in this room");
  return *room;
}

void Rooms::Move(const std::string& player, const Room& room) {
  Room* const former = RoomOf(player);
  if (former && former != &room) former->Leave(player, false, Room::Notice::Others);
  roomIds_[player] = room.Id();
  seekers_.OnSeated(player);
  LeadLinksOn(player, room);
}

void Rooms::LeadLinksOn(const std::string& player, const Room& room) {
  for (auto& [code, link] : links_) {
    if (link.host != player || link.room == room.Id() || link.map != room.Map()) continue;
    // Other tables may have another entry fee or other rules than the link tells.
    if (!services_.termsOf(link.map, 0).isSearched) continue;
    if (const auto former = rooms_.find(link.room); former != rooms_.end()) former->second->NoteChange();
    link.room = room.Id();
    link.endedAt.reset();
  }
}

void Rooms::Tick() {
  std::vector<std::string> over;
  for (const auto& [id, room] : rooms_) {
    if (!room->Tick()) over.push_back(id);
  }
  for (const std::string& id : over) Remove(id);
  ClearDeserted();
  BeginNextGames();
  KeepRooms();
  seekers_.Tick();
}

void Rooms::Resume() {
  for (auto& [id, entry] : services_.kept->Former()) {
    if (entry.goesOn) entry.goesOn = entry.version == services_.version && Resume(id, entry.state);
  }
}

bool Rooms::Resume(const std::string& id, const std::string& state) {
  const auto read = [&] {
    const KeptRooms::Work work(services_.kept, id);
    Keeper keeper(state);
    std::string type;
    std::map<std::string, RoomLink> links;
    std::vector<models::RoomOnlinePlayer> residents;
    keeper(type, links, residents);
    rooms_[id] = std::make_unique<Room>(*this, services_, id, type, keeper);
    links_.merge(links);
    if (!residents.empty()) resumed_.push_back({{.type = type}, id, std::move(residents)});
  };
  if (!log::Guard("A running game", read) || rooms_.at(id)->IsGivenUp()) {
    Remove(id);
    return false;
  }
  for (const std::string& player : rooms_.at(id)->Seated()) roomIds_[player] = id;
  kept_.insert(id);
  return true;
}

KeptRooms::Entry Rooms::Keep(Room& room) {
  kept_.insert(room.Id());
  std::string type = room.Type();
  std::map<std::string, RoomLink> links;
  std::ranges::copy_if(links_, std::inserter(links, links.end()),
                       [&](const auto& link) { return link.second.room == room.Id(); });
  const auto running = std::ranges::find(running_, room.Id(), &Running::room);
  std::vector<models::RoomOnlinePlayer> residents;
  if (running != running_.end()) residents = running->players;
  Keeper keeper;
  keeper(type, links, residents);
  room.Keep(keeper);
  return {.state = keeper.Take(), .players = room.Payers(), .version = services_.version};
}

void Rooms::KeepRooms() {
  if (!services_.kept) return;
  services_.kept->NoteLife();
  std::map<std::string, std::optional<KeptRooms::Entry>> changes;
  for (const auto& [id, room] : rooms_) {
    if (room->TakeChange() && room->OutlivesServices()) changes[id] = Keep(*room);
  }
  std::erase_if(kept_, [&](const std::string& id) {
    const auto room = rooms_.find(id);
    if (room != rooms_.end() && room->second->OutlivesServices()) return false;
    changes[id];
    return true;
  });
  services_.kept->Write(std::move(changes));
}

void Rooms::ClearDeserted() {
  std::multimap<std::pair<bool, std::size_t>, std::string, std::greater<>> deserted;
  std::size_t size = 0;
  for (const auto& [id, room] : rooms_) {
    if (!room->DesertedSince()) continue;
    deserted.emplace(std::pair(!IsAwaited(*room), room->Size()), id);
    size += room->Size();
  }
  for (auto next = deserted.begin(); size > limits::desertedRooms; ++next) {
    size -= next->first.second;
    Remove(next->second);
  }
}

void Rooms::KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents) {
  residents_ = resting_ = std::move(residents);
  for (RunningTable& table : tables) {
    Running running{.table = std::move(table)};
    const auto isResumed = [&](const Running& other) {
      const auto room = rooms_.find(other.room);
      return other.table.type == running.table.type && room != rooms_.end() &&
             room->second->Map() == running.table.option.properties->at("game_mode");
    };
    if (const auto resumed = std::ranges::find_if(resumed_, isResumed); resumed != resumed_.end()) {
      running.room = resumed->room;
      running.players = resumed->players;
      std::erase_if(resting_, [&](const auto& resident) { return running.Has(resident.playerId); });
    }
    running_.push_back(std::move(running));
  }
  for (const models::RoomOnlinePlayer& resident : residents_) {
    for (const auto& [id, room] : rooms_) {
      if (room->HasCompany(resident.playerId)) NoteVisit(resident.playerId, id);
    }
  }
}

bool Rooms::Running::Has(const std::string& player) const {
  return std::ranges::find(players, player, &models::RoomOnlinePlayer::playerId) != players.end();
}

bool Rooms::IsAtTable(const std::string& player) const {
  return roomIds_.contains(player) ||
         std::ranges::any_of(running_, [&](const Running& running) { return running.Has(player); });
}

std::vector<std::string> Rooms::Seated() const {
  std::vector<std::string> seated;
  for (const auto& [player, id] : roomIds_) {
    const Room* const room = RoomOf(player);
    if (room && !room->IsGivenUp()) seated.push_back(player);
  }
  return seated;
}

std::vector<std::string> Rooms::Payers() const {
  std::vector<std::string> payers;
  for (const auto& [id, room] : rooms_) {
    if (room->OutlivesServices()) continue;
    std::ranges::move(room->Payers(), std::back_inserter(payers));
  }
  return payers;
}

bool Rooms::AreIdle() const {
  return std::ranges::none_of(rooms_, [](const auto& entry) {
    const Room& room = *entry.second;
    return room.OwesResult() || (!room.Seated().empty() && !room.IsGivenUp());
  });
}

void Rooms::NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen) {
  Room* const room = RoomOf(host);
  const models::RoomOnlinePlayer* const resident = FindBy(residents_, &models::RoomOnlinePlayer::playerId, friendId);
  if (!resident) {
    if (isOpen) services_.companions->NoteCall(host);
    if (room) room->NoteInvitation(host, friendId, isOpen);
    return;
  }
  const std::string visited = VisitedBy(friendId);
  if (room && room->InviteResident(host, *resident, visited.empty() || visited == room->Id())) {
    NoteVisit(friendId, room->Id());
  } else {
    services_.decline(friendId, host, IsPlaying(friendId));
  }
}

std::string Rooms::LinkTo(const std::string& host, const std::string& invitation) {
  Room* const room = RoomOf(host);
  if (!room) return {};
  room->NoteChange();
  const auto known = std::ranges::find_if(
      links_, [&](const auto& entry) { return entry.second.host == host && entry.second.room == room->Id(); });
  // So many letters can't be guessed, and none of them is taken for another one.
  const std::string code =
      known == links_.end() ? Secrets::NewText(10, "abcdefghjkmnpqrstuvwxyz23456789") : known->first;
  links_[code] = {.room = room->Id(), .map = room->Map(), .host = host, .invitation = invitation};
  return code;
}

std::optional<RoomLink> Rooms::FindLink(const std::string& code) const {
  const auto found = links_.find(code);
  const Room* const room = found == links_.end() ? nullptr : RoomOf(found->second.host);
  if (!room || room->Id() != found->second.room) return std::nullopt;
  RoomLink link = found->second;
  link.hasBegun = room->HasBegun();
  return link;
}

bool Rooms::FollowLink(const std::string& code, const std::string& player) {
  const std::optional<RoomLink> link = FindLink(code);
  if (!link || link->host == player) return false;
  Room& room = *rooms_.at(link->room);
  room.NoteLinkFollowed(link->host, player);
  return room.IsFullBeforeGame(player);
}

void Rooms::ExpectGuest(const std::string& beginning) {
  const auto found = links_.lower_bound(beginning);
  if (beginning.size() != shownOfCode || found == links_.end() || !found->first.starts_with(beginning)) return;
  if (FindLink(found->first)) rooms_.at(found->second.room)->NoteLinkFollowed(found->second.host, {});
}

void Rooms::Separate(const std::string& player, const std::string& other) {
  services_.companions->Separate(player, other);
  // An invitation from one to the other counts as refused. Otherwise a search would still lead to its sender's table.
  for (const auto& [host, friendId] : {std::pair(player, other), std::pair(other, player)}) {
    if (Room* const room = RoomOf(host)) room->NoteInvitation(host, friendId, false);
  }
}

std::optional<Newcomer> Rooms::FindCompany(const Vacancy& seat) {
  const Companions& companions = *services_.companions;
  std::vector<models::RoomOnlinePlayer> free;
  std::ranges::copy_if(resting_, std::back_inserter(free),
                       [this](const auto& resident) { return VisitedBy(resident.playerId).empty(); });
  const auto looksLikeSomebody = [&](const auto& resident) { return seat.avatars.contains(resident.avatar); };
  if (!std::ranges::all_of(free, looksLikeSomebody)) std::erase_if(free, looksLikeSomebody);
  std::set<std::string> former;
  for (const std::string& player : seat.people) {
    for (const Companions::Resident& resident : companions.ComingAlong(player, seat.map)) {
      // A resident who was called away from a running table counts as one who still plays there.
      const auto* const comes = FindBy(residents_, &models::RoomOnlinePlayer::playerId, resident.id);
      if (!comes || !VisitedBy(resident.id).empty()) continue;
      NoteVisit(resident.id, seat.room);
      return Newcomer{*comes, resident.wasPartner ? player : std::string()};
    }
    for (const Companions::Resident& resident : companions.ResidentsOf(player)) former.insert(resident.id);
  }
  std::erase_if(free, [&](const auto& resident) { return companions.IsHeld(resident.playerId); });
  // The residents with whom these people have just played, but who don't come along, sit down only if nobody else is
  // free.
  const auto isNew = [&](const auto& resident) { return !former.contains(resident.playerId); };
  if (std::ranges::any_of(free, isNew)) std::erase_if(free, std::not_fn(isNew));
  const auto isFriend = [&](const auto& resident) {
    return std::ranges::any_of(seat.people,
                               [&](auto& player) { return services_.areFriends(player, resident.playerId); });
  };
  const auto others = std::ranges::stable_partition(free, isFriend);
  if (others.begin() != free.begin()) free.erase(others.begin(), others.end());
  if (free.empty()) return std::nullopt;
  constexpr std::ptrdiff_t few = 3;
  std::ranges::stable_sort(free, {}, [this](const auto& resident) { return visits_[resident.playerId].number; });
  const auto nearest =
      std::ranges::min_element(free.begin(), free.begin() + std::min(std::ssize(free), few), {},
                               [&](const auto& resident) { return std::abs(resident.level - seat.level); });
  NoteVisit(nearest->playerId, seat.room);
  return Newcomer{*nearest, {}};
}

std::optional<Newcomer> Rooms::FindClanMate(const Vacancy& seat) {
  if (seat.people.empty()) return std::nullopt;
  const std::string& player = seat.people.front();
  const std::vector<std::string> clan = services_.clanOf(player);
  const std::vector<Companions::Resident> former = services_.companions->ComingAlong(player, seat.map);
  const auto rank = [&](const models::RoomOnlinePlayer& resident) {
    const std::string& id = resident.playerId;
    const bool comesAlong = std::ranges::find(former, id, &Companions::Resident::id) != former.end();
    return std::tuple(!comesAlong, services_.companions->IsHeld(id), IsPlaying(id), visits_[id].number);
  };
  std::vector<models::RoomOnlinePlayer> free;
  std::ranges::copy_if(residents_, std::back_inserter(free), [&](const auto& resident) {
    return std::ranges::find(clan, resident.playerId) != clan.end() && VisitedBy(resident.playerId).empty();
  });
  if (free.empty()) return std::nullopt;
  const models::RoomOnlinePlayer& first = *std::ranges::min_element(free, {}, rank);
  NoteVisit(first.playerId, seat.room);
  return Newcomer{first, {}};
}

void Rooms::NoteVisit(const std::string& resident, const std::string& room) {
  visits_[resident] = {room, ++lastVisit_};
}

std::string Rooms::VisitedBy(const std::string& resident) const {
  const auto visit = visits_.find(resident);
  const auto room = visit == visits_.end() ? rooms_.end() : rooms_.find(visit->second.room);
  return room != rooms_.end() && room->second->HasCompany(resident) ? room->first : std::string();
}

bool Rooms::IsPlaying(const std::string& resident) const {
  return !VisitedBy(resident).empty() || std::ranges::any_of(running_, [&](const Running& running) {
    return !running.table.phrases && running.Has(resident);
  });
}

void Rooms::Forget(const std::string& player) {
  for (const auto& [id, room] : rooms_) room->Forget(player);
}

void Rooms::BeginNextGames() {
  for (Running& running : running_) {
    const auto present = rooms_.find(running.room);
    if (present != rooms_.end() && present->second->HasResidents()) continue;
    // Chooses the residents for the next game at a table where they play without end. Those who have just played with
    // people come first, so that these people meet others at their next table. Those for whom these people may come
    // back, and those who still play with people, come last.
    std::ranges::stable_sort(resting_, std::greater(),
                             [this](const auto& one) { return visits_[one.playerId].number; });
    std::ranges::move(std::exchange(running.players, {}), std::back_inserter(resting_));
    if (resting_.size() < running.table.seats) continue;
    std::ranges::stable_sort(resting_, {}, [this](const auto& one) {
      return std::pair(!VisitedBy(one.playerId).empty(), services_.companions->IsHeld(one.playerId));
    });
    const auto last = resting_.begin() + static_cast<std::ptrdiff_t>(running.table.seats);
    running.players.assign(resting_.begin(), last);
    resting_.erase(resting_.begin(), last);
    running.room = NewRandomId();
    auto room = std::make_unique<Room>(*this, services_, running.room, running.table.type, running.table.option);
    room->SeatResidents(running.players, running.table.phrases);
    rooms_[running.room] = std::move(room);
  }
}

void Rooms::Remove(const std::string& id) {
  std::erase_if(roomIds_, [&](const auto& entry) { return entry.second == id; });
  const Clock::time_point now = Clock::now();
  for (auto& [code, link] : links_) {
    if (link.room == id) link.endedAt = now;
  }
  std::erase_if(links_, [&](const auto& entry) {
    return entry.second.endedAt && now > *entry.second.endedAt + linkOutlivesRoom;
  });
  rooms_.erase(id);
}

}  // namespace veloria::server
