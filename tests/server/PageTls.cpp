/*
 * Checks how a page that came in plain text can still encrypt what it says, and when the game
 * opens without encryption at all. Page builds the layers as a browser's script would: a TCP
 * connection, a WebSocket to "/tls" on it, TLS inside the WebSocket's messages, and HTTP requests
 * inside the TLS. For that it plays the lower layer of its own TLS stream.
 */
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/websocket.hpp>

#include "tests/ClientAddress.h"
#include "tests/server/Fixture.h"

namespace veloria::server {

namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

// Speaks TLS in a WebSocket, as a page does that has come in plain text.
class Page {
 public:
  // Each layer needs the one below it to be ready, so the order is fixed. The decorator has to be
  // set before the WebSocket's handshake, which is the moment when the Origin is sent. A refused
  // upgrade makes that handshake throw, so no Page comes about.
  explicit Page(const Services& services, const std::string& origin = "http://127.0.0.1") {
    const std::string api = services.Address("api");
    const int port = std::stoi(api.substr(api.rfind(':') + 1));
    socket_.next_layer().connect({asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)});
    socket_.set_option(boost::beast::websocket::stream_base::decorator(
        [&](boost::beast::websocket::request_type& request) { request.set("Origin", origin); }));
    // TLS records are arbitrary bytes, whereas a text message would have to be valid UTF-8.
    socket_.binary(true);
    socket_.handshake("127.0.0.1", "/tls");
    tls_.handshake(asio::ssl::stream_base::client);
  }

  std::string Ask(const std::string& path, const std::string& heads = "") {
    asio::write(tls_, asio::buffer("GET " + path + " HTTP/1.1\r\nHost: 127.0.0.1\r\n" + heads + "\r\n"));
    char answer[1024];
    // Reads once and takes at most 1024 bytes, which suffices for the status line that the tests
    // compare. The string is made after the read has filled the array.
    return {answer, tls_.read_some(asio::buffer(answer))};
  }

  // What the encryption needs of the connection below
  using lowest_layer_type = Page;
  using executor_type = tcp::socket::executor_type;
  Page& lowest_layer() { return *this; }
  auto get_executor() { return socket_.get_executor(); }
  // Gives whatever part of a message is there, since TLS finds the borders of its records itself.
  // Writing sends each call's buffers as one whole message.
  std::size_t read_some(const auto& buffers, error_code& error) { return socket_.read_some(buffers, error); }
  std::size_t write_some(const auto& buffers, error_code& error) { return socket_.write(buffers, error); }

 private:
  // The order of the members matters: the socket needs the context, and the TLS stream needs the
  // settings and everything that its calls to this object use, so it is made last and destroyed
  // first.
  asio::io_context context_;
  asio::ssl::context settings_{asio::ssl::context::tls_client};
  boost::beast::websocket::stream<tcp::socket> socket_{context_};
  asio::ssl::stream<Page&> tls_{*this, settings_};
};

}  // namespace

TEST_F(ServicesTest, PagesInPlainTextEncryptWhatTheySay) {
  options.address = "0.0.0.0";
  Restart();
  const std::string upgrade =
      "Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
      "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n";
  Page page(*services);
  EXPECT_THAT(page.Ask("/balancer/v1/realtime/get"), testing::StartsWith("HTTP/1.1 200"));
  EXPECT_THAT(page.Ask("/tls", upgrade), testing::StartsWith("HTTP/1.1 404")) << "once is enough";
  // Has to be the last request on this page, because after the 101 the connection speaks WebSocket
  // and no longer HTTP.
  EXPECT_THAT(page.Ask("/link" + services->Address("realtime").replace(0, 10, "/") + "/vnr", upgrade),
              testing::StartsWith("HTTP/1.1 101"));
  EXPECT_THROW(Page(*services, "http://elsewhere.example"), boost::system::system_error);
}

TEST_F(ServicesTest, TheGameOpensInPlainTextWhereNoForeignPageCanBe) {
  options.page = options.data / "page";
  std::filesystem::create_directory(options.page);
  std::ofstream(options.page / "index.html") << "<html>the game";
  std::ofstream(options.page / "secure.html") << "<html>the way to the encrypted page";
  Restart();
  clientAddress = "192.168.1.7";
  // The game opens for a private number and for a name in .local, with or without a port. A bare
  // name, other endings and a public number get the page that leads to the encrypted one, at the
  // same path.
  const std::map<std::string, bool> places = {{"192.168.1.5:8640", true}, {"ali.local:8640", true},
                                              {"ali.lan", false},         {"ali", false},
                                              {"8.8.8.8", false},         {"ali.example", false}};
  for (const auto& [place, opensGame] : places) {
    const std::string request = "GET /play/ HTTP/1.1\r\nHost: " + place + "\r\n\r\n";
    const std::string page = Client(services->Address("config")).SendRaw(request).body;
    EXPECT_THAT(page, testing::EndsWith(opensGame ? "the game" : "the way to the encrypted page")) << place;
  }
  // The variable is shared beyond this test, so it must not keep the address for the tests that
  // follow.
  clientAddress = nullptr;
}

}  // namespace veloria::server
