/*
 * Prepares TLS contexts for clients and servers, and accepts TCP sockets for the transports built
 * on them. A listener shares its state with the handlers that are still pending, so these may run
 * after it is gone. The callback `accepted` doubles as the sign that the listener still exists:
 * each handler looks at it before going on.
 */
#include "net/transport/Stream.h"

#include "base/Log.h"

namespace veloria::net {

std::shared_ptr<asio::ssl::context> MakeTlsClient(const std::string& authorityFile, bool isOnlyTls12) {
  auto context = std::make_shared<asio::ssl::context>(asio::ssl::context::tls_client);
  SSL_CTX_set_min_proto_version(context->native_handle(), TLS1_2_VERSION);
  // With the minimum set above, this leaves exactly TLS 1.2.
  if (isOnlyTls12) SSL_CTX_set_max_proto_version(context->native_handle(), TLS1_2_VERSION);
  context->set_default_verify_paths();
  if (!authorityFile.empty()) context->load_verify_file(authorityFile);
  return context;
}

std::shared_ptr<asio::ssl::context> MakeTlsServer(const ListenOptions& options) {
  try {
    auto context = std::make_shared<asio::ssl::context>(asio::ssl::context::tls_server);
    SSL_CTX_set_min_proto_version(context->native_handle(), TLS1_2_VERSION);
    context->use_certificate_chain_file(options.certificateFile);
    context->use_private_key_file(options.keyFile, asio::ssl::context::pem);
    return context;
  } catch (const boost::system::system_error& error) {
    throw Error("The certificate \"" + options.certificateFile + "\" can't be used: " + error.what());
  }
}

std::string NameOf(const tcp::socket& socket) {
  // The other side may already be gone, and without `error` the call below would throw.
  boost::system::error_code error;
  const tcp::endpoint peer = socket.remote_endpoint(error);
  return error ? "somebody" : peer.address().to_string() + ":" + std::to_string(peer.port());
}

namespace {

class SocketListener final : public Listener {
 public:
  SocketListener(Loop& loop, const ListenOptions& options, std::function<void(tcp::socket)> accepted)
      : state_(std::make_shared<State>(loop.Context(), std::move(accepted))) {
    try {
      const tcp::endpoint place(asio::ip::make_address(options.address), options.port);
      state_->acceptor.open(place.protocol());
      // Has to come between opening and binding. It lets a restarted server take its port again
      // while old connections linger there.
      state_->acceptor.set_option(tcp::acceptor::reuse_address(true));
      state_->acceptor.bind(place);
      state_->acceptor.listen();
      // For port 0 the system chooses a port, so the real one has to be asked for.
      port_ = state_->acceptor.local_endpoint().port();
    } catch (const boost::system::system_error& error) {
      throw Error("Can't listen on " + options.address + ":" + std::to_string(options.port) + ": " + error.what());
    }
    // Can't move into the constructor of `State`, since `shared_from_this` works only once a
    // shared pointer owns the object.
    state_->Wait();
  }

  ~SocketListener() override {
    boost::system::error_code ignored;
    // Cleared before the acceptor and the timer are cancelled: their handlers still run later on
    // the loop, find no callback and stop. No lock protects this, so it has to happen on the
    // loop's thread.
    state_->accepted = nullptr;
    state_->acceptor.close(ignored);
    state_->pause.cancel();
  }

  std::uint16_t Port() const override { return port_; }

 private:
  struct State : std::enable_shared_from_this<State> {
    State(asio::io_context& context, std::function<void(tcp::socket)> accepted)
        : acceptor(context), pause(context), accepted(std::move(accepted)) {}

    void Wait() {
      acceptor.async_accept([self = shared_from_this()](boost::system::error_code error, tcp::socket socket) {
        // Comes before the look at `error`, since closing the acceptor also gives an error, which
        // would otherwise be logged and start a pause.
        if (!self->accepted) return;
        if (error) return self->Pause(error.message());
        boost::system::error_code ignored;
        // Small messages leave at once instead of being gathered into larger packets.
        socket.set_option(tcp::no_delay(true), ignored);
        self->accepted(std::move(socket));
        // Asked again because the callback may have been cleared during the call.
        if (self->accepted) self->Wait();
      });
    }

    // Out of file handles, most likely: trying again at once would only burn the processor.
    void Pause(const std::string& why) {
      log::Warning("Can't accept links for a moment: " + why);
      pause.expires_after(std::chrono::milliseconds(200));
      // The error code doesn't matter, as a cancelled pause is recognised by the missing callback.
      pause.async_wait([self = shared_from_this()](boost::system::error_code) {
        if (self->accepted) self->Wait();
      });
    }

    tcp::acceptor acceptor;
    asio::steady_timer pause;
    std::function<void(tcp::socket)> accepted;
  };

  std::shared_ptr<State> state_;
  std::uint16_t port_ = 0;
};

}  // namespace

std::unique_ptr<Listener> ListenForSockets(Loop& loop, const ListenOptions& options,
                                           std::function<void(tcp::socket)> accepted) {
  return std::make_unique<SocketListener>(loop, options, std::move(accepted));
}

}  // namespace veloria::net
