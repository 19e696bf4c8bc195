#include "net/transport/Stream.h"

#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <filesystem>
#include <mutex>

#include "base/KnownHost.h"
#include "base/Log.h"
#include "base/WebAddress.h"

namespace veloria::net {

std::shared_ptr<asio::ssl::context> MakeTlsClient(const LinkTarget& target) {
  const std::string& authorityFile = target.authorityFile;
  const bool isOnlyTls12 = target.protocol == ConnectionProtocol::TcpSecure;
  const bool isSecure = isOnlyTls12 || target.protocol == ConnectionProtocol::WebSocketSecure;
  // The host may call their own machine by its name. If that leads to 127.0.1.1, the services expect plain text.
  if (!isSecure && (!KnownHost::IsAt(target.name) || IsThisMachine(target.host))) return nullptr;
  try {
    auto context = std::make_shared<asio::ssl::context>(asio::ssl::context::tls_client);
    SSL_CTX_set_min_proto_version(context->native_handle(), TLS1_2_VERSION);
    if (isOnlyTls12) SSL_CTX_set_max_proto_version(context->native_handle(), TLS1_2_VERSION);
    if (KnownHost::HasKey(target.name)) {
      KnownHost::Guard(context->native_handle());
      return context;
    }
    context->set_default_verify_paths();
    if (!authorityFile.empty()) context->load_verify_file(authorityFile);
    return context;
  } catch (const boost::system::system_error& error) {
    throw Error("The authority \"" + authorityFile + "\" can't be used: " + error.what());
  }
}

namespace {

void Show(asio::ssl::context& context, const std::string& file, const std::string& keyFile) {
  try {
    context.use_certificate_chain_file(file);
    context.use_private_key_file(keyFile, asio::ssl::context::pem);
  } catch (const boost::system::system_error& error) {
    throw Error("The certificate \"" + file + "\" can't be used: " + error.what());
  }
}

// An authority's certificate, which is renewed every few weeks while the services run.
class VouchedCertificate {
 public:
  explicit VouchedCertificate(const Certificate& files) : files_(files) { Renew(); }

  // Shows the client the certificate that lies there now, or else the last one that could be read.
  void ShowTo(SSL* client) {
    const std::lock_guard lock(mutex_);
    Renew();
    if (shown_) SSL_set_SSL_CTX(client, shown_->native_handle());
  }

 private:
  using Times = std::array<std::filesystem::file_time_type, 2>;

  void Renew() {
    std::error_code gone;
    const Times times = {std::filesystem::last_write_time(files_.publicFile, gone),
                         std::filesystem::last_write_time(files_.publicKeyFile, gone)};
    if (std::exchange(read_, times) == times) return;
    log::Guard("An authority's certificate", [this] {
      auto next = std::make_unique<asio::ssl::context>(asio::ssl::context::tls_server);
      Show(*next, files_.publicFile, files_.publicKeyFile);
      shown_ = std::move(next);
    });
    ERR_clear_error();  // otherwise the client's handshake would end with an error of the file
  }

  const Certificate files_;
  std::mutex mutex_;
  Times read_;
  std::unique_ptr<asio::ssl::context> shown_;  // only holds the certificate
};

struct ServerSettings {
  asio::ssl::context own{asio::ssl::context::tls_server};
  std::optional<VouchedCertificate> vouched;
};

// The places in which OpenSSL keeps the socket of each client, and how often they have asked for new keys.
int SocketPlace() {
  static const int place = SSL_get_ex_new_index(0, nullptr, nullptr, nullptr, nullptr);
  return place;
}
int KeysPlace() {
  static const int place = SSL_get_ex_new_index(0, nullptr, nullptr, nullptr, nullptr);
  return place;
}

// Called by OpenSSL for each message of its own. Clients need new keys after many gigabytes. Since they cost the server
// much more than the client, whoever asks again and again is cut off.
void CountNewKeys(int isOwn, int, int kind, const void* message, std::size_t size, SSL* client, void*) {
  constexpr std::intptr_t most = 10;
  const bool isRequest = !isOwn && kind == SSL3_RT_HANDSHAKE && size > 0 &&
                         *static_cast<const std::uint8_t*>(message) == SSL3_MT_KEY_UPDATE;
  if (!isRequest) return;
  const auto count = reinterpret_cast<std::intptr_t>(SSL_get_ex_data(client, KeysPlace())) + 1;
  SSL_set_ex_data(client, KeysPlace(), reinterpret_cast<void*>(count));
  auto* const socket = static_cast<Socket*>(SSL_get_ex_data(client, SocketPlace()));
  if (count > most) shutdown(socket->native_handle(), SHUT_RDWR);
}

bool IsPublic(const tcp::endpoint& place) { return !IsInOwnNetwork("https://" + place.address().to_string()); }

// Called by OpenSSL when a client's greeting has come. Clients tell the name by which they call the server, but no
// number. Then it was a public one if the client comes from outside, or has reached a public address.
int ChooseCertificate(SSL* client, int*, void* vouched) {
  const char* const name = SSL_get_servername(client, TLSEXT_NAMETYPE_host_name);
  const auto& socket = *static_cast<const Socket*>(SSL_get_ex_data(client, SocketPlace()));
  error_code gone;
  const bool isPublic = name ? !IsInOwnNetwork("https://" + std::string(name))
                             : IsPublic(socket.remote_endpoint(gone)) || IsPublic(socket.local_endpoint(gone));
  if (isPublic) static_cast<VouchedCertificate*>(vouched)->ShowTo(client);
  return SSL_TLSEXT_ERR_OK;
}

}  // namespace

std::shared_ptr<asio::ssl::context> MakeTlsServer(const Certificate& certificate) {
  auto settings = std::make_shared<ServerSettings>();
  SSL_CTX* const own = settings->own.native_handle();
  SSL_CTX_set_min_proto_version(own, TLS1_2_VERSION);
  SSL_CTX_set_options(own, SSL_OP_NO_RENEGOTIATION | SSL_OP_IGNORE_UNEXPECTED_EOF);
  SSL_CTX_set_mode(own, SSL_MODE_RELEASE_BUFFERS);
  // A greeting by one of the other curves costs the server up to ten times as much, and strangers may send many.
  SSL_CTX_set1_groups_list(own, "X25519:P-256");
  SSL_CTX_set_msg_callback(own, CountNewKeys);
  Show(settings->own, certificate.file, certificate.keyFile);
  if (!certificate.publicFile.empty()) {
    settings->vouched.emplace(certificate);
    SSL_CTX_set_tlsext_servername_callback(own, ChooseCertificate);
    SSL_CTX_set_tlsext_servername_arg(own, &*settings->vouched);
  }
  return {settings, &settings->own};
}

std::shared_ptr<asio::ssl::context> TlsDoor::For(const Socket& client) const {
  return isForAll_ || !IsFromHere(client) ? context_ : nullptr;
}

void Tame(Socket& client, int mostUnread) {
  // Longer than any of the servers waits for the answer to a ping.
  constexpr int longestStandstill = 45'000;  // in milliseconds
  error_code gone;
  client.set_option(tcp::no_delay(true), gone);
  client.set_option(tcp::socket::send_buffer_size(mostUnread), gone);
  client.set_option(asio::detail::socket_option::integer<IPPROTO_TCP, TCP_USER_TIMEOUT>(longestStandstill), gone);
}

std::string NameOf(const Socket& socket) {
  boost::system::error_code error;
  const tcp::endpoint peer = socket.remote_endpoint(error);
  return error ? "somebody" : peer.address().to_string() + ":" + std::to_string(peer.port());
}

bool IsFromHere(const Socket& socket) {
  error_code gone;
  return socket.remote_endpoint(gone).address().is_loopback();
}

bool IsFromInternet(const Socket& socket) {
  error_code gone;
  const tcp::endpoint caller = socket.remote_endpoint(gone), called = socket.local_endpoint(gone);
  return caller.address() != called.address() && IsPublic(caller) && IsPublic(called);
}

namespace {

// Tells Asio that the step after a read or write continues the stream's work. The same thread then does it, which is
// faster than to wake another one. All steps run where the stream is served, even those that TLS adds.
struct Continuation {
  using executor_type = Stream::executor_type;
  executor_type executor;
  Stream::Done done;
  executor_type get_executor() const { return executor; }
  void operator()(error_code error, std::size_t count) const { done(error, count); }
  friend bool asio_handler_is_continuation(Continuation*) { return true; }
};

class PlainStream final : public Stream {
 public:
  explicit PlainStream(Socket socket) : socket_(std::move(socket)) {}
  Socket& Raw() override { return socket_; }
  bool IsPlain() const override { return true; }
  void ShakeHandsAsClient(const std::string&, Shaken done) override { done({}); }
  void ShakeHandsAsServer(Shaken done) override { done({}); }

 private:
  void ReadSome(asio::mutable_buffer buffer, Done done) override {
    socket_.async_read_some(buffer, Continuation{get_executor(), std::move(done)});
  }
  void WriteSome(std::vector<asio::const_buffer> buffers, Done done) override {
    socket_.async_write_some(buffers, Continuation{get_executor(), std::move(done)});
  }

  Socket socket_;
};

class TlsStream final : public Stream {
 public:
  TlsStream(std::unique_ptr<Stream> below, std::shared_ptr<asio::ssl::context> context)
      : context_(std::move(context)), below_(std::move(below)), stream_(*below_, *context_) {}
  Socket& Raw() override { return below_->Raw(); }
  bool IsPlain() const override { return false; }
  bool Ping(const std::function<void()>& onPong) override { return below_->Ping(onPong); }

  void ShakeHandsAsClient(const std::string& host, Shaken done) override {
    stream_.set_verify_mode(asio::ssl::verify_peer);
    stream_.set_verify_callback(asio::ssl::host_name_verification(host));
    error_code notAddress;
    asio::ip::make_address(host, notAddress);
    if (notAddress) SSL_set_tlsext_host_name(stream_.native_handle(), host.c_str());
    stream_.async_handshake(asio::ssl::stream_base::client, std::move(done));
  }
  void ShakeHandsAsServer(Shaken done) override {
    SSL_set_ex_data(stream_.native_handle(), SocketPlace(), &Raw());
    below_->ShakeHandsAsServer([this, done = std::move(done)](error_code error) {
      error ? done(error) : stream_.async_handshake(asio::ssl::stream_base::server, done);
    });
  }

 private:
  void ReadSome(asio::mutable_buffer buffer, Done done) override {
    stream_.async_read_some(buffer, Continuation{get_executor(), std::move(done)});
  }
  void WriteSome(std::vector<asio::const_buffer> buffers, Done done) override {
    stream_.async_write_some(buffers, Continuation{get_executor(), std::move(done)});
  }

  // The TLS settings; kept here because the encrypted stream uses them until it is destroyed.
  std::shared_ptr<asio::ssl::context> context_;
  const std::unique_ptr<Stream> below_;
  asio::ssl::stream<Stream&> stream_;
};

// How many bytes may be on their way to a client who stays connected.
constexpr int mostUnreadOfLink = 64 * 1024;

class SocketListener final : public Listener {
 public:
  SocketListener(Loop& loop, const ListenOptions& options, std::function<void(Socket)> accepted)
      : state_(std::make_shared<State>(loop.Context(), std::move(accepted))) {
    try {
      const tcp::endpoint place(asio::ip::make_address(options.address), options.port);
      state_->acceptor.open(place.protocol());
      state_->acceptor.set_option(Acceptor::reuse_address(true));
      state_->acceptor.bind(place);
      state_->acceptor.listen();
      port_ = state_->acceptor.local_endpoint().port();
    } catch (const boost::system::system_error& error) {
      throw Error("Can't listen on " + options.address + ":" + std::to_string(options.port) + ": " + error.what());
    }
    state_->Wait();
  }

  ~SocketListener() override {
    boost::system::error_code ignored;
    state_->accepted = nullptr;
    state_->acceptor.close(ignored);
    state_->pause.cancel();
  }

  std::uint16_t Port() const override { return port_; }

 private:
  struct State : std::enable_shared_from_this<State> {
    State(asio::io_context& context, std::function<void(Socket)> accepted)
        : acceptor(context), pause(context), accepted(std::move(accepted)) {}

    void Wait() {
      acceptor.async_accept([self = shared_from_this()](boost::system::error_code error, Socket socket) {
        if (!self->accepted) return;
        if (error) return self->Pause(error.message());
        Tame(socket, mostUnreadOfLink);
        self->accepted(std::move(socket));
        if (self->accepted) self->Wait();
      });
    }

    // If a connection can't be accepted, the server waits a moment before it accepts the next one. Usually the process
    // has too many open files, and trying again at once would fail as well.
    void Pause(const std::string& why) {
      log::Warning("Can't accept links for a moment: " + why);
      pause.expires_after(std::chrono::milliseconds(200));
      pause.async_wait([self = shared_from_this()](boost::system::error_code) {
        if (self->accepted) self->Wait();
      });
    }

    Acceptor acceptor;
    asio::steady_timer pause;
    std::function<void(Socket)> accepted;
  };

  std::shared_ptr<State> state_;
  std::uint16_t port_ = 0;
};

}  // namespace

void Stream::MoveTo(asio::io_context& other) {
  Socket& socket = Raw();
  socket = Socket(other, tcp::v4(), socket.release());
}

std::unique_ptr<Stream> MakeStream(Socket socket, std::shared_ptr<asio::ssl::context> context) {
  auto plain = std::make_unique<PlainStream>(std::move(socket));
  return context ? MakeTlsStream(std::move(plain), std::move(context)) : std::move(plain);
}

std::unique_ptr<Stream> MakeTlsStream(std::unique_ptr<Stream> below, std::shared_ptr<asio::ssl::context> context) {
  return std::make_unique<TlsStream>(std::move(below), std::move(context));
}

std::unique_ptr<Listener> ListenForSockets(Loop& loop, const ListenOptions& options,
                                           std::function<void(Socket)> accepted) {
  return std::make_unique<SocketListener>(loop, options, std::move(accepted));
}

}  // namespace veloria::net
