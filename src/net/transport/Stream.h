#pragma once

// What the TCP and the WebSocket links share. Heavy: only for the .cpp files of these transports.

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/steady_timer.hpp>

#include "base/Error.h"
#include "net/transport/Link.h"

namespace veloria::net {

namespace asio = boost::asio;
using asio::ip::tcp;

using PlainStream = tcp::socket;
using TlsStream = asio::ssl::stream<tcp::socket>;

// The settings of a client that checks the server's certificate.
std::shared_ptr<asio::ssl::context> MakeTlsClient(const std::string& authorityFile, bool isOnlyTls12);
// Throws Error when the files can't be used.
std::shared_ptr<asio::ssl::context> MakeTlsServer(const ListenOptions& options);

// Hands every accepted socket on, until it is destroyed.
std::unique_ptr<Listener> ListenForSockets(Loop& loop, const ListenOptions& options,
                                           std::function<void(tcp::socket)> accepted);

std::string NameOf(const tcp::socket& socket);

// The stream with its TLS settings, which have to live as long.
template <typename Stream>
struct Secured;

template <>
struct Secured<PlainStream> {
  Secured(tcp::socket socket, std::shared_ptr<asio::ssl::context>) : stream(std::move(socket)) {}
  tcp::socket& Socket() { return stream; }

  template <typename Done>
  void ShakeHandsAsClient(const std::string&, Done done) {
    done(boost::system::error_code());
  }
  template <typename Done>
  void ShakeHandsAsServer(Done done) {
    done(boost::system::error_code());
  }

  PlainStream stream;
};

template <>
struct Secured<TlsStream> {
  Secured(tcp::socket socket, std::shared_ptr<asio::ssl::context> context)
      : context(std::move(context)), stream(std::move(socket), *this->context) {}
  tcp::socket& Socket() { return stream.next_layer(); }

  template <typename Done>
  void ShakeHandsAsClient(const std::string& host, Done done) {
    stream.set_verify_mode(asio::ssl::verify_peer);
    stream.set_verify_callback(asio::ssl::host_name_verification(host));
    if (boost::system::error_code notAddress; asio::ip::make_address(host, notAddress), notAddress) {
      SSL_set_tlsext_host_name(stream.native_handle(), host.c_str());
    }
    stream.async_handshake(TlsStream::client, std::move(done));
  }
  template <typename Done>
  void ShakeHandsAsServer(Done done) {
    stream.async_handshake(TlsStream::server, std::move(done));
  }

  std::shared_ptr<asio::ssl::context> context;
  TlsStream stream;
};

}  // namespace veloria::net
