#include "base/OutsideWork.h"
#include "base/Random.h"
#include "base/SharedTime.h"
#include "engine/platform/Preferences.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"
#include "tests/engine/Fixture.h"
#include "tests/server/LinkToken.h"
#include "tools/drive/Network.h"

namespace veloria {
namespace {

// A player who is connected to the server for online rooms, over a simulated network that a test can cut.
struct Player {
  Player(const std::string& id, const std::string& address, server::Services& services)
      : port(static_cast<std::uint16_t>(std::stoi(services.Address("realtime").substr(10)))), network(address, {port}) {
    service.settings = {.appToken = configuration::Configuration().ProductToken(),
                        .appVersion = 1,
                        .serverAddress = address,
                        .serverPort = port,
                        .protocol = net::ConnectionProtocol::Tcp,
                        .logType = net::LogType::None};
    Credentials::Set("jwt_token", server::LinkTokenOf(services, id));
    service.Connect(id);
  }

  const std::uint16_t port;
  Network network;
  RevavIzodaroRealTime service;
};

class TwoPeopleTest : public WorldTest {
 protected:
  // Runs the game until the condition is true, and returns how many seconds have passed in the game.
  template <typename Condition>
  double Wait(Condition isDone) {
    constexpr double frame = 1.0 / 60;
    double seconds = 0;
    for (; !isDone() && seconds < 300; seconds += frame) {
      // A new link gets the real time that it needs on a busy machine.
      if (OutsideWork::IsAwaited()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      SharedTime::MoveOn(std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(frame)));
      world.Step(frame);
    }
    return seconds;
  }
  void TearDown() override {
    std::filesystem::remove_all(folder);
    WorldTest::TearDown();
  }

  const std::string folder = testing::TempDir() + "two-people-" + NewRandomId();
};

TEST_F(TwoPeopleTest, LiveByOneTimeAndOnLinksOfTheirOwn) {
  std::filesystem::create_directories(folder);
  SharedTime::Join(folder + "/time");
  const auto begun = std::chrono::steady_clock::now();
  server::Services services({.port = 0, .data = folder + "/services"});
  Player shirin("Shirin", "127.0.0.2", services);
  Player farhad("Farhad", "127.0.0.3", services);
  EXPECT_LT(Wait([&] { return shirin.service.IsConnected() && farhad.service.IsConnected(); }), 1);
  shirin.service.CreateRoom("DefaultRoom", net::RoomOption{.maxPlayer = 2, .playersTtl = 20});
  EXPECT_LT(Wait([&] { return shirin.service.InRoom(); }), 1);
  const auto room = shirin.service.CurrentRoom();
  farhad.service.JoinRoom(room->id);
  EXPECT_LT(Wait([&] { return room->playerCount == 2; }), 1);

  // If a player loses the connection, the room keeps their seat for 20 seconds. These are seconds of the simulated
  // time, which runs faster than the real time here.
  farhad.network.Cut();
  EXPECT_LT(Wait([&] { return room->FindPlayer("Farhad")->isInactive; }), 2);
  EXPECT_NEAR(Wait([&] { return room->playerCount == 1; }), 20, 1.5);
  EXPECT_TRUE(shirin.service.IsConnected());
  EXPECT_FALSE(farhad.service.IsConnected());

  farhad.network.Restore();
  EXPECT_LT(Wait([&] { return farhad.service.IsConnected(); }), 6);
  EXPECT_FALSE(farhad.service.InRoom());
  // Lets two minutes of simulated time pass within a few real seconds. Both players must stay connected.
  Wait([end = Clock::now() + std::chrono::minutes(2)] { return Clock::now() > end; });
  EXPECT_TRUE(shirin.service.IsConnected() && farhad.service.IsConnected());
  EXPECT_EQ(shirin.service.CurrentRoom(), room);
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::minutes(1));
}

}  // namespace
}  // namespace veloria
