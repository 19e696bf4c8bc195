/*
 * Plays a host and a stranger against the running services on one thread. The host opens a public
 * table, says that a link was sent and then that it is no longer awaited, and pings until the
 * room's properties show that the game has begun or the object goes away. Meanwhile the stranger
 * opens the same link over and over. Only that thread touches the game; its owner learns the
 * outcome through atomics.
 */
#include "tests/abuse/HeldTable.h"

#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "net/packets/InRoom.h"
#include "net/transport/TcpFrames.h"
#include "tests/abuse/Doors.h"
#include "tests/server/Client.h"

namespace veloria::abuse {

namespace {

using Action = net::OutgoingPacketActions;
using Clock = std::chrono::steady_clock;

// The game of somebody who has opened a public table.
class Game {
 public:
  Game(const Host& host, const Account& account)
      : player_(account.player), visitor_(host, DoorNamed("rooms"), account) {
    const models::RoomMetaData table{.haveAi = true, .playersCount = 4, .roomCondition = 7};
    const net::RoomOption option{
        .maxPlayer = 20,
        .playersTtl = 60,
        .properties = {{{"game_mode", "Sabalan"}, {"room_meta_data", models::Serialize(table)}}}};
    visitor_.Say(Pack(Action::CreateRoom, net::CreateRoomRequestPacket{"FourPlayerStandardRoom", option}));
    // `Take` stores the room's id when the answer comes. A hundred waits of at most 100 ms give it
    // about ten seconds; after that, calls go out with an empty id.
    for (int i = 0; i < 100 && room_.empty(); ++i) Hear();
    Call("OnPlayerJoinData", {models::ToString(models::RoomOnlinePlayer{.name = player_})});
  }
  void Call(const char* function, net::Value::List arguments) {
    visitor_.Say(Pack(
        Action::RoomRpc,
        net::RpcRequestPacket{.roomId = room_, .functionName = function, .functionParameters = std::move(arguments)}));
  }
  // Reads what the server tells of the table, for a moment.
  void Hear() {
    const std::string bytes = visitor_.Own().Hear(milliseconds(100));
    reader_.Feed({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, [this](const auto& body) {
      const auto envelope = net::Decode<net::Envelope>(body);
      if (envelope && envelope->payload) Take(*envelope);
      return true;
    });
  }
  bool HasBegun() const { return hasBegun_; }
  void Ping() { visitor_.Say(FindMessage("realtime", "echo").write({})); }

 private:
  void Take(const net::Envelope& envelope) {
    if (envelope.action == Action::CreateRoom) {
      room_ = net::Decode<net::CreateRoomResponsePacket>(*envelope.payload)->id.value_or("");
    }
    if (envelope.action != Action::RoomPropertiesUpdate) return;
    const auto changes = net::Decode<net::RoomPropertiesResponsePacket>(*envelope.payload)->roomProperties;
    const auto table = changes->find("room_meta_data");
    if (table == changes->end()) return;
    // Any state but `Waiting` counts as begun. Updates without the table's data leave the last
    // result as it was.
    hasBegun_ = models::Deserialize<models::RoomMetaData>(table->second)->roomState != models::RoomState::Waiting;
  }

  const std::string player_;
  Visitor visitor_;
  net::FrameReader reader_{1 << 24};
  std::string room_;
  bool hasBegun_ = false;
};

}  // namespace

// The thread keeps a reference to `host`, which therefore has to outlive this object.
HeldTable::HeldTable(const Host& host) {
  thread_ = std::thread([this, &host] {
    const Account account = NewAccount(host);
    server::Client own(host.Address("api")), stranger(host.Address("api"));
    own.token = account.token;
    stranger.SignIn("stranger with a link");
    Game game(host, account);
    const std::string link = own.Send("POST", "table_link/", R"({"notif_data":"{}"})").Data();
    // The code stands between the first `=` and the first `&`: `?a=K7Q&b=1` gives `K7Q`.
    const std::size_t code = link.find('=') + 1;
    const std::string opening = R"({"code":")" + link.substr(code, link.find('&') - code) + "\"}";
    for (const bool isAwaited : {true, false}) game.Call("OnLinkSent", {account.player, isAwaited});
    const auto begin = Clock::now();
    for (int pings = 0; !isOver_ && !game.HasBegun(); game.Hear()) {
      const std::chrono::duration<double> wait = Clock::now() - begin;
      wait_ = wait.count();
      // Ping n is due 2n seconds after the beginning, and every sixth comes with another opening
      // of the link: at 0, 12 and 24 seconds. Until then, `continue` still runs `Hear`, so the
      // loop waits there and doesn't spin.
      if (wait < pings * std::chrono::seconds(2)) continue;
      if (pings++ % 6 == 0) stranger.Send("PUT", "table_link/", opening);
      game.Ping();
    }
    hasBegun_ = game.HasBegun();
  });
}

HeldTable::~HeldTable() {
  // Comes before `join`, which would otherwise wait for a game that may not begin.
  isOver_ = true;
  thread_.join();
}

}  // namespace veloria::abuse
