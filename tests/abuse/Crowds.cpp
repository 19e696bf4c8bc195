#include "tests/abuse/Crowds.h"

#include <atomic>
#include <iostream>
#include <list>
#include <thread>

#include "base/Log.h"
#include "base/Random.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "net/packets/InRoom.h"
#include "tests/abuse/Doors.h"
#include "tests/server/Client.h"

namespace veloria::abuse {

namespace {

using Action = net::OutgoingPacketActions;
using Clock = std::chrono::steady_clock;

constexpr std::chrono::minutes patience{2};

// Does one thing once more with each call.
using Deed = std::function<void()>;

Deed SendRequests(const Host& host, std::vector<const char*> names) {
  const Account account = NewAccount(host);
  const auto client = std::make_shared<server::Client>(host.Address("api"));
  return [=, next = std::size_t{0}]() mutable {
    client->SendRaw(FindMessage("api", names[next++ % names.size()]).write(account));
  };
}

// Plays against the computer, and leaves each game for two as soon as it has begun.
Deed BeginDuels(const Host& host) {
  const Account account = NewAccount(host);
  const auto player = std::make_shared<Visitor>(host, DoorNamed("rooms"), account);
  const models::RoomMetaData meta{.isOpponentBot = true, .playersCount = 2, .roomCondition = 1};
  const net::RoomOption table{.maxPlayer = 2,
                              .properties = {{{"game_mode", "HokmDuel"}, {"room_meta_data", models::Serialize(meta)}}}};
  const std::string profile = models::ToString(models::RoomOnlinePlayer{.name = account.player});
  return [=] {
    const std::string room = NewRandomId().substr(0, 20);
    player->Say(Pack(Action::JoinOrCreateRoom, net::JoinOrCreateRoomRequestPacket{room, "DuelRoom", table}));
    player->Say(Pack(
        Action::RoomRpc,
        net::RpcRequestPacket{.roomId = room, .functionName = "OnPlayerJoinData", .functionParameters = {{profile}}}));
    constexpr std::chrono::seconds gameBegins{4};
    for (const auto end = Clock::now() + gameBegins; Clock::now() < end;) player->Own().Hear(milliseconds(100));
    player->Say(Pack(Action::LeaveRoom, net::LeaveRoomRequestPacket{room}));
  };
}

// Measures for how long the rooms' server answers nobody. As long do all tables stand still.
class Watch {
 public:
  explicit Watch(const Host& host) : account_(NewAccount(host)), player_(host, DoorNamed("rooms"), account_) {
    player_.Own().HearUntil(account_.player, patience);
    thread_ = std::thread([this] { Run(); });
  }
  milliseconds End() {
    isOver_ = true;
    thread_.join();
    return std::chrono::duration_cast<milliseconds>(longest_);
  }

 private:
  void Run() {
    const std::string echo = FindMessage("realtime", "echo").write(account_);
    while (!isOver_) {
      const auto asked = Clock::now();
      const bool isAnswered = player_.Say(echo) && !player_.Own().Hear(patience).empty();
      longest_ = std::max<Clock::duration>(longest_, isAnswered ? Clock::now() - asked : patience);
      if (!isAnswered) return;
      std::this_thread::sleep_for(milliseconds(5));
    }
  }

  const Account account_;
  Visitor player_;
  Clock::duration longest_{};
  std::atomic<bool> isOver_ = false;
  std::thread thread_;
};

}  // namespace

std::vector<std::string> FindStandstills(const Host& host) {
  constexpr std::chrono::seconds time{10};
  // A busy machine holds everybody up for a part of this.
  constexpr milliseconds most{1000};
  const std::vector<const char*> aboutRooms = {"link to a table",     "table by a link",  "announced table",
                                               "friends with tables", "way to the lobby", "cinema"};
  struct Group {
    int people;
    std::function<Deed()> join;
  };
  const Group duellists{8, [&] { return BeginDuels(host); }};
  const struct {
    const char* name;
    std::vector<Group> groups;
  } crowds[] = {
      {"questions about rooms", {{24, [&] { return SendRequests(host, aboutRooms); }}, duellists}},
      {"saved games", {{16, [&] { return SendRequests(host, {"saved game"}); }}, duellists}},
  };
  std::vector<std::string> faults;
  for (const auto& [name, groups] : crowds) {
    std::vector<Deed> deeds;
    for (const Group& group : groups) std::generate_n(std::back_inserter(deeds), group.people, group.join);
    Watch watch(host);
    std::atomic<bool> isOver = false;
    std::atomic<int> done = 0;
    std::vector<std::thread> people;
    for (const Deed& deed : deeds) {
      people.emplace_back([&] {
        log::Guard(name, [&] {
          for (; !isOver; ++done) deed();
        });
      });
    }
    std::this_thread::sleep_for(time);
    isOver = true;
    for (std::thread& person : people) person.join();
    const milliseconds stood = watch.End();
    const std::string line = std::string(name) + ": " + std::to_string(done) + " times; the tables stood still for " +
                             std::to_string(stood.count()) + " ms";
    std::cout << line << std::endl;
    if (stood > most || done < std::ssize(deeds)) faults.push_back(line);
  }
  return faults;
}

}  // namespace veloria::abuse
