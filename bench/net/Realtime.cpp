/*
 * Times the real-time connection on this machine in three ways: a message echoed by the game's own
 * client and server, similar bytes echoed over bare sockets, and the cost of a thousand clients
 * that only ping. The first and last run the server with a handler that sends packets straight
 * back. What the first needs beyond the second is the price of the game's own code. The client's
 * callbacks run while the benchmark drains the queue, so its waiting loops have to keep draining.
 */
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <sys/socket.h>
#include <unistd.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/write.hpp>
#include <fstream>
#include <thread>

#include "net/VNRConnection.h"
#include "net/packets/InRoom.h"
#include "net/server/Server.h"
#include "net/transport/TcpFrames.h"

namespace veloria::net {

namespace {

class Echo : public ServerHandler {
 public:
  // An empty optional carries no error, so each client is let in.
  std::optional<ErrorPacket> OnConnect(Session&, const ConnectPacket&, RemoteConfigPacket&) override { return {}; }
  void OnPacket(Session& session, const Envelope& envelope) override {
    session.Send(envelope.action, *envelope.payload);
  }
  void OnDisconnect(Session&) override {}
};

ServerOptions Options() {
  ServerOptions options;
  // Set this high so that the limit on messages does not slow the echo or the pings.
  options.messagesPerSecond = options.burst = 10'000'000;
  return options;
}

RoomSendDataRequestPacket Request() { return {.roomId = "room", .sendOption = SendOption{}, .rawData = Bytes(100, 7)}; }

}  // namespace

// Measures how long a message takes from the client to the server and back. Only one message is on its way at a time.
void RoundTrip(benchmark::State& state) {
  Echo echo;
  Loop loop;
  Server server(loop, Options(), echo);
  MainThreadQueue queue;
  VNRConnection connection(queue, "any", 1, "127.0.0.1", server.Port(), false, ConnectionProtocol::Tcp, LogType::None);
  bool isAnswered = false;
  // The connection counts as ready only while its state is Connected; a change to another state
  // takes this back.
  connection.onPlayerStateChanged = [&](PlayerState state, const auto&, const auto&) {
    connection.SetIsReady(state == PlayerState::Connected);
  };
  connection.onPacketReceived = [&](const Envelope&) { isAnswered = true; };
  // The loop below waits for a first packet, which keeps the time for connecting out of the
  // measurement.
  connection.Init();
  while (!isAnswered) queue.Drain();
  for (auto _ : state) {
    isAnswered = false;
    auto request = Request();
    if (!connection.SendOp(OutgoingPacketActions::RoomSendData, request)) return state.SkipWithError("not sent");
    while (!isAnswered) {
      // Gives the core to the threads that carry the message. A sleep here would add its own
      // length to the result.
      std::this_thread::yield();
      queue.Drain();
    }
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(RoundTrip)->Name("Realtime/round_trip")->UseRealTime();

// Measures how long the bytes of a message take there and back over a plain network connection, without the game's own
// code. That is the best that this machine can do.
void AsioEcho(benchmark::State& state) {
  using boost::asio::ip::tcp;
  auto request = Request();
  Bytes bytes;
  AppendFrame(bytes, Encode(Envelope{.action = OutgoingPacketActions::RoomSendData, .payload = Encode(request)}));

  boost::asio::io_context context;
  // Port 0 lets the system pick a free port, which the client then reads from the acceptor.
  tcp::acceptor acceptor(context, tcp::endpoint(boost::asio::ip::address_v4::loopback(), 0));
  tcp::socket client(context);
  client.connect(acceptor.local_endpoint());
  // Without this, Nagle's algorithm may hold small writes back and spoil the timing.
  client.set_option(tcp::no_delay(true));
  tcp::socket peer = acceptor.accept();
  peer.set_option(tcp::no_delay(true));
  Bytes buffer(bytes.size());
  // Reads one whole message, writes it back and then calls itself again, so one operation is
  // pending at a time.
  std::function<void()> read = [&] {
    boost::asio::async_read(peer, boost::asio::buffer(buffer), [&](boost::system::error_code error, std::size_t) {
      if (error) return;
      boost::asio::async_write(peer, boost::asio::buffer(buffer),
                               [&](boost::system::error_code, std::size_t) { read(); });
    });
  };
  // The first read must be pending before the thread starts, since run() returns at once when it
  // has no work.
  read();
  std::thread server([&] { context.run(); });
  for (auto _ : state) {
    boost::asio::write(client, boost::asio::buffer(bytes));
    boost::asio::read(client, boost::asio::buffer(bytes));
  }
  state.SetItemsProcessed(state.iterations());
  // Closing makes the pending read fail. No new one follows, so run() returns and the thread can
  // be joined.
  client.close();
  server.join();
}
BENCHMARK(AsioEcho)->Name("Realtime/asio_echo")->UseRealTime();

// Measures what a thousand connected players cost the server while they send nothing but pings: memory, and the share
// of a processor core.
void IdleConnections(benchmark::State& state) {
  constexpr int players = 1000;
  const auto megabytes = [] {
    long size = 0;
    long resident = 0;
    // The second number is the resident size in pages: 2,560 pages of 4,096 bytes give about 10.5
    // megabytes.
    std::ifstream("/proc/self/statm") >> size >> resident;
    return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
  };
  Echo echo;
  Loop loop;
  Server server(loop, Options(), echo);
  const auto processorTime = [&] {
    timespec time{};
    // This clock counts the calling thread alone, so it has to be read on the loop's own thread.
    loop.Run([&] { clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time); });
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  };
  const double before = megabytes();
  sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(server.Port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  std::vector<int> sockets;
  const auto say = [](int socket, const Envelope& envelope) {
    char former[4096];
    // Throws away answers that have already come, so that they do not fill the socket's buffer.
    while (recv(socket, former, sizeof former, MSG_DONTWAIT) > 0) {
    }
    Bytes bytes;
    AppendFrame(bytes, Encode(envelope));
    if (send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) < 0) std::abort();
  };
  for (int i = 0; i < players; ++i) {
    sockets.push_back(socket(AF_INET, SOCK_STREAM, 0));
    if (connect(sockets.back(), reinterpret_cast<sockaddr*>(&place), sizeof place) != 0) std::abort();
    say(sockets.back(), {.action = OutgoingPacketActions::ConnectWithRemoteConfig, .payload = Encode(ConnectPacket{})});
    char answer[4096];
    if (recv(sockets.back(), answer, sizeof answer, 0) <= 0) std::abort();
  }
  for (auto _ : state) {
    const double begun = processorTime();
    const auto start = std::chrono::steady_clock::now();
    for (const int socket : sockets) {  // sends a ping from each connected client, one after the other
      say(socket, {.payload = Encode(MirrorPacket{"1700000000000"})});
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
    // For example, 0.1 seconds of processor time within 2 seconds give 5 percent.
    state.counters["core_percent"] = 100 * (processorTime() - begun) / passed.count();
  }
  state.counters["megabytes"] = megabytes() - before;
  for (const int socket : sockets) close(socket);
}
BENCHMARK(IdleConnections)->Name("Realtime/idle_connections")->Iterations(1)->UseRealTime();

}  // namespace veloria::net
