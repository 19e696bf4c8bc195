#include "tests/abuse/Doors.h"

#include "base/Encoding.h"
#include "base/Random.h"
#include "net/packets/Chat.h"
#include "net/packets/Core.h"
#include "net/packets/InRoom.h"
#include "net/socketio/Packets.h"
#include "net/transport/TcpFrames.h"
#include "server/configuration/Configuration.h"
#include "tests/server/Client.h"

namespace veloria::abuse {

namespace {

using Action = net::OutgoingPacketActions;
using Way = Door::Way;

constexpr milliseconds moment{1000};

const std::string& ProductToken() {
  static const std::string token = configuration::Configuration().ProductToken();
  return token;
}

std::string Text(const net::Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

std::string Request(const std::string& line, const std::string& token, const std::string& body = "") {
  return line + " HTTP/1.1\r\nHost: 127.0.0.1\r\nx-access-token: " + token +
         "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

std::string WebSocketRequest(const std::string& path) {
  return "GET " + path +
         " HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
         "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n";
}

template <typename Packet>
std::function<std::string(const Account&)> Packed(Action action, Packet packet) {
  return [=](const Account&) { return Pack(action, packet); };
}

// A message to the match server.
std::function<std::string(const Account&)> Act(Json::Record body) {
  return [text = Json(std::move(body)).Write()](const Account&) {
    static std::atomic<int> number = 0;
    return net::socketio::WriteEvent(
        {"OnReceivedPacket", Json::Record{{"PacketNumber", ++number}, {"Data", EncodeBase64(text)}}});
  };
}

net::RoomOption OptionsOfTable() { return {.maxPlayer = 4, .properties = {{{"game_mode", "1"}}}}; }

// A WebSocket's message, with a mask that changes nothing.
std::string SocketMessage(const std::string& text, bool isText) {
  std::string frame(1, static_cast<char>(isText ? 0x81 : 0x82));
  const std::size_t size = text.size(), bytes = size < 126 ? 0 : size < 65536 ? 2 : 8;
  frame += static_cast<char>(0x80 | (bytes == 0 ? size : bytes == 2 ? 126 : 127));
  for (std::size_t i = bytes; i-- > 0;) frame += static_cast<char>(size >> (i * 8));
  return frame.append(4, '\0') + text;
}

}  // namespace

const std::vector<Door> doors = {
    {"requests", "api", Way::Requests},
    {"rooms", "realtime", Way::Frames},
    {"chat", "chat", Way::Frames},
    {"rooms from a page", "realtime", Way::Page},
    {"chat from a page", "chat", Way::Page},
    {"voices from a page", "voice", Way::Page},
    {"matches from a page", "matches", Way::Page},
    {"chat by a page's requests", "chat", Way::PageByRequests},
};

const Door& DoorNamed(std::string_view name) { return *std::ranges::find(doors, name, &Door::name); }

const std::vector<Message> messages = {
    {"settings", "api", [](auto&) { return Request("GET /config/v1/client/get", ProductToken()); }},
    {"catalogue", "api", [](auto&) { return Request("GET /api/sync/", ProductToken()); }},
    {"rules", "api", [](auto&) { return Request("GET /rules", ""); }},
    {"page", "api", [](auto&) { return Request("GET /play/", ""); }},
    {"new device", "api",
     [](auto&) {
       return Request("POST /api/register/", ProductToken(),
                      Json(Json::Record{{"device_id", "f" + NewRandomId()}}).Write());
     }},
    {"sign-in", "api", [](auto& account) { return Request("PUT /api/login/", account.token, "{}"); }},
    {"saved game", "api",
     [](auto& account) {
       const std::string record = Json(Json::Record{{"name", std::string(100'000, 'x')}}).Write();
       return Request("PUT /api/profile/", account.token, Json(Json::Record{{"data", record}}).Write());
     }},
    {"note", "api",
     [](auto& account) {
       return Request("POST /api/buy/", account.token, Json(Json::Record{{"note", std::string(900, 'x')}}).Write());
     }},
    {"inbox", "api", [](auto& account) { return Request("GET /api/inbox/", account.token); }},
    {"device for files", "api",
     [](auto&) {
       std::string lists;
       for (int i = 0; i < 1'000'000; ++i) lists += "[],";
       return Request("POST /files/v1/client/register", ProductToken(), "{\"a\":[" + lists + "0]}");
     }},
    {"notices", "api", [](auto& account) { return Request("GET /push/v1/client/notifications", account.token); }},
    {"table by a link", "api",
     [](auto& account) { return Request("PUT /api/table_link/", account.token, R"({"code":"abcdefghjk"})"); }},
    {"link to a table", "api",
     [](auto& account) { return Request("POST /api/table_link/", account.token, R"({"notif_data":"{}"})"); }},
    {"announced table", "api",
     [](auto& account) {
       return Request("POST /api/notify_game/", account.token, R"({"room_id":"x","channels":"[\"Global\"]"})");
     }},
    {"friends with tables", "api", [](auto& account) { return Request("GET /api/friendsProfile/", account.token); }},
    {"way to the lobby", "api", [](auto& account) { return Request("GET /api/get_online_data/", account.token); }},
    {"cinema", "api",
     [](auto& account) { return Request("PUT /api/velor_cinema_action/", account.token, R"({"action":"get"})"); }},
    {"account by a link", "api",
     [](auto& account) {
       const std::string code = account.player + "-9999999999-" + std::string(32, 'a');
       return Request("PUT /api/account_link/", account.token, Json(Json::Record{{"code", code}}).Write());
     }},
    {"announced guest", "api", [](auto&) { return Request("POST /coming", "", "abcd"); }},
    {"device of a page", "api", [](auto&) { return Request("POST /device", "", "abcd"); }},
    {"order without the owner's key", "api", [](auto&) { return Request("POST /owner/reports", "", ""); }},
    {"encryption by a page", "api", [](auto&) { return WebSocketRequest("/tls"); }},
    {"half a request", "api", [](auto&) { return "PUT /api/profile/ HTTP/1.1\r\nContent-Length: 9999\r\n\r\n{"; }},
    {"no request", "api", [](auto&) { return std::string("\r\n\x01GARBAGE / /\r\n\r\n"); }},

    {"table", "realtime",
     Packed(Action::CreateRoom, net::CreateRoomRequestPacket{"FourPlayerStandardRoom", OptionsOfTable()})},
    {"search", "realtime", Packed(Action::FindRooms, net::FindRoomsRequestPacket{"FourPlayerStandardRoom"})},
    {"place", "realtime",
     Packed(Action::JoinOrCreateRoom, net::JoinOrCreateRoomRequestPacket{"", "DuelRoom", OptionsOfTable()})},
    {"count", "realtime", Packed(Action::Counter, net::CounterRequestPacket{"DuelRoom"})},
    {"long echo", "realtime", Packed(Action::Mirror, net::MirrorPacket{std::string(100'000, 'x')})},
    {"echo", "realtime", Packed(Action::Mirror, net::MirrorPacket{"1"})},
    {"way out", "realtime", Packed(Action::LeaveRoom, net::LeaveRoomRequestPacket{})},

    {"channel with its history", "chat",
     Packed(Action::SubscribeTextChannel, net::ChatSubscribeRequest{{{"abuse"}}, 500})},
    {"word", "chat",
     Packed(Action::PublishMessage,
            net::ChannelMessage{.channelName = "abuse", .message = std::string(2000, 'x'), .ttl = 60})},
    {"letter", "chat",
     [](auto& account) {
       return Pack(Action::SendPrivateMessage,
                   net::PrivateMessage{.receiverId = account.player, .message = std::string(2000, 'x'), .ttl = 60});
     }},
    {"letters", "chat",
     [](auto& account) {
       return Pack(Action::PrivateMessageHistory, net::PrivateMessageHistoryRequest{account.player, 500});
     }},
    {"partners", "chat", Packed(Action::PrivateMessageReceivers, net::PrivateMessageReceiverRequest{})},
    {"listeners", "chat", Packed(Action::CountChannelSubscribers, net::CountSubscribersRequest{})},
    {"long echo", "chat", Packed(Action::Mirror, net::MirrorPacket{std::string(100'000, 'x')})},

    {"voice channel", "voice", Packed(Action::SubscribeVoiceChannel, net::VoiceSubscribeRequest{"abuse"})},
    {"sound", "voice", Packed(Action::VoicePublishData, net::VoicePublishDataRequest{.data = net::Bytes(1000, 1)})},
    {"echo", "voice", Packed(Action::Mirror, net::MirrorPacket{std::string(1000, 'x')})},

    {"greeting", "matches", [](auto&) { return std::string(net::socketio::connect); }},
    {"session", "matches", [](auto&) { return net::socketio::WriteEvent({"Begin", {}}); }},
    {"login", "matches", Act({{"act", "Login"}, {"Data", Json::Record{{"LoginToken", "x"}}}})},
    {"table", "matches",
     Act({{"act", "Match.Create"}, {"MaxPlayer", 4}, {"MatchName", "x"}, {"Property", std::string(900, 'x')}})},
    {"list", "matches", Act({{"act", "GetAllVIPSessions"}})},
};

const Message& FindMessage(std::string_view station, std::string_view name) {
  return *std::ranges::find_if(
      messages, [&](const Message& message) { return message.station == station && message.name == name; });
}

std::vector<const Message*> MessagesFor(const Door& door) {
  std::vector<const Message*> fitting;
  for (const Message& message : messages) {
    if (message.station == door.station) fitting.push_back(&message);
  }
  return fitting;
}

std::string Greeting(const Account& account) {
  const net::ConnectPacket packet{ProductToken(), 1, account.player};
  return Text(net::Encode(net::Envelope{
      .action = Action::ConnectWithRemoteConfig, .clientToken = account.token, .payload = net::Encode(packet)}));
}

Account NewAccount(const Host& host) {
  server::Client client(host.Address("api"));
  const std::string player = client.SignIn("f" + NewRandomId());
  return {player, client.token};
}

Visitor::Visitor(const Host& host, const Door& door, const Account& account)
    : host_(host), door_(door), line_(host.Port(door.way == Way::Frames ? door.station : "api")) {
  const std::string path =
      "/link/" + std::to_string(host.Port(door.station)) + (door.station == "matches" ? net::socketio::path : "/vnr");
  if (door.way == Way::Page) {
    line_.Say(WebSocketRequest(path));
    line_.HearUntil("\r\n\r\n", moment);
  } else if (door.way == Way::PageByRequests) {
    line_.Say("POST " + path + " HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 0\r\n\r\n");
    constexpr std::string_view name = "X-Link: ";
    const std::string head = line_.HearUntil("\r\n\r\n", moment);
    if (const std::size_t place = head.find(name); place != head.npos) link_ = head.substr(place + name.size(), 32);
    requests_ = std::make_unique<Line>(host.Port("api"));
  }
  if (door.station == "matches") {
    for (const char* const step : {"greeting", "session", "login"}) Say(FindMessage("matches", step).write(account));
  } else if (door.way != Way::Requests && !account.token.empty()) {
    Say(Greeting(account));
  }
}

std::string Visitor::Wrap(const std::string& message) const {
  if (door_.way == Way::Requests) return message;
  if (door_.way != Way::Frames) return SocketMessage(message, door_.station == "matches");
  net::Bytes frame;
  net::AppendFrame(frame, {reinterpret_cast<const std::uint8_t*>(message.data()), message.size()});
  return Text(frame);
}

bool Visitor::Say(const std::string& message, milliseconds patience) {
  const std::string bytes = Wrap(message);
  if (!requests_) return line_.Say(bytes, patience);
  const std::string request = "POST /link/0 HTTP/1.1\r\nHost: 127.0.0.1\r\nX-Link: " + link_ +
                              "\r\nX-Piece: " + std::to_string(pieces_++) +
                              "\r\nContent-Length: " + std::to_string(bytes.size()) + "\r\n\r\n";
  return requests_->Say(request + bytes) && requests_->HearUntil("\r\n\r\n", moment).find(" 200 ") != std::string::npos;
}

}  // namespace veloria::abuse
