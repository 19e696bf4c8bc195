#pragma once

#include <functional>

// The common part of TCP and WebSocket links, which serves HTTP, too. This header is slow to compile, so only the .cpp
// files of these transports and the HTTP server's own files include it.

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/steady_timer.hpp>

#include "base/Error.h"
#include "net/transport/Link.h"

namespace veloria::net {

namespace asio = boost::asio;
using asio::ip::tcp;

using boost::system::error_code;
using Socket = asio::basic_stream_socket<tcp, asio::io_context::executor_type>;
using Acceptor = asio::basic_socket_acceptor<tcp, asio::io_context::executor_type>;

// A plain or an encrypted stream as one type, so that the large templates of the library Beast are compiled once and
// not twice.
class Stream {
 public:
  using executor_type = asio::io_context::executor_type;
  using Done = std::function<void(error_code, std::size_t)>;
  using Shaken = std::function<void(error_code)>;

  virtual ~Stream() = default;
  virtual Socket& Raw() = 0;
  virtual bool IsPlain() const = 0;
  virtual void ShakeHandsAsClient(const std::string& host, Shaken done) = 0;
  virtual void ShakeHandsAsServer(Shaken done) = 0;
  // Asks a browser for a sign of life, which it gives at any time, even while its page sleeps. Gives false if there is
  // no browser that could answer.
  virtual bool Ping(const std::function<void()>& onPong) { return false; }
  // Lets another loop serve the stream from now on. Nothing may be going on with the stream.
  void MoveTo(asio::io_context& other);

  // The libraries Asio and Beast need the names below to read from the stream and write to it.
  using lowest_layer_type = Stream;
  Stream& lowest_layer() { return *this; }
  executor_type get_executor() { return Raw().get_executor(); }
  template <typename Buffers, typename Handler>
  void async_read_some(const Buffers& buffers, Handler&& handler) {
    asio::mutable_buffer first;
    for (auto at = asio::buffer_sequence_begin(buffers); at != asio::buffer_sequence_end(buffers) && first.size() == 0;
         ++at) {
      first = *at;
    }
    ReadSome(first, Hold(std::forward<Handler>(handler)));
  }
  template <typename Buffers, typename Handler>
  void async_write_some(const Buffers& buffers, Handler&& handler) {
    WriteSome({asio::buffer_sequence_begin(buffers), asio::buffer_sequence_end(buffers)},
              Hold(std::forward<Handler>(handler)));
  }

 private:
  virtual void ReadSome(asio::mutable_buffer buffer, Done done) = 0;
  virtual void WriteSome(std::vector<asio::const_buffer> buffers, Done done) = 0;

  // Wraps a handler so that it can be copied, as std::function demands. The handlers of the library Beast can only be
  // moved.
  template <typename Handler>
  static Done Hold(Handler&& handler) {
    auto held = std::make_shared<std::decay_t<Handler>>(std::forward<Handler>(handler));
    return [held](error_code error, std::size_t count) { (*held)(error, count); };
  }
};

// Makes an encrypted stream if there are TLS settings, and otherwise a plain one.
std::unique_ptr<Stream> MakeStream(Socket socket, std::shared_ptr<asio::ssl::context> context);
// Encrypts what passes through the stream `below`.
std::unique_ptr<Stream> MakeTlsStream(std::unique_ptr<Stream> below, std::shared_ptr<asio::ssl::context> context);

// The TLS settings of a client, which check the server's certificate; null if the connection is plain. Throws Error if
// the authority's file can't be used.
std::shared_ptr<asio::ssl::context> MakeTlsClient(const LinkTarget& target);
// The TLS settings of a server. Throws Error if the files can't be used.
std::shared_ptr<asio::ssl::context> MakeTlsServer(const Certificate& certificate);

// Chooses for each client of a server whether they have to use TLS.
class TlsDoor {
 public:
  // With `isForAll`, clients on this machine use TLS, too.
  TlsDoor(const Certificate& certificate, bool isForAll)
      : context_(isForAll || !certificate.file.empty() ? MakeTlsServer(certificate) : nullptr), isForAll_(isForAll) {}
  // The TLS settings for this client; null if they use plain text.
  std::shared_ptr<asio::ssl::context> For(const Socket& client) const;

 private:
  std::shared_ptr<asio::ssl::context> context_;
  bool isForAll_;
};

// Settings for each client of a server. `mostUnread` is how many bytes the system keeps for a client who doesn't read
// them. It closes the connection if they have taken nothing for a while.
void Tame(Socket& client, int mostUnread);

// Accepts connections, and passes on the socket of each one until the listener is destroyed.
std::unique_ptr<Listener> ListenForSockets(Loop& loop, const ListenOptions& options,
                                           std::function<void(Socket)> accepted);

std::string NameOf(const Socket& socket);
// Whether the program at the other end runs on this machine.
bool IsFromHere(const Socket& socket);
// Whether somebody on the internet has reached this machine by a public number of its own. Whom a router leads here is
// welcome, since its owner has opened that way.
bool IsFromInternet(const Socket& socket);

}  // namespace veloria::net
