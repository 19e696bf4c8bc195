#include "net/transport/WebSocketLink.h"
#include "server/http/HttpServer.h"
#include "tests/net/Fixture.h"
#include "tests/server/Fixture.h"
#include "tests/server/LinkToken.h"

namespace veloria::server {

namespace {

// A web page's link to one of the servers, which goes through the port of the HTTP server.
class PageLink final : net::LinkOwner {
 public:
  PageLink(const Services& services, const std::string& station, const std::string& path) {
    const std::string config = services.Address("config"), place = services.Address(station);
    const net::LinkTarget target{.protocol = net::ConnectionProtocol::WebSocketSecure,
                                 .host = "127.0.0.1",
                                 .port = static_cast<std::uint16_t>(std::stoi(config.substr(config.rfind(':') + 1))),
                                 .authorityFile = services.Address("authority")};
    const std::string way = "/link" + place.substr(place.find(':')).replace(0, 1, "/") + path;
    loop_.Run([&] { link_ = net::OpenWebSocketLink(loop_, target, *this, {way}); });
  }
  ~PageLink() {
    loop_.Run([this] { link_->Close(); });
  }

  // Greets the server as this player, and returns what it answers.
  net::Envelope Greet(const std::string& player, const std::string& token) {
    const net::ConnectPacket greeting{configuration::Configuration().ProductToken(), 1, player};
    net::PumpUntil(queue_, [&] { return link_->IsUp(); });
    link_->Send(net::Encode(net::Envelope{.action = net::OutgoingPacketActions::ConnectWithRemoteConfig,
                                          .clientToken = token,
                                          .payload = net::Encode(greeting)}),
                net::SendType::Reliable);
    net::PumpUntil(queue_, [&] { return !answers_.empty(); });
    return answers_.empty() ? net::Envelope() : answers_.front();
  }

 private:
  void OnLinkMessage(std::span<const std::uint8_t> message) override {
    queue_.Post([this, answer = *net::Decode<net::Envelope>(message)] { answers_.push_back(answer); });
  }
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string&, bool) override {}

  MainThreadQueue queue_;
  std::vector<net::Envelope> answers_;
  net::Loop loop_;
  std::shared_ptr<net::Link> link_;
};

}  // namespace

TEST_F(ServicesTest, PagesReachEveryServerThroughThePortFromWhichTheyCome) {
  options.address = "0.0.0.0";
  Restart();
  const std::string token = LinkTokenOf(*services, "Khosrow");
  for (const char* const station : {"realtime", "chat", "voice"}) {
    const net::Envelope answer = PageLink(*services, station, "/vnr").Greet("Khosrow", token);
    EXPECT_EQ(answer.action, net::OutgoingPacketActions::ConnectWithRemoteConfig) << station;
  }
}

}  // namespace veloria::server
