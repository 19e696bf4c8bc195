#include "server/realtime/RealTime.h"

#include <sys/resource.h>

#include <future>

#include "base/LastingFault.h"
#include "server/chat/Chat.h"
#include "server/core/Refusal.h"
#include "server/players/Players.h"
#include "server/realtime/MakeRoomServices.h"
#include "server/rooms/Rooms.h"
#include "server/voice/VoiceKeys.h"
#include "server/voice/Voices.h"

namespace veloria::server {

namespace {

// The standard ports of the servers for rooms, chat and voice, by which the game's start-up settings name them.
constexpr int standardRoomsPort = 8641;
constexpr int standardChatPort = 8642;
constexpr int standardVoicePort = 8643;
constexpr auto voiceProtocol = net::ConnectionProtocol::Enet;

// One real-time server, for rooms, chat or voices: the object that handles its messages, with its thread and its port.
template <typename Handler>
struct Station {
  template <typename... Arguments>
  explicit Station(const net::ServerOptions& options, Arguments&&... arguments)
      : handler(loop, std::forward<Arguments>(arguments)...), server(loop, options, handler) {}
  // Ends the server's thread first, so that nothing uses the members any more when they are destroyed.
  ~Station() { loop.Stop(); }

  net::Loop loop;
  Handler handler;
  net::Server server;
};

// Finds the player to whom a token belongs. A player who shows the token of their sign-in gets another one, which is
// only for the servers of rooms, chat and voice; when they come back with that one, they keep it.
net::Known Recognise(Core& core, const std::string& token) {
  net::Known known{.token = token};
  core.database.Reading([&] {
    known.playerId = players::OfLinkToken(core, token);
    if (token.find('.') == token.npos) known.token = players::NewLinkToken(core, known.playerId);
  });
  return known;
}

// The options for the voice server. It allows many messages in a short time, since speech consists of many small
// messages. When a player joins a voice channel, one client also sends a greeting to every member at once.
net::ServerOptions ServeVoices(net::ServerOptions options) {
  options.listen.protocol = voiceProtocol;
  options.messagesPerSecond = 50;
  options.burst = 500;
  // Another member has to lead a talk before the games of the others give up a leader who is silent, after ten seconds.
  options.config.peerDefaultTtl = 6'000;
  return options;
}

// Runs a function on the thread of one of the real-time servers, and waits for its result. Gives up after two seconds,
// or at once when the function fails: only a few threads answer all requests, and strangers could let them all wait.
// Throws in the middle of a transaction, since others would have to wait for that thread as well.
template <typename Question>
auto Ask(net::Loop& loop, Question question) {
  if (Database::IsInUse()) throw std::logic_error("Many players wait for a transaction that asks the rooms");
  using Answer = decltype(question());
  const auto found = std::make_shared<std::promise<Answer>>();
  std::future<Answer> answer = found->get_future();
  loop.Post([found, question] {
    Answer told{};
    log::Guard("What a request asks", [&] { told = question(); }, log::WriteLastingFault);
    found->set_value(std::move(told));
  });
  return answer.wait_for(std::chrono::seconds(2)) == std::future_status::ready ? answer.get() : Answer();
}

}  // namespace

std::size_t MostSessions() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
  return std::clamp<std::size_t>(files.rlim_cur / 5, 100, 10'000);
}

struct RealTime::Servers {
  Servers(Core& core, const std::function<net::ServerOptions(int place, VoiceKeys& keys)>& serve)
      : voices(ServeVoices(serve(2, keys)), core),
        rooms(serve(0, keys), MakeRoomServices(core, setRights)),
        chat(serve(1, keys), core) {
    rooms.loop.Post([] { Database::KeepThreadFast(); });
  }

  // All servers, in the order of their ports.
  std::array<net::Server*, 3> All() { return {&rooms.server, &chat.server, &voices.server}; }

  VoiceKeys keys;
  Station<Voices> voices;  // the voice server, declared first since the rooms use it as long as they exist
  const VoiceDoor setRights = [this](const std::string& channel, const VoiceRights& rights) {
    voices.loop.Post([=, this] { voices.handler.SetRights(channel, rights); });
  };
  // The ids of the residents. Only the thread of the game rooms uses this list, so that thread ends before the list is
  // destroyed.
  std::vector<std::string> residents;
  Station<Rooms> rooms;
  Station<Chat> chat;
};

RealTime::RealTime(Core& core, const std::string& address, int port, const net::Certificate& own)
    : protocol_(core.configuration.Startup()["VN_PROTOCOL"].As<int>()), core_(core) {
  const auto protocol = static_cast<net::ConnectionProtocol>(protocol_);
  const auto serve = [&](int place, VoiceKeys& keys) {
    return net::ServerOptions{.listen = {.protocol = protocol,
                                         .address = address,
                                         .port = static_cast<std::uint16_t>(port ? port + place : 0),
                                         .isEncrypted = true,
                                         .certificate = own,
                                         .findKey = [&keys](std::uint32_t id) { return keys.Find(id); }},
                              .appToken = core.configuration.ProductToken(),
                              .recognise = [&core](const std::string& token) { return Recognise(core, token); },
                              .mostSessions = MostSessions()};
  };
  servers_ = std::make_unique<Servers>(core, serve);
}

RealTime::~RealTime() = default;

void RealTime::AddTo(Addresses& addresses, const std::string& host) const {
  const auto add = [&](const char* name, int standardPort, int port) {
    addresses.AddPort(standardPort, port);
    addresses.AddName(name, host + ":" + std::to_string(port));
  };
  add("realtime", standardRoomsPort, servers_->rooms.server.Port());
  add("chat", standardChatPort, servers_->chat.server.Port());
  add("voice", standardVoicePort, servers_->voices.server.Port());
}

void RealTime::AddTo(PageLinks& links, int networkPort) const {
  for (net::Server* const server : servers_->All()) {
    const auto admit = [server](const net::WebSocketRequest& request) { server->Admit(request); };
    links.Add(server->Port(), admit);
    links.Add(++networkPort, admit);
  }
}

void RealTime::Open(int port, const net::Certificate& own) {
  for (net::Server* const server : servers_->All()) server->Open(static_cast<std::uint16_t>(port++), own);
}

void RealTime::Close() {
  // Only the server of rooms says farewell: the chat and the voices wait until the host is back.
  servers_->rooms.server.Close(net::ErrorPacket{net::RevavIzodaroErrorCodes::HostHasLeft, "The host has left"});
  servers_->chat.server.Close();
  servers_->voices.server.Close();
}

std::string RealTime::VoiceAddress() const { return "127.0.0.1:" + std::to_string(servers_->voices.server.Port()); }

std::optional<net::RoomInfo> RealTime::FindRoom(const std::string& id, const std::string& player) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [id, player, &rooms] { return rooms.handler.Summary(id, player); });
}

std::optional<SeatInRoom> RealTime::SeatOf(const std::string& player) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [player, &rooms] { return std::optional(rooms.handler.SeatOf(player)); });
}

std::map<std::string, PresentTable> RealTime::TablesOf(const std::vector<std::string>& players) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [players, &rooms] {
    std::map<std::string, PresentTable> tables;
    for (const std::string& player : players) {
      if (auto table = rooms.handler.TableOf(player)) tables.emplace(player, std::move(*table));
    }
    return tables;
  });
}

std::vector<std::string> RealTime::ClosedTo(const std::string& player, const std::vector<std::string>& ids) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [player, ids, &rooms] {
    std::vector<std::string> closed = ids;
    std::erase_if(closed, [&](const std::string& id) { return rooms.handler.Awaits(id, player); });
    return closed;
  });
}

bool RealTime::AreRoomsEmpty() {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [&rooms] { return rooms.handler.AreIdle(); });
}

std::vector<std::string> RealTime::EndRooms() {
  servers_->rooms.loop.Stop();
  servers_->rooms.handler.KeepRooms();
  return servers_->rooms.handler.Payers();
}

std::vector<std::string> RealTime::Seated() {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [&rooms] { return rooms.handler.Seated(); });
}

std::vector<net::RoomInfo> RealTime::RoomsToWatch(const std::string& map) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [map, &rooms] { return rooms.handler.GetLists().ToWatch(map); });
}

models::CounterResponse RealTime::Count() {
  Station<Rooms>& rooms = servers_->rooms;
  Station<Chat>& chat = servers_->chat;
  auto [counters, seated] = Ask(rooms.loop, [this, &rooms] {
    models::CounterResponse counted = rooms.handler.GetLists().CountAll();
    const auto isFree = [&](const std::string& resident) { return !rooms.handler.GetResidents().TableOf(resident); };
    counted.chatSubscribers = static_cast<int>(std::ranges::count_if(servers_->residents, isFree));
    return std::pair(std::move(counted), rooms.handler.Seated());
  });
  // Players who sit at a table also read the chat, so they are left out of the number of people in the chat.
  counters.chatSubscribers += Ask(chat.loop, [seated = std::move(seated), &chat] {
    const auto isHere = [&](const std::string& player) { return chat.handler.IsHere(player); };
    return chat.handler.PeopleHere() - static_cast<int>(std::ranges::count_if(seated, isHere));
  });
  counters.allPlayers += counters.chatSubscribers;
  return counters;
}

void RealTime::NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen) {
  servers_->rooms.loop.Post([=, &rooms = servers_->rooms.handler] { rooms.NoteInvitation(host, friendId, isOpen); });
}

std::string RealTime::LinkTo(const std::string& host, const std::string& invitation) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [=, &rooms] { return rooms.handler.GetLinks().Make(host, invitation); });
}

std::optional<std::optional<RoomLink>> RealTime::FindLink(const std::string& code) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [code, &rooms] { return std::make_optional(rooms.handler.GetLinks().Find(code)); });
}

bool RealTime::FollowLink(const std::string& code, const std::string& player) {
  Station<Rooms>& rooms = servers_->rooms;
  return Ask(rooms.loop, [=, &rooms] { return rooms.handler.GetLinks().Follow(code, player); });
}

void RealTime::ExpectGuest(const std::string& beginning, const std::string& address) {
  servers_->rooms.loop.Post(
      [=, &rooms = servers_->rooms.handler] { rooms.GetLinks().ExpectGuest(beginning, address); });
}

void RealTime::EnterLobby(const std::string& player) {
  servers_->rooms.loop.Post([player, &rooms = servers_->rooms.handler] { rooms.EnterLobby(player); });
}

void RealTime::Separate(const std::string& player, const std::string& other) {
  servers_->rooms.loop.Post([=, &rooms = servers_->rooms.handler] { rooms.Separate(player, other); });
}

void RealTime::KeepRunning(std::vector<RunningTable> tables, std::vector<models::RoomOnlinePlayer> residents) {
  servers_->rooms.loop.Post(
      [tables = std::move(tables), residents = std::move(residents), &rooms = servers_->rooms.handler] {
        rooms.GetResidents().KeepRunning(tables, residents);
      });
}

void RealTime::SetResidents(std::vector<std::string> players, ResidentListeners inChat) {
  servers_->chat.loop.Post(
      [&chat = servers_->chat.handler, inChat = std::move(inChat)] { chat.SetResidentListeners(inChat); });
  servers_->rooms.loop.Post([this, players = std::move(players)] { servers_->residents = players; });
}

void RealTime::Forget(const std::string& player) {
  servers_->rooms.loop.Post([player, &rooms = servers_->rooms.handler] { rooms.Forget(player); });
}

void RealTime::SignOut(const std::string& player) {
  const auto end = [player](auto& station) {
    station.loop.Post([player, &server = station.server] {
      if (net::Session* const session = server.Find(player)) session->Close("its player is signed out");
    });
  };
  // Closes the player's connections only after the caller's change, such as a ban, is stored: otherwise the game could
  // reconnect with its old token. That means waiting for the database, which the rooms' thread must never do, so it
  // happens on the chat's thread.
  servers_->chat.loop.Post([this, end] {
    log::Guard("Signing out", [this] { core_.database.Transaction([] {}); });
    end(servers_->rooms);
    end(servers_->chat);
    end(servers_->voices);
  });
}

void RealTime::Publish(const std::string& player, const net::ChannelMessage& message, std::chrono::minutes ago) {
  servers_->chat.loop.Post([=, &chat = servers_->chat.handler] { chat.Publish(player, message, ago); });
}

void RealTime::Publish(const std::string& player, const net::PrivateMessage& message) {
  servers_->chat.loop.Post([player, message, &chat = servers_->chat.handler] { chat.Publish(player, message); });
}

void RealTime::EraseWords(const std::string& player) {
  servers_->chat.loop.Post([player, &chat = servers_->chat.handler] { chat.EraseWords(player); });
}

void RealTime::Exclude(const std::string& player, const std::string& channel) {
  servers_->chat.loop.Post([player, channel, &chat = servers_->chat.handler] { chat.Exclude(player, channel); });
}

void RealTime::SetVoiceRights(const std::string& channel, const VoiceRights& rights) {
  servers_->setRights(channel, rights);
}

void RealTime::MuteVoice(const std::string& player) {
  servers_->voices.loop.Post([player, &voices = servers_->voices.handler] { voices.Mute(player); });
}

HttpResponse RealTime::NewVoiceKey(const std::string& token) {
  try {
    const std::string key = servers_->keys.Renew(Recognise(core_, token).playerId);
    return {.body = Json(Json::Record{{"Status", true}, {"Data", Json::Record{{"Key", key}}}}).Write()};
  } catch (const Refusal& refusal) {
    return {.status = refusal.status};
  }
}

HttpResponse RealTime::AddressFor(const std::string& path) const {
  static const std::map<std::string, int> ports = {
      {"v1/realtime/get", standardRoomsPort}, {"v1/realtime/test/get", standardRoomsPort},
      {"v1/chat/get", standardChatPort},      {"v1/chat/test/get", standardChatPort},
      {"v1/voice/get", standardVoicePort},    {"v1/voice/test/get", standardVoicePort}};
  const auto port = ports.find(path);
  if (port == ports.end()) return {.status = 404};
  const Json data =
      Json::Record{{"Address", "127.0.0.1:" + std::to_string(port->second)},
                   {"Protocol", port->second == standardVoicePort ? static_cast<int>(voiceProtocol) : protocol_},
                   {"IsTestServer", path.find("/test/") != std::string::npos},
                   {"ServerTime", core_.NowMilliseconds()}};
  return {.body = Json(Json::Record{{"Status", true}, {"Data", data}}).Write()};
}

}  // namespace veloria::server
