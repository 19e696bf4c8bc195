/*
 * Speaks the match server's JSON protocol and keeps a local copy of the player's room in room_.
 * Requests leave as packets with an "act"; OnPacket takes what comes back, hands it to the waiting
 * callback or updates room_, and raises events. Requests made with Ask carry a random id, so
 * several can be pending, while making, creating, joining and listing rooms have one callback slot
 * each. After Connect, Update must run regularly, since it drives the connection, destroys closed
 * ones and sends the delayed rejoin notice. The room survives a lost connection until it is
 * cancelled, left or replaced.
 */
#include "games/match/VelorServer.h"

#include "base/Encoding.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/platform/Preferences.h"

namespace veloria::matches {
namespace {

constexpr const char* tokenKey = "LoginToken";
// The pause before the player joins their room again after a lost connection, in seconds.
constexpr float rejoinDelay = 0.1f;

// Calls a copy of the handler, so that a handler may replace or clear its own event while it runs.
// An event without a handler is skipped.
void Raise(const auto& event, const auto&... what) {
  if (const auto handler = event) handler(what...);
}

// Any text other than the two known ones counts as a failure. Cancel passes another key, because
// its answer has the result under "Status".
MatchResult ResultOf(const Json& answer, const char* key = "Result") {
  const auto result = answer.GetChecked(key, "");
  return result == "Success"         ? MatchResult::Succeed
         : result == "WrongPassword" ? MatchResult::WrongPassword
                                     : MatchResult::Fail;
}

// The text of a chat message travels in Base64, just as GlobalChatMessage and PrivateChatMessage
// encode it.
ChatMessage ReadChat(const Json& data) {
  return {data["SenderToken"].As<std::string>(), DecodeBase64(data["Message"].As<std::string>()),
          Unpacked(data["SenderProperty"])};
}

}  // namespace

VelorServer::VelorServer(MainThreadQueue& queue, VelorNetConfig config) : queue_(queue), config_(std::move(config)) {
  loginToken_ = Credentials::Get(tokenKey);
  // Without a stored token the login sends this word. The token in the "Loggedin" answer then
  // replaces it and is stored for the next start.
  if (loginToken_.empty()) loginToken_ = "NONE";
  MakeConnection();
}

// Creates a fresh connection with all handlers attached. Close calls this too, so sticky_ is never
// null between calls and Connect can follow at once.
void VelorServer::MakeConnection() {
  sticky_ = std::make_unique<net::StickyConnection>(queue_, config_.hostAddress, config_.port);
  sticky_->OnReceivedPacket = [this](const Json& body, const std::string& act) { OnPacket(body, act); };
  sticky_->OnConnectedToServer = [this] {
    sticky_->SendPacket(Json::Record{{"act", "Login"}, {"Data", Json::Record{{"LoginToken", LoginToken()}}}});
  };
  // Brings the player back into their room after a lost connection, however short the interruption was, because the
  // others have seen them leave.
  sticky_->OnResumed = [this] { rejoinIn_ = rejoinDelay; };
  sticky_->OnDisconnected = [this](net::StickyConnection::DisconnectMode) {
    // Closing comes first, so that the handler of OnDisconnect finds a new connection in sticky_
    // and can call Connect on it.
    Close();
    Raise(OnDisconnect);
  };
}

void VelorServer::Connect() {
  isLogin_ = false;
  login_.emplace();
  log::Info("Connecting to server");
  sticky_->Connect();
}

// Drops the connection but keeps room_, which Cancel and Leave can still clear while offline.
// Callbacks that wait in replies_ are forgotten without being called.
void VelorServer::Close() {
  isLogin_ = false;
  login_.reset();
  isLowConnection_ = false;
  rejoinIn_ = 0;
  replies_.clear();
  sticky_->Close();
  // Close can run inside a callback of this very connection, so the object must outlive the call.
  // It is destroyed at the start of the next Update.
  closed_.push_back(std::move(sticky_));
  MakeConnection();
}

void VelorServer::Update(float delta, float realDelta, bool isReachable) {
  closed_.clear();
  sticky_->Update(delta, realDelta);
  // The update above may have closed the connection, which also resets isLogin_, so this check has
  // to come after it.
  if (!isLogin_) return;
  const bool isLow = sticky_->IsLowConnection() || !isReachable;
  if (std::exchange(isLowConnection_, isLow) != isLow) {
    // A connection that turns bad cancels a planned rejoin, and one that recovers plans it. The
    // countdown starts in the next Update: with frames of 0.04 seconds, 0.1 falls to 0.06, 0.02
    // and -0.02, so the notice leaves in the third. OnResumed sets the same timer, so if both
    // happen within the delay, one notice is sent.
    rejoinIn_ = isLow ? 0 : rejoinDelay;
    Raise(OnLowConnection, isLow);
  } else if (rejoinIn_ > 0 && (rejoinIn_ -= delta) <= 0) {
    rejoinIn_ = 0;
    if (!room_) return;
    Json notice = InRoom("GameSession.OnReJoin");
    const RoomMember* const me = room_->Find(LoginToken());
    notice.Set("Property", me ? me->property : "");
    sticky_->SendPacket(notice);
  }
}

// Without a login the ping is infinite, so it exceeds every limit it is compared with.
float VelorServer::Ping() const { return isLogin_ ? sticky_->Ping() : std::numeric_limits<float>::infinity(); }

void VelorServer::OnPacket(const Json& body, const std::string& act) {
  // The reply is taken out of the map before it is called. It therefore runs once, and may itself
  // call Ask or Close, which change the map.
  if (const auto reply = replies_.extract(act)) reply.mapped()(body);
  if (act == "Loggedin") {
    loginToken_ = body["LoginToken"].As<std::string>();
    Credentials::Set(tokenKey, loginToken_);
    accountId_ = body["AccountId"].As<std::string>();
    sticky_->StartKeepAlive();
    isLogin_ = true;
    login_.reset();
    // Raised last, because handlers rely on the values set above: Matches, for example, saves
    // AccountId() at this point.
    Raise(OnLogin);
  } else if (act == "Match.OnMake") {
    OnRoomResult(body, matchResult_);
  } else if (act == "Match.OnCreate") {
    OnRoomResult(body, createResult_);
  } else if (act == "Match.OnJoin") {
    OnRoomResult(body, joinResult_);
  } else if (act == "OnGetAllVIPSessions") {
    if (ResultOf(body) != MatchResult::Succeed) return;
    std::vector<VIPRoom> rooms;
    for (const Json& entry : Unpacked(body["Sessions"]).Entries()) rooms.emplace_back(entry);
    Raise(vipRooms_, rooms);
  } else if (act == "OnGlobalChat.SendMessage" || act == "OnPrivateChat.SendMessage") {
    if (ResultOf(body) == MatchResult::Succeed) {
      Raise(act == "OnGlobalChat.SendMessage" ? OnGlobalMessage : OnPrivateMessage, ReadChat(body));
    }
  } else if (room_) {
    OnRoomNotice(body, act);
  }
}

// Handles the answers to making, creating and joining a room alike. The new room is in place
// before the callback runs, so the callback can use it; after a failure, room_ stays as it was.
void VelorServer::OnRoomResult(const Json& body, const Done& result) {
  const MatchResult outcome = ResultOf(body);
  if (outcome == MatchResult::Succeed) {
    room_.emplace(body);
    // The player is in a new room, so the function that waited for the closing of their old room is forgotten.
    closedRoom_ = {};
  }
  Raise(result, outcome);
}

// Needs room_ on entry, which OnPacket checks. A handler raised from here may leave the room, so
// room_ must be checked again before it is used after a Raise.
void VelorServer::OnRoomNotice(const Json& body, const std::string& act) {
  const auto member = [&] { return room_->Find(body["PlayerToken"].As<std::string>()); };
  if (act == "OnPlayerEnter") {
    const RoomMember newcomer = ReadMember(body["PlayerData"]);
    // After an interruption of the connection, the server may report twice that the same player has joined. The second
    // report is ignored.
    if (room_->Find(newcomer.loginToken)) return;
    room_->members.push_back(newcomer);
    Raise(OnPlayerEnter, newcomer);
  } else if (act == "OnCancelPlayer") {
    // A player who cancels is erased from the members, whereas "OnLeftPlayer" below leaves the
    // entry in the list.
    const auto token = body["PlayerToken"].As<std::string>();
    std::erase_if(room_->members, [&](const RoomMember& other) { return other.loginToken == token; });
    Raise(OnPlayerCanceled, token);
  } else if (act == "OnLeftPlayer") {
    const RoomMember* const left = member();
    if (!left) return;
    // Without a handler the event is kept until ClearBuffers replays it. The handler gets a copy
    // of the member, because it may change or drop the room that the pointer leads into.
    OnPlayerLeft ? Raise(OnPlayerLeft, RoomMember(*left)) : room_->bufferLeftPlayers.push_back(*left);
  } else if (act == "OnDisconnectPlayer" || act == "OnReJoinPlayer") {
    RoomMember* const found = member();
    if (!found) return;
    found->isLowConnection = act == "OnDisconnectPlayer";
    Raise(found->isLowConnection ? OnUserLowConnection : OnReJoin, RoomMember(*found));
  } else if (act == "GameSession.OnReceivedMessage") {
    const Json data = Unpacked(body["Message"]);
    const RoomMember* const sender = room_->Find(data["Sender"].As<std::string>());
    // A message whose sender isn't among the members is still delivered, with an empty sender.
    RoomMessage message{sender ? std::optional(*sender) : std::nullopt,
                        Json::Parse(DecodeBase64(data["Message"].As<std::string>()))};
    OnReceivedMessage ? Raise(OnReceivedMessage, message) : room_->bufferMessages.push_back(std::move(message));
  } else if (act == "OnRoomUpdate") {
    for (const Json& entry : Unpacked(body["RoomData"]).Entries()) {
      const auto key = entry["Key"].As<std::string>();
      // The handler for an earlier entry may have left the room, so room_ is checked for each
      // entry.
      if (room_ && room_->Store(key, entry["Value"].As<std::string>())) Raise(OnRoomDataUpdated, key);
    }
  } else if (act == "Match.OnCloseSession") {
    // A repeated notice of the closing is ignored. The callback of CloseRoom is taken out of its
    // slot, so it runs once and before the general event; for players who didn't ask for the
    // closing the slot is empty.
    if (std::exchange(room_->isClosed, true)) return;
    Raise(std::exchange(closedRoom_, {}), CloseRoomResult::Succeed);
    Raise(OnClosedRoom);
  } else if (act == "OnMatch.GodRun") {
    OnGodRun(body);
  }
}

// Accepts steps strictly in order: if godIdGet is 4, step 5 is raised and makes it 5, while a
// repeated 4 or an early 6 isn't raised. A step in the mode "Exception" also moves godIdSend up by
// one if it is behind. Both counters change before the event, so that its handler can already call
// GodRun.
void VelorServer::OnGodRun(const Json& body) {
  const Json step = Unpacked(body["GodData"]);
  const bool isNext = body["GodId"].As<std::int32_t>() == room_->godIdGet + 1;
  if (isNext) ++room_->godIdGet;
  if (step.GetChecked("Mode", "") == "Exception" && room_->godIdSend < room_->godIdGet) ++room_->godIdSend;
  if (isNext) Raise(OnGodData, step["Data"]);
}

// Registers the reply under the answer's name plus a random id, such as "Match.Canceled_" followed
// by the id, and the server's answer must have exactly that act. The reply is stored before the
// request is sent. There is no time limit: an unanswered reply waits until Close.
void VelorServer::Ask(Json request, const std::string& answer, Reply reply) {
  const std::string id = NewRandomId();
  request.Set("ID", id);
  replies_[answer + id] = std::move(reply);
  sticky_->SendPacket(request);
}

// Builds the fields that all requests about the present room share. It reads room_ without a
// check, so callers must make sure that there is a room.
Json VelorServer::InRoom(const char* act) const {
  return Json::Record{
      {"act", act}, {"SessionId", room_->roomId}, {"LoginToken", LoginToken()}, {"Status", NameOf(room_->roomStatus)}};
}

// Adds the app's id and version to the conditions and returns them as text, because they are sent
// as a string inside the packet. The parameter is a copy, so the caller's object stays unchanged.
std::string VelorServer::Packed(Json conditions) const {
  conditions.Set("BundleId", config_.bundleId);
  conditions.Set("AppVersion", config_.appVersion);
  return conditions.Write();
}

void VelorServer::AllOnlineUsers(std::function<void(int)> result) {
  Ask(Json::Record{{"act", "GetAllOnlineUsers"}}, "OnGetAllOnlineUsers_",
      [result = std::move(result)](const Json& answer) { result(answer["CountPlayerOnline"].As<int>()); });
}

void VelorServer::CustomOnlineUsers(const std::string& matchName, MatchStatus status, std::function<void(int)> result) {
  Ask(Json::Record{{"act", "GetCustomOnlineUsers"}, {"MatchName", matchName}, {"Status", NameOf(status)}},
      "OnGetCustomOnlineUsers_",
      [result = std::move(result)](const Json& answer) { result(answer["CountPlayerCustomOnline"].As<int>()); });
}

// The answer "Match.OnMake" carries no id, so a second call before it arrives replaces the first
// callback.
void VelorServer::CreateAndJoin(const std::string& matchName, int maxPlayer, Json conditions, const Json& property,
                                Done result) {
  matchResult_ = std::move(result);
  sticky_->SendPacket(Json::Record{{"act", "Match.Make"},
                                   {"MatchName", matchName},
                                   {"Status", "Normal"},
                                   {"LoginToken", LoginToken()},
                                   {"Property", property.Write()},
                                   {"MaxPlayer", maxPlayer},
                                   {"RoomConditions", Packed(std::move(conditions))}});
}

void VelorServer::Create(const std::string& matchName, int maxPlayer, const std::string& roomName,
                         const std::string& password, Json conditions, const Json& preview, const Json& property,
                         Done result) {
  createResult_ = std::move(result);
  sticky_->SendPacket(Json::Record{{"act", "Match.Create"},
                                   {"MatchName", matchName},
                                   {"Status", "VIP"},
                                   {"LoginToken", LoginToken()},
                                   {"Property", property.Write()},
                                   {"MaxPlayer", maxPlayer},
                                   {"Username", roomName},
                                   {"Password", password},
                                   {"RoomConditions", Packed(std::move(conditions))},
                                   {"RoomPreview", preview.Write()}});
}

// On success the answer replaces room_, even if the player still had another room.
void VelorServer::Join(const std::string& roomId, int maxPlayer, const std::string& roomName,
                       const std::string& password, Json conditions, const Json& property, Done result) {
  joinResult_ = std::move(result);
  sticky_->SendPacket(Json::Record{{"act", "Match.Join"},
                                   {"SessionId", roomId},
                                   {"LoginToken", LoginToken()},
                                   {"Property", property.Write()},
                                   {"MaxPlayer", maxPlayer},
                                   {"Username", roomName},
                                   {"Password", password},
                                   {"RoomConditions", Packed(std::move(conditions))}});
}

// The callback is called only for a successful answer, and stays in its slot for later lists.
void VelorServer::GetVIPRooms(std::function<void(const std::vector<VIPRoom>&)> result) {
  vipRooms_ = std::move(result);
  sticky_->SendPacket(Json::Record{{"act", "GetAllVIPSessions"}});
}

void VelorServer::Cancel(Done result) {
  // A closed room can't be cancelled; Leave is the way out of it.
  if (!room_ || room_->roomStatus == MatchStatus::None || room_->isClosed) return result(MatchResult::Fail);
  if (!isLogin_) {
    room_.reset();  // the player isn't logged in any more, so the server has already removed them from the room
    return result(MatchResult::Succeed);
  }
  Ask(InRoom("Match.Cancel"), "Match.Canceled_",
      [this, id = room_->roomId, result = std::move(result)](const Json& answer) {
        const MatchResult outcome = ResultOf(answer, "Status");
        // The player may have entered another room before the answer came. Comparing the ids keeps
        // that new room from being dropped.
        if (outcome == MatchResult::Succeed && room_ && room_->roomId == id) room_.reset();
        result(outcome);
      });
}

// Works only once the room is closed. The local room is dropped even without a login; then just
// the notice to the server is omitted.
void VelorServer::Leave() {
  if (!room_) return;
  if (!room_->isClosed) return log::Info("Session still is open.Use Cancel instead Leave");
  if (isLogin_) sticky_->SendPacket(InRoom("GameSession.Leave"));
  room_.reset();
}

void VelorServer::CloseRoom(std::function<void(CloseRoomResult)> result) {
  if (!room_) return result(CloseRoomResult::Fail);
  if (room_->isClosed) return result(CloseRoomResult::IsClosed);
  // The request has no answer of its own. The callback waits for the notice
  // "Match.OnCloseSession", which sets isClosed; the room itself remains until Leave.
  closedRoom_ = std::move(result);
  sticky_->SendPacket(InRoom("Match.CloseSession"));
}

void VelorServer::SendMessage(const Json& message, Done result) {
  if (!room_) return result(MatchResult::Fail);
  Json request = InRoom("GameSession.SendMessage");
  request.Set("Message", EncodeBase64(message.Write()));
  Ask(std::move(request), "GameSession.OnSendMessage_",
      [result = std::move(result)](const Json& answer) { result(ResultOf(answer)); });
}

// The local copy changes only after the server has agreed, and only if the player is still in the
// same room. This path doesn't raise OnRoomDataUpdated.
void VelorServer::SetRoomData(const std::string& key, const std::string& value, Done result) {
  if (!room_) return result(MatchResult::Fail);
  Json request = InRoom("Match.RoomUpdate");
  request.Set("Key", key);
  request.Set("Value", value);
  Ask(std::move(request), "Match.OnRoomUpdate_",
      [this, id = room_->roomId, key, value, result = std::move(result)](const Json& answer) {
        const MatchResult outcome = ResultOf(answer);
        if (outcome == MatchResult::Succeed && room_ && room_->roomId == id) room_->Store(key, value);
        result(outcome);
      });
}

// Sends a step only if both counters are equal. With both at 4, step 4 is sent and godIdSend
// becomes 5, so further calls fail until godIdGet has reached 5. If godIdSend is behind, say 2
// against 4, the call fails but moves it to 3, so the third call is the first to send.
void VelorServer::GodRun(const Json& data, GoRunMode mode, Done result) {
  if (!room_ || room_->godIdSend > room_->godIdGet) return result(MatchResult::Fail);
  const int step = room_->godIdSend++;
  if (step < room_->godIdGet) return result(MatchResult::Fail);
  Json request = InRoom("Match.GodRun");
  request.Set("GodId", step);
  request.Set("GodData",
              Json(Json::Record{{"Mode", mode == GoRunMode::Normal ? "Normal" : "Exception"}, {"Data", data}}).Write());
  sticky_->SendPacket(request);
  // Reports that the step was sent; it doesn't wait for the server.
  result(MatchResult::Succeed);
}

// Replays what arrived before the handlers were set, so they must be set by now, or the events are
// lost. The buffers are moved out first, because a handler may drop the room. Messages come before
// departures, whatever order they arrived in.
void VelorServer::ClearBuffers() {
  if (!room_) return;
  const auto messages = std::exchange(room_->bufferMessages, {});
  const auto left = std::exchange(room_->bufferLeftPlayers, {});
  for (const RoomMessage& message : messages) Raise(OnReceivedMessage, message);
  for (const RoomMember& member : left) Raise(OnPlayerLeft, member);
}

// A failure gives an empty list, which the caller can't tell from a chat without messages.
void VelorServer::JoinToGlobalChat(std::function<void(const std::vector<ChatMessage>&)> result) {
  Ask(Json::Record{{"act", "GlobalChat.Join"}}, "OnGlobalChat.Join_", [result = std::move(result)](const Json& answer) {
    std::vector<ChatMessage> messages;
    if (ResultOf(answer) == MatchResult::Succeed) {
      for (const Json& entry : answer["GlobalChat"].Entries()) messages.push_back(ReadChat(entry));
    }
    result(messages);
  });
}

void VelorServer::GlobalChatMessage(const std::string& message, const Json& property) {
  sticky_->SendPacket(Json::Record{{"act", "GlobalChat.SendMessage"},
                                   {"Message", EncodeBase64(message)},
                                   {"LoginToken", LoginToken()},
                                   {"Property", property.Write()}});
}

void VelorServer::PrivateChatMessage(const std::string& message, const std::string& receiver, const Json& property) {
  sticky_->SendPacket(Json::Record{{"act", "PrivateChat.SendMessage"},
                                   {"Message", EncodeBase64(message)},
                                   {"LoginToken", LoginToken()},
                                   {"Receiver", receiver},
                                   {"Property", property.Write()}});
}

// Leaves the global chat; private messages aren't mentioned in the request.
void VelorServer::LeaveChat(Done result) {
  Ask(Json::Record{{"act", "GlobalChat.Left"}}, "GlobalChat.OnLeft_",
      [result = std::move(result)](const Json& answer) { result(ResultOf(answer)); });
}

}  // namespace veloria::matches
