/*
 * Serves tables at which the games play for themselves: it seats players in rooms and passes their
 * messages on, but knows no rules of a game. A session first logs in, which ties it to a player in
 * `present_`; OnPacket then hands each packet to the method for its act, and Talk takes those that
 * concern the player's own room. Enter and Leave are the two places where seats change, so both
 * also renew the voice rights. Rooms, players and talk belong to the thread of `loop_`, so the
 * public methods reach them through `loop_.Run`.
 */
#include "server/matches/MatchServer.h"

#include <ranges>

#include "base/Folded.h"
#include "base/Random.h"
#include "base/Unicode.h"
#include "server/configuration/Limits.h"

namespace veloria::server {

namespace {

// How many messages of the global chat are kept for those who join it later.
constexpr std::size_t longestTalk = 50;
// How many absent players the server remembers. Those who come back in time keep their name.
constexpr std::size_t mostAway = 10'000;

std::string TextOf(const Json& body, const char* key) { return body.GetChecked(key, ""); }

// Reads a text that is sent to everybody who sees the room or its members; throws Error when it is too long.
std::string ShownText(const Json& body, const char* key, std::size_t longest = limits::card) {
  // A missing text counts as an empty one, which passes.
  std::string text = TextOf(body, key);
  if (Utf16Length(text) > longest) throw Error(std::string(key) + " is too long");
  return text;
}

// Reads a record, which clients may send as JSON or as a text that contains JSON.
Json RecordOf(const Json& body, const char* key) {
  // A missing or null value becomes an empty record, so that two players who both send no
  // conditions still match in Make.
  const Json* value = body.Find(key);
  if (!value || value->IsNull()) return Json::Record();
  // The depth is bounded because the text comes from a client, and deep nesting would cost stack
  // or time.
  Json record = value->IsText() ? Json::Parse(value->As<std::string>(), {.depth = 32}) : *value;
  // Refuses a description of a room or player that isn't a JSON record, since clients couldn't read any list of rooms
  // that contains it.
  if (!record.IsRecord() && !record.IsNull()) throw Error(std::string(key) + " is no record");
  // Measures the record as it will be written, so spaces in the client's own text don't count.
  if (record.Write().size() > limits::card) throw Error(std::string(key) + " is too long");
  return record;
}

// Reads a player's id at the table from the JSON text in which they describe themselves; empty when it has none.
std::string IdIn(const std::string& property) {
  // A description that can't be parsed doesn't keep a player from the table. They only get an
  // empty id, which OpenVoices leaves out.
  try {
    return Json::Parse(property, {.depth = 32}).GetOr("id", std::string());
  } catch (const Error&) {
    return {};
  }
}

Json Notice(const char* act, Json::Record more = {}) {
  more.insert(more.begin(), {"act", act});
  return more;
}

// Builds an answer whose act ends with the request's own ID, by which the client finds the
// question it belongs to: "OnGetAllOnlineUsers_" and the ID "7" give "OnGetAllOnlineUsers_7".
Json Answer(const std::string& prefix, const Json& body, const char* key, Json value) {
  return Json::Record{{"act", prefix + TextOf(body, "ID")}, {key, std::move(value)}};
}

}  // namespace

// Sets up the sessions before the server, which takes a reference to them. Both are made on the
// loop's thread.
MatchServer::MatchServer(const Options& options) : voices_(options.voices), mostTalk_(options.mostTalk) {
  loop_.Run([&] {
    MatchSessionsHandler& handler = *this;
    sessions_ = std::make_unique<MatchSessions>(loop_, options.longestAbsence, handler);
  });
  std::exception_ptr failure;
  loop_.Run([&] {
    try {
      server_ = std::make_unique<net::socketio::Server>(loop_, options.link, *sessions_);
    } catch (...) {
      // Carries the failure out of the loop, to be thrown again in the constructor's own thread.
      // The sessions must go here, on the loop, because the destructor doesn't run for an object
      // whose constructor has thrown.
      failure = std::current_exception();
      sessions_.reset();
    }
  });
  if (failure) std::rethrow_exception(failure);
}

// Takes down the server before the sessions that it refers to, and stops the loop last, since both
// have to end on it.
MatchServer::~MatchServer() {
  loop_.Run([this] {
    server_.reset();
    sessions_.reset();
  });
  loop_.Stop();
}

// Tells whether a room with this id still waits for players and has a free seat. The result is a
// local variable that the loop fills, so this relies on `Run` returning only after the function
// has run.
bool MatchServer::HasPlace(const std::string& id) {
  bool hasPlace = false;
  loop_.Run([&] {
    hasPlace = std::ranges::any_of(rooms_, [&](const auto& room) {
      return room->id == id && room->isOpen && static_cast<int>(room->members.size()) < room->maxPlayer;
    });
  });
  return hasPlace;
}

// Collects the ids of those who sit in running games, that is, in rooms that are closed to
// newcomers. These are the ids from the players' descriptions, not their tokens or names, and can
// be empty for those who gave none.
std::vector<std::string> MatchServer::Seated() {
  std::vector<std::string> seated;
  loop_.Run([&] {
    for (const auto& room : rooms_) {
      for (const Member& member : room->members) {
        if (!room->isOpen) seated.push_back(member.id);
      }
    }
  });
  return seated;
}

// Sends a packet to the method for its act. Login comes first because all else needs a player;
// other packets from a session that hasn't logged in are dropped without an answer.
void MatchServer::OnPacket(MatchSession& session, const Json& body) {
  const auto act = body["act"].As<std::string>();
  if (act == "Login") return Login(session, body["Data"].GetChecked("LoginToken", ""));
  Player* const player = Find(session);
  if (!player) return;
  const Json* const token = body.Find("LoginToken");
  // The session already tells who is speaking, so a packet may omit the token. One that is there
  // must be a text and equal the player's own; even a null fails.
  const bool isTheirs = !token || (token->IsText() && token->As<std::string>() == player->token);
  if (act == "Match.Make") {
    isTheirs ? Make(*player, body) : player->session->Send(Notice("Match.OnMake", {{"Result", "Fail"}}));
  } else if (act == "Match.Create") {
    isTheirs ? Create(*player, body) : player->session->Send(Notice("Match.OnCreate", {{"Result", "Fail"}}));
  } else if (act == "Match.Join") {
    isTheirs ? Join(*player, body) : player->session->Send(Notice("Match.OnJoin", {{"Result", "Fail"}}));
  } else if (act == "GetAllVIPSessions") {
    ListRooms(*player);
  } else if (act == "GetAllOnlineUsers" || act == "GetCustomOnlineUsers") {
    CountPlayers(*player, body);
  } else if (act.starts_with("GlobalChat.") || act.starts_with("PrivateChat.")) {
    if (isTheirs) Chat(*player, act, body);
  } else if (!isTheirs || !Talk(*player, act, body)) {
    // Talk returns false for a packet that it refuses. Only these three acts get an answer then,
    // each in its own form; others are passed over in silence.
    if (act == "GameSession.SendMessage") {
      session.Send(Answer("GameSession.OnSendMessage_", body, "Result", "Fail"));
    } else if (act == "Match.RoomUpdate") {
      session.Send(Answer("Match.OnRoomUpdate_", body, "Result", "Fail"));
    } else if (act == "Match.Cancel") {
      session.Send(Answer("Match.Canceled_", body, "Status", "Fail"));
    }
  }
}

// Called when a player's connection is lost. While their room still waits for players, their seat is free at once; in a
// running game it is kept until they are gone for good.
void MatchServer::OnLinkLost(MatchSession& session) {
  Player* const player = Find(session);
  Room* const room = player ? FindRoom(*player) : nullptr;
  if (!room) return;
  if (room->isOpen) {
    // Leave deletes a room that has become empty, so `room` must not be used after this call. It
    // tells only the others, hence the separate notice to the player, which carries their own
    // token instead of their name.
    Leave(*player);
    return player->session->Send(Notice("OnCancelPlayer", {{"PlayerToken", player->token}}));
  }
  TellAbout(*room, *player, "OnDisconnectPlayer");
}

// Turns a present player into an absent one who can still log in with the same token. If the
// player has meanwhile logged in on another session, Find returns null for this one, and nothing
// happens to them.
void MatchServer::OnGone(MatchSession& session) {
  Player* const player = Find(session);
  if (!player) return;
  Leave(*player);
  present_.erase(&session);
  // From here on the player has no session to send to. That is why Leave has to come first:
  // notices to a room use each member's session without checking it.
  player->session = nullptr;
  player->isChatting = false;
  away_.push_back(player->token);
  // Forgets whoever has been away longest once there are more than `mostAway`. Login takes those
  // who return off this list, so a present player is never deleted here.
  if (away_.size() <= mostAway) return;
  players_.erase(away_.front());
  away_.pop_front();
}

// Ties a session to the player with this token, or to a new player if the token is unknown. The
// reply holds the token to keep for later logins, and the name by which others know the player.
void MatchServer::Login(MatchSession& session, const std::string& token) {
  // A client that has logged in once keeps this login, whatever token it sends later: with new tokens it could get
  // around the limits for a single player.
  if (const Player* const before = Find(session); before && before->token != token) {
    // Calls itself once at most, since the second call passes the very token that the session
    // already has.
    return Login(session, before->token);
  }
  auto found = players_.find(token);
  if (found == players_.end()) {
    // An unknown token is not adopted; the new player gets a random one. The name is a second
    // random id, so that others can address the player without learning the token.
    auto player = std::make_unique<Player>(Player{.token = NewRandomId(), .name = NewRandomId()});
    found = players_.emplace(player->token, std::move(player)).first;
  } else if (!found->second->session) {
    // A known player without a session is on the list of absent ones, and must leave it, or OnGone
    // could later delete them while they play.
    std::erase(away_, token);
  }
  Player& player = *found->second;
  // If a player logs in on a new session, they are taken out of the room in which they were before, since the new
  // session knows nothing of it.
  if (player.session != &session) Leave(player);
  // Removes the entry of the former session, so that what still arrives there no longer acts for
  // this player. For new or returning players the pointer is null, and nothing is removed.
  present_.erase(player.session);
  present_[&session] = &player;
  player.session = &session;
  session.Send(Notice("Loggedin", {{"LoginToken", player.token}, {"AccountId", player.name}}));
}

// Seats a player in the first open room that fits, or in a new one. Only "Normal" rooms count, so
// nobody lands by chance in a room that somebody made with Create.
void MatchServer::Make(Player& player, const Json& body) {
  // Read before Leave, so that a description that is too long throws while the player still has
  // their old seat.
  Member member = Introduce(player, body);
  Leave(player);
  const Json conditions = RecordOf(body, "RoomConditions");
  const auto matchName = TextOf(body, "MatchName");
  const int maxPlayer = body["MaxPlayer"].As<int>();
  // The search has to follow Leave, which may remove a room from `rooms_` and so make the iterator
  // invalid.
  const auto fitting = std::ranges::find_if(rooms_, [&](const auto& room) {
    return room->isOpen && room->status == "Normal" && room->matchName == matchName && room->maxPlayer == maxPlayer &&
           room->conditions == conditions && static_cast<int>(room->members.size()) < maxPlayer;
  });
  Enter(std::move(member), fitting != rooms_.end() ? **fitting : AddRoom(body, "Normal"), "Match.OnMake");
}

// Opens a room of the status "VIP", the one kind that ListRooms shows, and which others enter by
// its id through Join.
void MatchServer::Create(Player& player, const Json& body) {
  Member member = Introduce(player, body);
  Leave(player);
  Enter(std::move(member), AddRoom(body, "VIP"), "Match.OnCreate");
}

// Seats a player in the room they have chosen. All checks and reading come before Leave, so
// whoever is refused keeps the seat they had.
void MatchServer::Join(Player& player, const Json& body) {
  const auto fail = [&](const char* why) { player.session->Send(Notice("Match.OnJoin", {{"Result", why}})); };
  const auto id = TextOf(body, "SessionId");
  const auto found = std::ranges::find_if(rooms_, [&](const auto& room) { return room->id == id; });
  if (found == rooms_.end() || FindRoom(player) == found->get()) return fail("Fail");
  Room& room = **found;
  const Json conditions = RecordOf(body, "RoomConditions");
  // A room or player that names no version counts as version 0, so two without one fit together.
  const bool isSameVersion = conditions.GetOr("AppVersion", 0.0) == room.conditions.GetOr("AppVersion", 0.0);
  if (!room.isOpen || static_cast<int>(room.members.size()) >= room.maxPlayer || !isSameVersion) return fail("Fail");
  const bool isRight = Folded(TextOf(body, "Password")) == Folded(room.password);
  // Whoever has been in the room before needs no password. Because `||` stops there, their tries
  // aren't counted either; for others CountAttempt decides, from the player's token and whether
  // the password was right.
  const bool isAdmitted = room.password.empty() ? isRight
                                                : room.known.contains(player.token) ||
                                                      room.wrongPasswords.CountAttempt(player.token, isRight);
  if (!isAdmitted) return fail("WrongPassword");
  Member member = Introduce(player, body);
  // This can delete the player's former room, but not `room`, since the check above has ruled out
  // that they are the same. The reference stays valid because `rooms_` holds pointers to the
  // rooms.
  Leave(player);
  Enter(std::move(member), room, "Match.OnJoin");
}

MatchServer::Member MatchServer::Introduce(Player& player, const Json& body) {
  const std::string property = ShownText(body, "Property");
  return {&player, property, IdIn(property)};
}

// Adds a member and sends them the whole state of the room, then announces them to the others.
// Callers must have called Leave before, so that nobody sits in two rooms.
void MatchServer::Enter(Member newcomer, Room& room, const char* reply) {
  Player& player = *newcomer.player;
  room.members.push_back(std::move(newcomer));
  room.known.insert(player.token);
  OpenVoices(room);
  Json members = Json::List();
  for (const Member& member : room.members) members.Add(Describe(member, player));
  Json data = Json::List();
  for (const auto& [key, value] : room.data) data.Add(Json::Record{{"Key", key}, {"Value", value}});
  player.session->Send(Notice(reply, {{"Result", "Success"},
                                      {"SessionId", room.id},
                                      {"MatchName", room.matchName},
                                      {"Status", room.status},
                                      {"Session", std::move(members)},
                                      {"RoomData", std::move(data)},
                                      {"RoomConditions", room.conditions}}));
  // The newcomer was added last, so `back()` is their entry. It is described anew for each
  // receiver, who gets the name and not the token.
  for (const Member& other : room.members) {
    if (other.player != &player) {
      other.player->session->Send(
          Notice("OnPlayerEnter", {{"PlayerData", Describe(room.members.back(), *other.player)}}));
    }
  }
}

// Takes a player out of their room, if they have one. The voice rights are renewed after the
// removal, so that they no longer include the player. An empty room is deleted, which makes
// pointers and references to it invalid for the caller.
void MatchServer::Leave(Player& player) {
  Room* const room = FindRoom(player);
  if (!room) return;
  std::erase_if(room->members, [&](const Member& member) { return member.player == &player; });
  OpenVoices(*room);
  TellOthers(*room, player, Notice(room->isOpen ? "OnCancelPlayer" : "OnLeftPlayer", {{"PlayerToken", player.name}}));
  if (room->members.empty()) std::erase_if(rooms_, [&](const auto& entry) { return entry.get() == room; });
}

// Sends a player the list of rooms. It tells whether a room has a password, but not the password itself. The earliest
// room comes first, so that players who have created rooms at the same moment all go over to the first one. If there
// are too many rooms, only the newest are listed: otherwise a few people with long texts could hide all rooms that
// others create after them.
void MatchServer::ListRooms(Player& player) {
  Json::List sessions;
  std::size_t size = 0;
  // Goes from the newest room to the oldest and stops at the first that exceeds the limit. With
  // rooms A, B and C, created in this order, where A no longer fits, it collects C and B, and the
  // reversal below sends B, C.
  for (const auto& room : rooms_ | std::views::reverse) {
    if (room->status != "VIP") continue;
    Json members = Json::List();
    for (const Member& member : room->members) members.Add(Describe(member, player));
    const bool isLocked = !room->password.empty() && !room->known.contains(player.token);
    Json session = Json::Record{{"SessionId", room->id},        {"MatchName", room->matchName},
                                {"Status", room->status},       {"Condition", room->isOpen ? "Open" : "Close"},
                                {"Username", room->name},       {"Password", isLocked ? "*" : ""},
                                {"RoomPreview", room->preview}, {"RoomConditions", room->conditions},
                                {"Players", std::move(members)}};
    if ((size += session.Write().size()) > limits::listedRooms) break;
    sessions.push_back(std::move(session));
  }
  std::ranges::reverse(sessions);
  player.session->Send(Notice("OnGetAllVIPSessions", {{"Result", "Success"}, {"Sessions", std::move(sessions)}}));
}

// Answers two questions: how many sessions are online at all, or how many players sit in rooms of
// a given name and status, running games included.
void MatchServer::CountPlayers(Player& player, const Json& body) {
  if (TextOf(body, "act") == "GetAllOnlineUsers") {
    // `present_` keeps sessions until OnGone, even while their connection is lost, so each is
    // asked whether it is online.
    const auto count = std::ranges::count_if(present_, [](const auto& entry) { return entry.first->IsOnline(); });
    return player.session->Send(Answer("OnGetAllOnlineUsers_", body, "CountPlayerOnline", count));
  }
  std::size_t count = 0;
  for (const auto& room : rooms_) {
    if (room->matchName == TextOf(body, "MatchName") && room->status == TextOf(body, "Status")) {
      count += room->members.size();
    }
  }
  player.session->Send(Answer("OnGetCustomOnlineUsers_", body, "CountPlayerCustomOnline", count));
}

// Handles what a player does in their own room. Returns false if the packet is refused: for lack
// of a room, for naming another one, for too much talk, or because the act isn't possible now.
bool MatchServer::Talk(Player& player, const std::string& act, const Json& body) {
  Room* const room = FindRoom(player);
  if (!room || TextOf(body, "SessionId") != room->id) return false;
  const auto now = std::chrono::duration_cast<std::chrono::seconds>(Clock::now().time_since_epoch());
  // Larger packets use up more of the allowance: one of 300 bytes costs 1, one of 2,500 bytes
  // costs 1 + 2 = 3.
  const int kilobytes = 1 + static_cast<int>(body.Write().size() / 1024);
  if (!allowances_.CountAction(mostTalk_, player.token, now.count(), kilobytes)) return false;
  if (act == "GameSession.SendMessage") {
    const Json message = Json::Record{{"Sender", player.name}, {"Message", TextOf(body, "Message")}};
    TellOthers(*room, player, Notice("GameSession.OnReceivedMessage", {{"Message", message}}));
    player.session->Send(Answer("GameSession.OnSendMessage_", body, "Result", "Success"));
  } else if (act == "Match.RoomUpdate") {
    const auto key = TextOf(body, "Key"), value = TextOf(body, "Value");
    const auto entry = std::ranges::find(room->data, key, &std::pair<std::string, std::string>::first);
    std::size_t size = key.size() + value.size();
    // Adds up what the room would hold after the change. The old value under the same key is left
    // out because it is replaced: a key of 5 bytes whose value shrinks from 100 to 40 counts as
    // 45.
    for (const auto& [other, kept] : room->data) size += other == key ? 0 : other.size() + kept.size();
    if (size > limits::roomData) return false;
    entry == room->data.end() ? void(room->data.emplace_back(key, value)) : void(entry->second = value);
    const Json change = Json::Record{{"Key", key}, {"Value", value}};
    TellOthers(*room, player, Notice("OnRoomUpdate", {{"RoomData", Json::List{change}}}));
    player.session->Send(Answer("Match.OnRoomUpdate_", body, "Result", "Success"));
  } else if (act == "Match.CloseSession") {
    // Only the first call closes the room and tells the members. A repeated one succeeds without a
    // second notice.
    if (!std::exchange(room->isOpen, false)) return true;
    for (const Member& member : room->members) member.player->session->Send(Notice("Match.OnCloseSession"));
  } else if (act == "Match.Cancel") {
    if (!room->isOpen) return false;
    // May delete the room, so the answer uses only the player.
    Leave(player);
    player.session->Send(Answer("Match.Canceled_", body, "Status", "Success"));
  } else if (act == "GameSession.Leave") {
    if (!room->isOpen) Leave(player);
  } else if (act == "GameSession.OnReJoin") {
    TellAbout(*room, player, "OnReJoinPlayer");
  } else if (act == "Match.GodRun") {
    // Widened to 64 bits before adding 1, so that the largest id, 2147483647, becomes 2147483648
    // instead of overflowing.
    const Json step = Notice("OnMatch.GodRun", {{"GodId", std::int64_t{body["GodId"].As<std::int32_t>()} + 1},
                                                {"GodData", TextOf(body, "GodData")}});
    // Goes to the sender too, unlike the messages above, so that all members get the same step.
    for (const Member& member : room->members) member.player->session->Send(step);
  }
  return true;
}

void MatchServer::Chat(Player& player, const std::string& act, const Json& body) {
  if (act == "GlobalChat.Join") {
    player.isChatting = true;
    Json answer = Answer("OnGlobalChat.Join_", body, "Result", "Success");
    answer.Set("GlobalChat", Json::List(talk_.begin(), talk_.end()));
    return player.session->Send(std::move(answer));
  }
  if (act == "GlobalChat.Left") {
    player.isChatting = false;
    return player.session->Send(Answer("GlobalChat.OnLeft_", body, "Result", "Success"));
  }
  // Built before anything is stored or sent, so a message that is too long throws without leaving
  // a trace in the talk.
  const Json::Record words{{"Result", "Success"},
                           {"SenderToken", player.name},
                           {"Message", ShownText(body, "Message", limits::text)},
                           {"SenderProperty", RecordOf(body, "Property")}};
  const bool isGlobal = act == "GlobalChat.SendMessage";
  if (isGlobal) {
    talk_.push_back(words);
    if (talk_.size() > longestTalk) talk_.pop_front();
  }
  for (const auto& [_, other] : present_) {
    // Passes over receivers who already have too much waiting, so that chat doesn't pile up for a
    // slow or lost connection. They miss this message.
    if (other == &player || other->session->Waiting() > limits::unconfirmedWithChat) continue;
    if (isGlobal ? other->isChatting : other->name == TextOf(body, "Receiver")) {
      other->session->Send(Notice(isGlobal ? "OnGlobalChat.SendMessage" : "OnPrivateChat.SendMessage", words));
    }
  }
}

MatchServer::Player* MatchServer::Find(const MatchSession& session) const {
  const auto found = present_.find(&session);
  return found == present_.end() ? nullptr : found->second;
}

// Searches all rooms for the player's seat. The pointer holds only until the next Leave, which may
// delete the room.
MatchServer::Room* MatchServer::FindRoom(const Player& player) {
  const auto found = std::ranges::find_if(rooms_, [&](const auto& room) {
    return std::ranges::find(room->members, &player, &Member::player) != room->members.end();
  });
  return found == rooms_.end() ? nullptr : found->get();
}

// Creates a room without members. It joins `rooms_` only when all texts have been read, so a bad
// one leaves no half-made room. The caller must seat somebody at once, because rooms are removed
// only when a member leaves.
MatchServer::Room& MatchServer::AddRoom(const Json& body, const char* status) {
  constexpr int mostSeats = 8;
  auto room = std::make_unique<Room>();
  room->id = NewRandomId();
  room->matchName = ShownText(body, "MatchName");
  room->status = status;
  room->name = ShownText(body, "Username");
  room->password = ShownText(body, "Password");
  // Keeps the number of seats from 1 to 8: a request for 20 gives 8, one for 0 gives 1.
  room->maxPlayer = std::clamp(body["MaxPlayer"].As<int>(), 1, mostSeats);
  room->conditions = RecordOf(body, "RoomConditions");
  room->preview = RecordOf(body, "RoomPreview");
  // Added at the end, so `rooms_` stays in order of creation, on which ListRooms relies.
  return *rooms_.emplace_back(std::move(room));
}

// Describes a member of a room as `viewer` may see them: players get their own login token, but only the names of the
// others.
Json MatchServer::Describe(const Member& member, const Player& viewer) {
  const Player& player = *member.player;
  return Json::Record{{"LoginToken", &player == &viewer ? player.token : player.name}, {"Property", member.property}};
}

void MatchServer::TellOthers(const Room& room, const Player& player, const Json& notice) {
  for (const Member& member : room.members) {
    if (member.player != &player) member.player->session->Send(notice);
  }
}

// Hands over the full list of those who may speak in this room, not just a change. After the last
// member has left the list is empty.
void MatchServer::OpenVoices(const Room& room) const {
  VoiceRights rights;
  for (const Member& member : room.members) {
    if (!member.id.empty()) rights.members.insert(member.id);
  }
  voices_(room.id, rights);
}

// Tells all members, the player included, what has happened to the player. As in Describe, the
// token goes only to its owner, and the others get the name.
void MatchServer::TellAbout(const Room& room, const Player& player, const char* act) {
  for (const Member& member : room.members) {
    const std::string& token = member.player == &player ? player.token : player.name;
    member.player->session->Send(Notice(act, {{"PlayerToken", token}}));
  }
}

}  // namespace veloria::server
