/*
 * Runs one room from its creation to its end. Players enter through Open or Join, and each event
 * first changes the seats and tells the members, then reaches the game's rules through Play. Seats
 * stay in place while their players are away; Tick later removes those whose time is over and says
 * when the room can go. The times of absence, the master and the set of known players are shared
 * by nearly all of these steps. A room brought back from a Keeper first stands still, and its
 * rules get no tick until IsStanding ends the wait.
 */
#include "server/rooms/Room.h"

#include "base/Folded.h"
#include "base/SeldomLog.h"
#include "server/core/KeptRooms.h"
#include "server/rooms/Keeper.h"

namespace veloria::server {

namespace {

// The constructor for new rooms turns every lifetime of 0 or less into this value, so IsOver has
// only one special case to check.
constexpr std::int32_t forEver = -1;
// This limit also ends rooms whose emptyRoomTtl is forEver, but not those that Tick keeps for a
// result, an owner or a held seat.
constexpr std::chrono::minutes longestDesertion{10};

// The limit itself counts as over: with 30 seconds to live, this is true from the 30th second on.
bool IsOver(std::int32_t secondsToLive, Clock::time_point since) {
  return secondsToLive != forEver && Clock::now() - since >= std::chrono::seconds(secondsToLive);
}

}  // namespace

// Members are built in the order of the header, so the rules are made after the id, the type and
// the seats, but before isChanged_, awaited_ and voices_. A constructor of rules gets this room
// and must not touch those three yet.
Room::Room(Audience& audience, const RoomServices& services, std::string id, std::string type, net::RoomOption option)
    : audience_(audience),
      services_(services),
      id_(std::move(id)),
      type_(std::move(type)),
      option_(std::move(option)),
      rules_(NewRules()) {
  if (option_.playersTtl <= 0) option_.playersTtl = forEver;
  if (option_.emptyRoomTtl <= 0) option_.emptyRoomTtl = forEver;
  // The properties are moved out of the option, so that properties_ is the only place where they
  // live from now on.
  Merge(properties_, std::exchange(option_.properties, {}).value_or(Properties()));
  rules_->Read(properties_);
  password_ = option_.password.value_or("");
  ShownRecords shown = HidePassword(properties_);
  shownRecords_ = std::move(shown.records);
  // A password in the option wins; one found among the properties counts only if the option has
  // none.
  if (password_.empty()) password_ = std::move(shown.password);
  // This comes last, so that the rules find the properties and the password in place.
  Play([](Rules& rules) { rules.OnCreated(); });
}

// The rules don't hear OnCreated here, since their game is already under way. They hear OnResumed
// once IsStanding ends the wait.
Room::Room(Audience& audience, const RoomServices& services, std::string id, std::string type, Keeper& kept)
    : audience_(audience), services_(services), id_(std::move(id)), type_(std::move(type)), rules_(NewRules()) {
  Keep(kept);
  const Clock::time_point now = Clock::now();
  awaitedUntil_ = now + longestStandstill;
  for (auto& [player, seat] : seats_) {
    // Whoever was away before keeps their old time of absence. Those who are still awaited from an
    // earlier standstill get the full wait again, counted from now.
    if (seat.absentSince && !awaited_.contains(player)) continue;
    seat.absentSince = now;
    awaited_.insert(player);
    desertedSince_ = now;
  }
  TellVoices();
}

// Runs while the members are being built and needs type_ to be set. If it throws, there is no
// room, and the destructor doesn't run.
std::unique_ptr<Rules> Room::NewRules() {
  const auto maker = RoomClasses().find(type_);
  if (maker == RoomClasses().end()) {
    throw RoomRefusal(RoomRefusal::RoomTypeNotExist, "There are no rooms of the class " + type_);
  }
  return maker->second(*this, services_);
}

// Empty rights close each channel that the voice server has last been told of.
Room::~Room() {
  for (const auto& [channel, rights] : voices_) services_.voices(channel, {});
}

// Players who are away are listed too, since they still have their seats.
std::vector<std::string> Room::Seated() const {
  std::vector<std::string> players;
  for (const auto& [player, seat] : seats_) players.push_back(player);
  return players;
}

// An owner who still has a seat appears twice: seats a and b with the owner a give a, b, a.
std::vector<std::string> Room::Payers() const {
  std::vector<std::string> payers = Seated();
  if (const std::string owner = Owner(); !owner.empty()) payers.push_back(owner);
  return payers;
}

// Sends only the differences. If x and y were told before, and now there are y with the same
// rights and z, then x gets empty rights, z gets its own, and y hears nothing.
void Room::TellVoices() {
  const std::map<std::string, VoiceRights> before = std::exchange(voices_, rules_->Voices());
  for (const auto& [channel, rights] : before) {
    if (!voices_.contains(channel)) services_.voices(channel, {});
  }
  for (const auto& [channel, rights] : voices_) {
    const auto told = before.find(channel);
    if (told == before.end() || told->second != rights) services_.voices(channel, rights);
  }
}

bool Room::IsFoundBy(const std::string& type, const net::TextMap& properties, bool isRequired) const {
  if (!isVisible_ || type != type_) return false;
  return !properties || std::ranges::all_of(*properties, [&](const auto& property) {
    // A search that names such a property never finds a room, so nobody can learn its value by
    // trying.
    if (MayHoldSecret(property.first)) return false;
    const auto found = properties_.find(property.first);
    if (found == properties_.end()) return !isRequired;
    return found->second == property.second;
  });
}

// Follows the same order as Join: if CheckEntry says yes, even a closed or full room takes the
// player. A refusal that it throws simply means no here.
bool Room::Awaits(const std::string& player) const {
  if (rules_->HasBegun() && !rules_->HasSeatsForFriends()) return false;
  try {
    return rules_->CheckEntry(player) || !IsClosed();
  } catch (const RoomRefusal&) {
    return false;
  }
}

void Room::Fill(auto& packet) const {
  packet.id = id_;
  packet.type = type_;
  packet.playerCount = PlayerCount();
  packet.maxPlayer = option_.maxPlayer;
  packet.playersTtl = option_.playersTtl;
  packet.emptyRoomTtl = option_.emptyRoomTtl;
  packet.isOpen = isOpen_;
  packet.isVisible = isVisible_;
  packet.isPrivate = !password_.empty();
  packet.masterClientId = master_;
}

net::RoomInfo Room::Summary(const std::string& player) const {
  net::RoomInfo summary;
  Fill(summary);
  summary.isPrivate = summary.isPrivate && !Knows(player);
  // Three layers follow, and their order decides: the list versions come first, insert doesn't
  // replace them with the full records, and what the rules show to this player overwrites both.
  summary.properties = shownRecords_;
  for (const auto& property : properties_) {
    if (!MayHoldSecret(property.first)) summary.properties->insert(property);
  }
  for (auto& [key, record] : rules_->ShowTo(player)) (*summary.properties)[key] = record;
  return summary;
}

net::RoomSnapshot Room::Snapshot(const std::string& player) const {
  Properties records = rules_->ForView(rules_->ViewOf(player), properties_);
  // Since insert keeps existing keys, the player's own view of a record wins over the common one.
  records.insert(properties_.begin(), properties_.end());
  return Describe(std::move(records));
}

net::RoomSnapshot Room::Describe(Properties records) const {
  net::RoomSnapshot snapshot;
  Fill(snapshot);
  snapshot.properties = std::move(records);
  snapshot.players.emplace();
  for (const auto& [player, seat] : seats_) snapshot.players->emplace(player, InfoOf(seat));
  return snapshot;
}

// Absence and mastership are worked out at each call, so the copies in the seat needn't be kept up
// to date.
net::PlayerInfo Room::InfoOf(const Seat& seat) const {
  net::PlayerInfo info = seat.info;
  info.isInactive = seat.absentSince.has_value();
  info.isMasterClient = info.id == master_;
  return info;
}

std::string Room::Map() const {
  const auto map = properties_.find("game_mode");
  return map == properties_.end() ? std::string() : map->second;
}

Room::Seat& Room::AddSeat(const std::string& player) {
  services_.companions->Arrive(player);
  known_.insert(player);
  Seat& seat = seats_[player];
  seat.info.id = player;
  // The numbers start at 1, only grow, and aren't given again when a seat is freed; ReplaceMaster
  // relies on them to find who came first.
  seat.info.joinOrder = ++lastJoinOrder_;
  seat.info.properties.emplace();
  if (master_.empty()) master_ = player;
  return seat;
}

void Room::Open(const std::string& creator) {
  AddSeat(creator);
  // Friends who have just played another game with the creator need no password.
  known_.merge(services_.companions->Of(creator, Map()));
  // The creator gets the room before the rules act, so that messages about what the rules change
  // come after it.
  SendToAll(Action::CreateRoom, net::CreateRoomResponsePacket{Snapshot(creator)});
  Play([&](Rules& rules) { rules.OnJoined(creator); });
}

void Room::SeatResidents(std::vector<models::RoomOnlinePlayer> people,
                         const std::shared_ptr<const talk::Phrases>& phrases) {
  Play([&](Rules& rules) { rules.SeatResidents(std::move(people), phrases); });
}

void Room::Join(const std::string& player, const std::string& password) {
  // When the game's rules change something in the room, they use the room's id as the author's id. So a player with the
  // same id isn't let in.
  if (player == id_) throw RoomRefusal(RoomRefusal::RoomIsNotOpen, "Nobody comes in under the room's own name");
  const auto held = seats_.find(player);
  const bool wasHeld = held != seats_.end();
  // If CheckEntry returns true, the player skips both the check for a closed room and the
  // password.
  if (!wasHeld && !rules_->CheckEntry(player)) {
    if (IsClosed()) throw RoomRefusal(RoomRefusal::RoomIsNotOpen, "The room is closed or full");
    if (!CheckPassword(player, password)) throw RoomRefusal(RoomRefusal::RoomPasswordMismatch, "Wrong password");
  }
  // Whoever has left for a while comes as a newcomer, unless their place in the game waits for them.
  if (!wasHeld || (held->second.hasLeft && !rules_->IsPlaying(player))) {
    // No seat has changed up to here, so a refusal leaves the seats as they were.
    if (!TakesNow(player)) throw RoomRefusal(RoomRefusal::RoomIsNotOpen, "Too many come and go");
    newcomers_.Enter(player);
  }
  Seat& seat = wasHeld ? held->second : AddSeat(player);
  const bool wasAbsent = seat.absentSince.has_value();
  // Must come before SendRecords, which passes over absent players: otherwise those who return
  // wouldn't get the room themselves.
  seat.absentSince.reset();
  seat.hasLeft = false;
  SendRecords(Action::JoinRoom, properties_, [&](const Properties& records) {
    return net::Encode(net::JoinRoomResponsePacket{{Describe(records)}, InfoOf(seat)});
  });
  if (wasAbsent) TellState(player, seat);
  Play([&](Rules& rules) { wasHeld ? rules.OnReturned(player) : rules.OnJoined(player); });
}

// One reason is enough. Friends of those who play are measured against a limit of their own,
// placesForFriends.
bool Room::TakesNow(const std::string& player) const {
  return newcomers_.HasPlaceFor(player) || IsOwnedBy(player) || rules_->KeepsPlaceFor(player) ||
         services_.isModerator(player) ||
         (newcomers_.HasPlaceFor(player, placesForFriends) && IsFriendOfPlayers(player));
}

bool Room::IsFriendOfPlayers(const std::string& player) const {
  return std::ranges::any_of(seats_, [&](const auto& seat) {
    // Seats of mere spectators don't count, so their friends have no advantage.
    return rules_->IsPlaying(seat.first) && services_.areFriends(seat.first, player);
  });
}

// The block is asked for at each call and belongs to the present master, so the answer can change
// when the room gets another one.
bool Room::Knows(const std::string& player) const {
  return known_.contains(player) && !services_.hasBlocked(master_, player);
}

bool Room::CheckPassword(const std::string& player, const std::string& password) {
  const bool isRight = Folded(password) == Folded(password_);
  if (password_.empty()) return isRight;
  // Known players pass without being counted. For others CountAttempt has the last word, even if
  // the password is right.
  return Knows(player) || wrongPasswords_.CountAttempt(player, isRight);
}

// An answer, with isOpen false, takes back neither the free entry nor the place among the
// newcomers.
void Room::NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen) {
  if (isOpen) {
    known_.insert(friendId);
    newcomers_.Invite(friendId);
  }
  Play([&](Rules& rules) { rules.OnInvited(host, friendId, isOpen); });
}

void Room::NoteLinkFollowed(const std::string& host, const std::string& player, bool isNew) {
  if (!player.empty()) {
    known_.insert(player);
    newcomers_.Invite(player);
  }
  Play([&](Rules& rules) { rules.OnLinkFollowed(host, player, isNew); });
}

bool Room::InviteResident(const std::string& host, const models::RoomOnlinePlayer& resident, bool isFree) {
  // Stays false if the rules throw, since Play doesn't pass the error on.
  bool comes = false;
  Play([&](Rules& rules) { comes = rules.InviteResident(host, resident, isFree); });
  return comes;
}

void Room::Forget(const std::string& player) {
  Play([&](Rules& rules) { rules.OnDeleted(player); });
}

void Room::Leave(const std::string& player, bool becomesInactive, Notice notice) {
  const auto found = seats_.find(player);
  if (found == seats_.end()) throw RoomRefusal(RoomRefusal::RoomPlayerNotExist, "You are not in this room");
  Seat& seat = found->second;
  // Whoever was already away keeps the earlier time, so leaving doesn't prolong the life of their
  // seat.
  if (!seat.absentSince) seat.absentSince = desertedSince_ = Clock::now();
  seat.hasLeft = true;
  newcomers_.Leave(player);
  if (notice == Notice::All) services_.companions->Depart(player);
  // Built while the seat still exists, because the erase below makes the reference invalid. The
  // player already counts as absent, so SendToAll passes over them and they need a message of
  // their own.
  const net::LeaveRoomResponsePacket event{InfoOf(seat), becomesInactive};
  if (notice == Notice::All) audience_.Send(player, Action::LeaveRoom, event);
  SendToAll(Action::LeaveRoom, event, player);
  // An inactive player keeps the seat, and a master stays master.
  if (becomesInactive) return Play([&](Rules& rules) { rules.OnInactive(player); });
  seats_.erase(found);
  // The room's own time starts anew when a seat goes. If the last player is lost at 0 seconds and
  // removed at 300, the ten minutes of IsGivenUp end at 900.
  desertedSince_ = Clock::now();
  if (master_ == player) ReplaceMaster();
  Play([&](Rules& rules) { rules.OnLeft(player); });
  TellVoices();
}

void Room::ReplaceMaster() {
  const auto rank = [](const auto& entry) {
    // False sorts before true, so connected players come first, then the lower number. With A away
    // (1), B here (3) and C here (2), C becomes master.
    return std::pair(entry.second.absentSince.has_value(), entry.second.info.joinOrder);
  };
  const auto next = std::min_element(seats_.begin(), seats_.end(),
                                     [&](const auto& left, const auto& right) { return rank(left) < rank(right); });
  master_ = next == seats_.end() ? "" : next->first;
  // With no seats left the master stays empty, and AddSeat gives the role to the next player who
  // comes.
  if (master_.empty()) return;
  net::RoomDataResponsePacket event;
  event.action = net::RoomActions::SetMasterClient;
  event.masterClientId = master_;
  TellSetting(event, id_);
}

// Unlike Leave, this doesn't set hasLeft, so Return can give the seat back. A second loss is
// ignored and doesn't restart the time of absence.
void Room::OnLinkLost(const std::string& player) {
  const auto found = seats_.find(player);
  if (found == seats_.end() || found->second.absentSince) return;
  found->second.absentSince = desertedSince_ = Clock::now();
  TellState(player, found->second);
  Play([&](Rules& rules) { rules.OnInactive(player); });
}

std::optional<net::RoomSnapshot> Room::Return(const std::string& player) {
  const auto found = seats_.find(player);
  if (found == seats_.end() || found->second.hasLeft) return std::nullopt;
  const bool wasAbsent = found->second.absentSince.has_value();
  found->second.absentSince.reset();
  // Taken after the absence is cleared and before anything is sent, so it shows the player as
  // active and lacks nothing that came earlier.
  const net::RoomSnapshot snapshot = Snapshot(player);
  if (!wasAbsent) return snapshot;
  TellState(player, found->second);
  Play([&](Rules& rules) { rules.OnReturned(player); });
  return snapshot;
}

void Room::TellState(const std::string& player, const Seat& seat) {
  net::RoomDataResponsePacket event;
  event.action = net::RoomActions::PlayerStateChanged;
  event.roomId = id_;
  event.playerId = player;
  event.playerStateChanged = InfoOf(seat);
  SendToAll(Action::RoomData, event, player);
}

bool Room::OutlivesServices() const {
  return rules_->OutlivesServices() && (!seats_.empty() || OwesResult() || !Owner().empty());
}

// When there is nothing to keep, the result is ready at once, so callers can wait for it in either
// case.
std::future<void> Room::KeepNow() {
  if (services_.keepNow && OutlivesServices()) return services_.keepNow(*this);
  std::promise<void> nothing;
  nothing.set_value();
  return nothing.get_future();
}

bool Room::IsStanding() {
  if (!awaitedUntil_) return false;
  // Whoever is back, or has lost their seat, needn't be waited for.
  std::erase_if(awaited_, [this](const std::string& player) { return !HasSeat(player) || IsPresent(player); });
  const auto isPlaying = [this](const std::string& player) { return rules_->IsPlaying(player); };
  // Only players of the game hold it up; with nobody but spectators missing, it goes on before the
  // 20 seconds are over.
  if (Clock::now() < *awaitedUntil_ && std::ranges::any_of(awaited_, isPlaying)) return true;
  // Cleared first, so that the steps below happen only once. The rules now hear of those who
  // didn't return, and OnResumed comes after that.
  awaitedUntil_.reset();
  for (const std::string& player : std::exchange(awaited_, {})) {
    Play([&](Rules& rules) { rules.OnInactive(player); });
  }
  Play([](Rules& rules) { rules.OnResumed(); });
  return false;
}

bool Room::Tick() {
  if (IsStanding()) return true;
  // Do is used instead of Play, so that a tick alone doesn't mark the room as changed.
  Do([](Rules& rules) { rules.OnTick(); });
  std::vector<std::string> over;
  for (const auto& [player, seat] : seats_) {
    // The rules' least absence holds even against a shorter playersTtl: with 30 and 5 seconds, the
    // seat stays for 30.
    if (!seat.absentSince || Clock::now() - *seat.absentSince < rules_->LeastAbsence()) continue;
    if (!rules_->HoldsSeat(player) && !IsOwnedBy(player) && IsOver(option_.playersTtl, *seat.absentSince)) {
      // Names are collected first, because Leave erases from the map that this loop walks through.
      over.push_back(player);
    }
  }
  for (const std::string& player : over) {
    // Removing one player may have removed others as well, so this checks that the next player still has a seat.
    if (HasSeat(player)) Leave(player, false, Notice::Others);
  }
  const auto isHeld = [this](const auto& seat) { return rules_->HoldsSeat(seat.first); };
  // This stands before the check for desertion, so these reasons keep a room for as long as they
  // last.
  if (OwesResult() || !rules_->Owner().empty() || std::ranges::any_of(seats_, isHeld)) return true;
  if (IsGivenUp() || (seats_.empty() && rules_->NeedsPlayers())) return false;
  // An empty room without residents and with an emptyRoomTtl of 60 goes 60 seconds after its last
  // seat was freed.
  return !seats_.empty() || HasResidents() || !IsOver(option_.emptyRoomTtl, desertedSince_);
}

bool Room::IsGivenUp() const {
  const auto deserted = DesertedSince();
  return deserted && Clock::now() - *deserted >= longestDesertion;
}

// desertedSince_ moves on with every departure, even while others stay, so it means something only
// when nobody is left; this function hides it until then.
std::optional<Clock::time_point> Room::DesertedSince() const {
  const bool isPlayed = HasResidents() || std::any_of(seats_.begin(), seats_.end(),
                                                      [](const auto& seat) { return !seat.second.absentSince; });
  return isPlayed ? std::nullopt : std::optional(desertedSince_);
}

void Room::SendToAll(Action action, const net::Bytes& payload,
                     const std::function<bool(const std::string& player)>& isMeant, net::SendType sendType) {
  for (const auto& [player, seat] : seats_) {
    if (!seat.absentSince && isMeant(player)) audience_.Send(player, action, payload, sendType);
  }
}

void Room::SendRecords(Action action, const Properties& records,
                       const std::function<net::Bytes(const Properties& records)>& encode) {
  // Most changes look the same in all views, so one message does for everybody.
  std::optional<net::Bytes> common;
  // One entry for each view; an entry without a message means that this view gets the common one.
  std::map<int, std::optional<net::Bytes>> own;
  for (const auto& [player, seat] : seats_) {
    if (seat.absentSince) continue;
    const int view = rules_->ViewOf(player);
    const auto [message, isNew] = own.try_emplace(view);
    if (isNew) {
      if (Properties changed = rules_->ForView(view, records); !changed.empty()) {
        changed.insert(records.begin(), records.end());
        message->second = encode(changed);
      } else if (!common) {
        common = encode(records);
      }
    }
    // The common message exists whenever it is needed, since the first player of such a view has
    // caused it to be written. With views 0, 0 and 1, where only 1 differs, two messages are
    // encoded for three players.
    audience_.Send(player, action, message->second ? *message->second : *common, net::SendType::Reliable);
  }
}

void Room::Play(const std::function<void(Rules&)>& step) {
  // Noted before the step, so that a step which fails halfway still counts as a change.
  NoteChange();
  Do(step);
}

void Room::Do(const std::function<void(Rules&)>& step) {
  // Lives until the step has ended, including the handling of its error.
  const KeptRooms::Work work(services_.kept, id_);
  log::Guard("The rules of " + type_, [&] { step(*rules_); }, log::WriteSeldom);
}

}  // namespace veloria::server
