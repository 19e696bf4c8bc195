/*
 * Owns the rooms of the server and routes each packet of a player to the room concerned. OnRequest
 * passes a request through the checks of RequireRight and on to Handle, which makes, finds or
 * joins rooms itself and leaves the rest to HandleInRoom. Create and Join both end in Move, which
 * keeps the index of seats, the seekers and the links in step. Tick drives everything that depends
 * on time: it ends rooms, frees memory, writes changed rooms to the store and answers waiting
 * searches. Rooms in that store are read back by the constructor, before the first tick.
 */
#include "server/rooms/Rooms.h"

#include "base/Log.h"
#include "base/Random.h"
#include "models/room/RoomCreation.h"
#include "server/configuration/Limits.h"
#include "server/rooms/Keeper.h"

namespace veloria::server {

namespace {

using Action = Audience::Action;

// This gives the ten calls a second on which Rules::OnTick counts.
constexpr std::chrono::milliseconds tickInterval{100};
constexpr std::size_t mostRooms = 10'000;
// The longest message that a member's game may send to the others, in bytes, since their connections have to carry it
// beside the game.
constexpr std::size_t longestSaying = 1024;

// The type of packet that tells a client that its request was refused.
Action ErrorOf(Action action) {
  // Requests without an error type of their own share RoomDataError: a refused FindRooms gets it,
  // just as a refused RoomRpc does.
  if (action == Action::CreateRoom) return Action::CreateRoomError;
  if (action == Action::JoinRoom || action == Action::JoinOrCreateRoom) return Action::JoinRoomError;
  return action == Action::LeaveRoom ? Action::LeaveRoomError : Action::RoomDataError;
}

// Whether a player may choose this id for a new room. Ids that look like those of voice channels, which end in "-voice"
// or the like, are refused: the player could otherwise get control over the voice channel of another room or a clan.
bool MayBeChosen(const std::string& id) {
  constexpr std::size_t randomId = 32;
  // A chosen id has at most 31 characters, so it can't equal one of 32. An empty id passes too;
  // JoinOrCreate then takes a random one.
  return id.size() < randomId && id.find_first_of("-_") == id.npos;
}

// Refuses long messages from one player's game to another's, since the game itself only sends short ones, such as a
// ready-made phrase or a heart.
void RequireShort(const net::Envelope& request) {
  // Exactly 1024 bytes still pass, 1025 don't. A request without a payload is short by definition.
  if (request.payload && request.payload->size() > longestSaying) {
    throw RoomRefusal(RoomRefusal::InternalError, "That is too much for the others' links");
  }
}

// Whether somebody still needs a room that everybody has left for now: a player may come back to it, or somebody
// outside waits for the end of its game.
bool IsAwaited(const Room& room) { return room.PlayerCount() > 0 || room.OwesResult(); }

// What is written beside a kept room: the version of its players' games, and the format in which it is kept.
std::string KeptVersion(const std::string& games) { return games + " in format " + std::to_string(keptFormat); }

// Compares whole strings, so a new version of the games and a new format each make older entries
// unreadable. With games "7" and format 3, only "7 in format 3" is accepted; a bare "7" would do
// only while the format is 1.
bool CanRead(const std::string& kept, const std::string& games) {
  // Rooms that were kept before there was a number have the first format.
  return kept == KeptVersion(games) || (keptFormat == 1 && kept == games);
}

}  // namespace

Rooms::Rooms(net::Loop& loop, RoomServices services)
    : services_(std::move(services)), ticks_(loop, [this] { Tick(); }) {
  // These callbacks hold `this` and must be set before any room is made, since rooms work with
  // services_ and Resume makes the first ones below.
  services_.findCompany = [this](const Vacancy& seat) { return residents_.FindCompany(seat); };
  services_.roomOf = [this](const std::string& player) { return SeatOf(player).room; };
  services_.isSeeking = [this](const std::string& player) { return seekers_.HasAsked(player); };
  if (services_.kept) {
    services_.keepNow = [this](Room& room) { return services_.kept->Write(room.Id(), Keep(room)); };
    for (auto& [id, entry] : services_.kept->Former()) {
      // Resume runs only if the version can be read, so a state in a foreign format is never
      // parsed. The outcome is stored in the entry, which then tells whether its room really goes
      // on.
      if (entry.goesOn) entry.goesOn = CanRead(entry.version, services_.version) && Resume(id, entry.state);
    }
  }
  loop.Run([this] { ticks_.Every(tickInterval); });
}

std::optional<net::RoomInfo> Rooms::Summary(const std::string& id, const std::string& player) const {
  const Room* const room = rooms_.Find(id);
  return room && room->HasSeat(player) ? std::optional(room->Summary(player)) : std::nullopt;
}

SeatInRoom Rooms::SeatOf(const std::string& player) const {
  const Room* const room = rooms_.Of(player);
  // A default SeatInRoom, with an empty room id, means that the player has no seat.
  return room ? SeatInRoom{room->Id(), room->HasResultFor(player)} : SeatInRoom();
}

// There are three outcomes: nothing if the player is away or sits nowhere, an empty PresentTable
// if they sit where not everybody may watch, and a filled one otherwise. A room from VisitedBy
// takes precedence over the player's own.
std::optional<PresentTable> Rooms::TableOf(const std::string& player) const {
  const Room* room = rooms_.Of(player);
  if (room && !room->IsPresent(player)) return std::nullopt;
  if (const Room* const visited = residents_.VisitedBy(player)) room = visited;
  if (!room) return std::nullopt;
  const bool isOpen = room->TakesSpectators() && room->IsPublic();
  return isOpen ? PresentTable{room->Id(), room->Map()} : PresentTable();
}

bool Rooms::Awaits(const std::string& id, const std::string& player) const {
  const Room* const room = rooms_.Find(id);
  return room && room->Awaits(player);
}

void Rooms::OnArrived(const std::string& player, net::RemoteConfigPacket& config) {
  seekers_.Forget(player);
  Room* const room = rooms_.Of(player);
  // Return is asked only if the player still has a seat. Its snapshot travels within the
  // configuration packet, so the client can go on in its room without joining again.
  std::optional<net::RoomSnapshot> snapshot = room ? room->Return(player) : std::nullopt;
  if (snapshot) config.roomCacheData = net::RoomCacheResponsePacket{std::move(*snapshot)};
}

void Rooms::OnGone(const std::string& player) {
  // A search that still waits is dropped without an answer here, while the seat stays: the room
  // itself decides in OnLinkLost what becomes of it.
  seekers_.Forget(player);
  if (Room* const room = rooms_.Of(player)) room->OnLinkLost(player);
}

void Rooms::OnRequest(const std::string& player, const net::Envelope& request) {
  // Only a RoomRefusal becomes an answer to the client. Other exceptions, such as the Error for an
  // unknown action, go on to the caller.
  try {
    Handle(player, request);
  } catch (const RoomRefusal& refusal) {
    Send(player, ErrorOf(request.action), net::ErrorPacket{refusal.code, refusal.what()});
  }
}

void Rooms::RequireRight(const std::string& player, Action action) {
  const bool wantsIn = action == Action::CreateRoom || action == Action::JoinOrCreateRoom || action == Action::JoinRoom;
  const auto now = std::chrono::duration_cast<std::chrono::seconds>(Clock::now().time_since_epoch());
  // The order of the operands matters: CountAction uses up the allowance, so it must run only for
  // requests that want in. The same holds for searches below.
  if (wantsIn && !allowances_.CountAction(limits::rooms, player, now.count())) {
    throw RoomRefusal(RoomRefusal::InternalError, "Too many rooms in a minute");
  }
  const bool asks = action == Action::FindRooms || action == Action::Counter;
  // Comes before the count, so that a player is noted in the lobby even if this search is refused.
  if (asks) EnterLobby(player);
  if (asks && !allowances_.CountAction(limits::searches, player, now.count())) {
    throw RoomRefusal(RoomRefusal::InternalError, "Too many searches in a minute");
  }
  if (wantsIn && services_.isBanned(player)) {
    // Tells a banned player that they are banned. If they were only told that the room is closed, their game would at
    // once look for another room.
    throw RoomRefusal(RoomRefusal::InternalError, "Who is banned from online play comes into no room");
  }
}

void Rooms::Handle(const std::string& player, const net::Envelope& request) {
  RequireRight(player, request.action);
  switch (request.action) {
    case Action::CreateRoom: {
      const auto packet = Read<net::CreateRoomRequestPacket>(request);
      // The id is always random here; an id of the client's choice is possible only by
      // JoinOrCreateRoom.
      return Create(player, NewRandomId(), packet.type, packet.roomOption);
    }
    case Action::JoinOrCreateRoom:
      return JoinOrCreate(player, Read<net::JoinOrCreateRoomRequestPacket>(request));
    case Action::JoinRoom: {
      const auto packet = Read<net::JoinRoomRequestPacket>(request);
      Room* const room = rooms_.Find(packet.roomId.value_or(""));
      if (!room) throw RoomRefusal(RoomRefusal::RoomIdNotExist, "There is no such room");
      return Join(player, *room, packet.roomPassword);
    }
    case Action::FindRooms: {
      auto packet = Read<net::FindRoomsRequestPacket>(request);
      // Must come before Ask. Seekers compares all properties of two searches to see whether a
      // suitable table is being made, so a leftover wish for company would keep otherwise equal
      // searches apart.
      BringCompany(player, packet.properties);
      return seekers_.Ask(player, packet);
    }
    case Action::Counter:
      return lists_.Count(player, Read<net::CounterRequestPacket>(request));
    default:
      return HandleInRoom(player, request);
  }
}

void Rooms::BringCompany(const std::string& player, net::TextMap& properties) {
  // The wish counts by its presence, whatever its value: erase returns 0 if it wasn't there.
  // Without a "game_mode" it is still removed, but nobody is brought.
  if (!properties || properties->erase(models::bringsCompany) == 0) return;
  const auto map = properties->find("game_mode");
  if (map != properties->end()) services_.companions->BringAll(player, map->second);
}

void Rooms::HandleInRoom(const std::string& player, const net::Envelope& request) {
  // Finds the room by the player's seat and then compares the id in the packet, so a late request
  // for a room that they have left can't act on their new one. The explicit return type makes this
  // a reference; a plain auto would mean a copy.
  const auto roomFor = [&](const auto& packet) -> Room& {
    Room* const room = rooms_.Of(player);
    if (room && room->Id() == packet.roomId) return *room;
    throw RoomRefusal(RoomRefusal::RoomPlayerNotExist, "You are not in this room");
  };
  switch (request.action) {
    case Action::LeaveRoom: {
      const auto packet = Read<net::LeaveRoomRequestPacket>(request);
      return roomFor(packet).Leave(player, packet.becomeInactive);
    }
    case Action::RoomData: {
      const auto packet = Read<net::RoomDataRequestPacket>(request);
      return roomFor(packet).ChangeSetting(player, packet);
    }
    case Action::RoomRpc: {
      const auto packet = Read<net::RpcRequestPacket>(request);
      if (packet.fullMethodName) RequireShort(request);
      return roomFor(packet).Call(player, packet);
    }
    case Action::RoomSendData: {
      // The length is checked before the packet is read, so an overlong one isn't decoded at all.
      RequireShort(request);
      const auto packet = Read<net::RoomSendDataRequestPacket>(request);
      return roomFor(packet).SendData(player, packet, request.sendType);
    }
    case Action::RoomPropertiesUpdate: {
      const auto packet = Read<net::RoomPropertiesRequestPacket>(request);
      return roomFor(packet).SetProperties(player, packet.roomProperties.value_or(Properties()), packet.notifyPlayers);
    }
    case Action::RoomPropertiesRemove: {
      const auto packet = Read<net::RoomPropertiesRequestPacket>(request);
      return roomFor(packet).RemoveProperties(player, packet.keysToRemove.value_or(std::vector<std::string>()),
                                              packet.notifyPlayers);
    }
    case Action::RoomPlayerPropertiesUpdate: {
      RequireShort(request);
      const auto packet = Read<net::RoomPlayerPropertiesRequestPacket>(request);
      // Both names are the sender's; none is taken from the packet.
      return roomFor(packet).SetPlayerProperties(player, player, packet.playerProperties.value_or(Properties()),
                                                 packet.notifyPlayers);
    }
    case Action::RoomPlayerPropertiesRemove: {
      RequireShort(request);
      const auto packet = Read<net::RoomPlayerPropertiesRequestPacket>(request);
      return roomFor(packet).RemovePlayerProperties(player, packet.keysToRemove.value_or(std::vector<std::string>()),
                                                    packet.notifyPlayers);
    }
    default:
      throw Error("Rooms don't know action " + std::to_string(static_cast<int>(request.action)));
  }
}

void Rooms::Create(const std::string& player, const std::string& id, const net::Text& type,
                   const std::optional<net::RoomOption>& option) {
  if (rooms_.All().size() >= mostRooms) {
    // Of the rooms that everybody has left, the one that has been empty for longest is deleted, but awaited ones last.
    const auto rank = [](const auto& entry) {
      const Room& room = *entry.second;
      // Pairs compare their first part first, and false comes before true. Ranks of (false,
      // 10:00), (true, 9:00) and (true, max) thus pick the room empty since 10:00, though the
      // awaited one has been empty for longer. Rooms that aren't deserted get the latest possible
      // time and so come last within their group.
      return std::pair(IsAwaited(room), room.DesertedSince().value_or(Clock::time_point::max()));
    };
    const auto oldest = std::ranges::min_element(rooms_.All(), {}, rank);
    // If even the first in rank isn't deserted, nothing is deleted and the new room is refused.
    if (!oldest->second->DesertedSince()) throw RoomRefusal(RoomRefusal::InternalError, "There are too many rooms");
    Remove(oldest->first);
  }
  Room& room =
      rooms_.Add(std::make_unique<Room>(*this, services_, id, type.value_or(""), option.value_or(net::RoomOption())));
  // The player leaves their former room only now: if making the new one throws, they keep their
  // old seat.
  Move(player, room);
  room.Open(player);
}

void Rooms::Join(const std::string& player, Room& room, const net::Text& password) {
  // Comes before Move, since a refusal thrown here must leave the player's former seat untouched.
  room.Join(player, password.value_or(""));
  Move(player, room);
}

void Rooms::JoinOrCreate(const std::string& player, const net::JoinOrCreateRoomRequestPacket& request) {
  const std::string id = request.roomId.value_or("");
  if (Room* const room = rooms_.Find(id)) {
    // For a room that exists, only the password of the options counts; the type and the other
    // settings are ignored.
    return Join(player, *room, request.roomOption ? request.roomOption->password : net::Text());
  }
  if (!MayBeChosen(id) || id == player) {
    throw RoomRefusal(RoomRefusal::RoomIdNotExist, "A room can't have this id");
  }
  Create(player, id.empty() ? NewRandomId() : id, request.roomType, request.roomOption);
}

void Rooms::Move(const std::string& player, const Room& room) {
  Room* const former = rooms_.Of(player);
  // Whoever joins the room in which they already sit must not be made to leave it, hence the
  // comparison.
  if (former && former != &room) former->Leave(player, false, Room::Notice::Others);
  rooms_.NoteSeat(player, room);
  // Follows NoteSeat, because this may answer a waiting search at once, and the lists should then
  // already know the new seat.
  seekers_.OnSeated(player);
  links_.OnEntered(player, room);
}

void Rooms::Tick() {
  std::vector<std::string> over;
  for (const auto& [id, room] : rooms_.All()) {
    // Rooms that are over are only noted here, since removing one would change the container
    // during the loop.
    if (!room->Tick()) over.push_back(id);
  }
  for (const std::string& id : over) Remove(id);
  ClearDeserted();
  residents_.BeginNextGames();
  // Comes after both removals, so that rooms deleted in this tick leave the store in the same
  // tick.
  KeepRooms();
  seekers_.Tick();
  links_.Tick();
}

bool Rooms::Resume(const std::string& id, const std::string& state) {
  const auto read = [&] {
    const KeptRooms::Work work(services_.kept, id);
    Keeper keeper(state);
    std::string type;
    std::map<std::string, RoomLink> links;
    std::vector<models::RoomOnlinePlayer> residents;
    // Type, links and residents have to be read in the order in which Keep writes them. The room's
    // constructor then reads the rest from the same keeper.
    keeper(type, links, residents);
    const Room& room = rooms_.Add(std::make_unique<Room>(*this, services_, id, type, keeper));
    links_.Resume(std::move(links));
    if (!residents.empty()) residents_.Resume(room, std::move(residents));
  };
  // Find is reached only after a successful read, when the room surely exists. After a failure
  // there may be half a result or none, so Remove can get an id that was never added.
  if (!log::Guard("A running game", read) || rooms_.Find(id)->IsGivenUp()) {
    Remove(id);
    return false;
  }
  const Room& room = *rooms_.Find(id);
  // Seats are entered in the index only once the room is known to go on; until then, its players
  // count as sitting nowhere.
  for (const std::string& player : room.Seated()) rooms_.NoteSeat(player, room);
  kept_.insert(id);
  return true;
}

KeptRooms::Entry Rooms::Keep(Room& room) {
  kept_.insert(room.Id());
  // These are copies in variables because the keeper takes the same arguments for writing as for
  // reading in Resume. A change to this list needs the same change there.
  std::string type = room.Type();
  std::map<std::string, RoomLink> links = links_.To(room);
  std::vector<models::RoomOnlinePlayer> residents = residents_.PlayersOf(room);
  Keeper keeper;
  keeper(type, links, residents);
  room.Keep(keeper);
  return {.state = keeper.Take(), .players = room.Payers(), .version = KeptVersion(services_.version)};
}

void Rooms::KeepRooms() {
  if (!services_.kept) return;
  // Done on every tick, even if no room has changed.
  services_.kept->NoteLife();
  std::map<std::string, std::optional<KeptRooms::Entry>> changes;
  for (const auto& [id, room] : rooms_.All()) {
    if (room->TakeChange() && room->OutlivesServices()) changes[id] = Keep(*room);
  }
  // Looks for rooms in the store that have been removed or no longer outlive the services. Naming
  // the id in `changes` adds an entry without a value, which marks the room as no longer kept.
  std::erase_if(kept_, [&](const std::string& id) {
    const Room* const room = rooms_.Find(id);
    if (room && room->OutlivesServices()) return false;
    changes[id];
    return true;
  });
  services_.kept->Write(std::move(changes));
}

void Rooms::ClearDeserted() {
  std::multimap<std::pair<bool, std::size_t>, std::string, std::greater<>> deserted;
  std::size_t size = 0;
  for (const auto& [id, room] : rooms_.All()) {
    if (!room->DesertedSince()) continue;
    // With std::greater, true comes first, so rooms that nobody awaits lead, the largest ahead.
    // The multimap keeps rooms of equal size side by side.
    deserted.emplace(std::pair(!IsAwaited(*room), room->Size()), id);
    size += room->Size();
  }
  // With a limit of 100, unawaited rooms of 50 and 30 and an awaited one of 80, the sum is 160. It
  // falls to 110 and then 80, so the awaited room stays. The loop can't run past the end, since
  // the sum is 0 once all listed rooms are gone.
  for (auto next = deserted.begin(); size > limits::desertedRooms; ++next) {
    size -= next->first.second;
    Remove(next->second);
  }
}

std::vector<std::string> Rooms::Seated() const {
  std::vector<std::string> seated;
  for (const auto& [id, room] : rooms_.All()) {
    if (!room->IsGivenUp()) std::ranges::move(room->Seated(), std::back_inserter(seated));
  }
  return seated;
}

std::vector<std::string> Rooms::Payers() const {
  std::vector<std::string> payers;
  for (const auto& [id, room] : rooms_.All()) {
    // Rooms that outlive the services go on afterwards, so their payers lose nothing and are left
    // out.
    if (room->OutlivesServices()) continue;
    std::ranges::move(room->Payers(), std::back_inserter(payers));
  }
  return payers;
}

bool Rooms::AreIdle() const {
  const auto owesResult = [](const auto& entry) { return entry.second->OwesResult(); };
  // Seated skips rooms that are given up, but the question of owed results goes to all rooms,
  // since such a room may still owe one.
  return Seated().empty() && std::ranges::none_of(rooms_.All(), owesResult);
}

void Rooms::NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen) {
  // If the residents take care of the invitation, neither the companions nor the host's room hear
  // of it from here.
  if (residents_.Invite(friendId, host)) return;
  if (isOpen) services_.companions->NoteCall(host);
  if (Room* const room = rooms_.Of(host)) room->NoteInvitation(host, friendId, isOpen);
}

void Rooms::Separate(const std::string& player, const std::string& other) {
  services_.companions->Separate(player, other);
  // An invitation from one to the other counts as refused. Otherwise a search would still lead to its sender's table.
  for (const auto& [host, friendId] : {std::pair(player, other), std::pair(other, player)}) {
    // Works in both directions, as either player may have invited the other. A player without a
    // room has no table to which a search could lead.
    if (Room* const room = rooms_.Of(host)) room->NoteInvitation(host, friendId, false);
  }
}

void Rooms::Forget(const std::string& player) {
  // Asks every room, not just the player's own, since they may have spoken in rooms that they have
  // left.
  for (const auto& [id, room] : rooms_.All()) room->Forget(player);
}

void Rooms::Remove(const std::string& id) { rooms_.Remove(id); }

}  // namespace veloria::server
