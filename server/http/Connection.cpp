#include "server/http/Connection.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/LastingFault.h"
#include "base/Log.h"
#include "net/transport/WebSocketStream.h"
#include "server/http/Packing.h"
#include "server/http/Range.h"
#include "server/http/Target.h"

namespace veloria::server {

namespace {

namespace asio = net::asio;

constexpr std::size_t pieceSize = 64 * 1024;
// How long a connection stays open after a refusal while the client still sends: if it were closed at once, the client
// couldn't read why it was refused.
constexpr std::chrono::seconds longestFarewell(2);

HttpResponse Run(const HttpServer::Handler& handler, HttpRequest& request) {
  try {
    ReadTarget(std::string(request.path), request);
    HttpResponse response = handler(request);
    PackAnswer(request, response);
    return response;
  } catch (const BadTarget&) {
    return {.status = 400};
  } catch (const std::exception& failure) {
    log::WriteLastingFault(log::Level::Error, std::string("A request failed: ") + failure.what());
    return {.status = 500};
  }
}

std::string MachineOf(const net::Socket& client) {
  const std::string place = net::NameOf(client);
  return net::IsFromHere(client) ? "" : place.substr(0, place.rfind(':'));
}

// Waits a moment for a client's next request, which often comes as soon as the answer is there. The thread that goes on
// with it then has everything at hand. Half of the threads never wait, so that they are free for other clients.
void AwaitMore(int socket) {
  constexpr int moment = 20;  // in milliseconds
  static std::atomic<int> patientThreads = 0;
  pollfd client{socket, POLLIN, 0};
  if (++patientThreads <= HttpServer::threadCount / 2) poll(&client, 1, moment);
  --patientThreads;
}

}  // namespace

Connection::Connection(net::Socket socket, const std::shared_ptr<asio::io_context>& context,
                       const HttpServer::Handler& handler, std::chrono::milliseconds patience, const std::string& key)
    : socket_(std::move(socket)),
      context_(context),
      handle_(socket_.native_handle()),
      from_(MachineOf(socket_)),
      handler_(handler),
      patience_(patience),
      reader_(key) {
  Expect();
}

Connection::~Connection() {
  if (file_ >= 0) close(file_);
}

void Connection::Begin(std::shared_ptr<asio::ssl::context> tls) {
  tls_ = std::move(tls);
  if (!tls_) return Start(false);
  socket_.async_wait(net::Socket::wait_read, [self = shared_from_this()](net::error_code) {
    constexpr char tlsHandshake = 0x16;
    char first = 0;
    const bool isEarly = recv(self->handle_, &first, 1, MSG_PEEK | MSG_DONTWAIT) < 0 && errno == EAGAIN;
    if (isEarly) return self->Begin(self->tls_);  // sometimes Asio calls before anything has come
    self->Start(first == tlsHandshake);
  });
}

void Connection::Start(bool isEncrypted) {
  stream_ = net::MakeStream(std::move(socket_), isEncrypted ? tls_ : nullptr);
  ShakeHands();
}

void Connection::ShakeHands() {
  stream_->ShakeHandsAsServer([self = shared_from_this()](net::error_code error) {
    if (!error) self->GoOn();
  });
}

void Connection::Expect() {
  deadline_ = Clock::now() + patience_;
  received_ = 0;
}

void Connection::GoOn() {
  if (auto request = reader_.Next()) return Answer(*request);
  if (reader_.IsStrange()) return;  // ends the connection without a word
  if (reader_.Refusal() != 0) {
    isLast_ = true;
    Prepare({.status = reader_.Refusal()});
  } else if (reader_.AsksForLeave()) {
    // Some clients announce a large request, and otherwise wait for a second before they send the rest of it.
    text_ = "HTTP/1.1 100 Continue\r\n\r\n";
  } else {
    return Read();
  }
  Write();
}

void Connection::Read() {
  stream_->async_read_some(asio::buffer(bytes_), [self = shared_from_this()](net::error_code error, std::size_t count) {
    if (error) return;
    self->reader_.Add({self->bytes_.data(), count});
    // The client gets new time for each further 64 KiB of its request, so a large upload may take as long as it needs.
    self->received_ += count;
    if (self->received_ >= pieceSize) self->Expect();
    self->GoOn();
  });
}

void Connection::Answer(HttpRequest& request) {
  hasAsked_ = true;
  deadline_ = Clock::time_point::max();
  request.isPlain = stream_->IsPlain();
  request.from = from_;
  request.isReadableByOthers = request.isPlain && !from_.empty();
  net::error_code gone;
  request.port = stream_->Raw().local_endpoint(gone).port();
  const std::string range =
      request.method == Method::Get && request.Header("if-range").empty() ? request.Header("range") : "";
  isLast_ = !reader_.KeepsAlive() || request.method == Method::Other;
  HttpResponse response = Run(handler_, request);
  const bool goesOnOtherwise = response.takeOver || response.opensTls;
  // A client who has already gone on before they were answered gets a refusal.
  if (goesOnOtherwise && !reader_.IsEmpty()) response = {.status = 400};
  if (response.takeOver) return HandOver(response);
  if (response.opensTls && tls_) return OpenTls(request);
  Prepare(std::move(response), range);
  Expect();
  Write();
}

void Connection::OpenTls(const HttpRequest& request) {
  Expect();
  stream_ = net::MakeTlsStream(net::MakeWebSocketStream(std::move(stream_), request.headers), tls_);
  ShakeHands();
}

void Connection::HandOver(const HttpResponse& response) {
  // The stream needs the context in which it was made until its end, even if the HTTP server ends before.
  response.takeOver({stream_.release(), [context = context_](net::Stream* stream) { delete stream; }});
}

void Connection::Prepare(HttpResponse response, const std::string& range) {
  struct stat facts{};
  if (!response.file.empty()) {
    file_ = open(response.file.c_str(), O_RDONLY | O_CLOEXEC);
    if (file_ < 0 || fstat(file_, &facts) != 0) response = {.status = 404};
  }
  const std::uint64_t size = file_ < 0 ? response.body.size() : static_cast<std::uint64_t>(facts.st_size);
  Range part{0, size};
  std::string place;
  if (const auto wanted = response.status == 200 ? ReadRange(range, size) : std::nullopt) {
    part = *wanted;
    const bool isThere = part.begin < part.end;
    response.status = isThere ? 206 : 416;
    place = "\r\nContent-Range: bytes " +
            (isThere ? std::to_string(part.begin) + "-" + std::to_string(part.end - 1) : std::string("*")) + "/" +
            std::to_string(size);
  }
  text_ = "HTTP/1.1 " + std::to_string(response.status) + " \r\nContent-Type: " + response.type + "\r\n" +
          response.heads + (response.isPacked ? "Content-Encoding: gzip\r\n" : "") +
          "Content-Length: " + std::to_string(part.end - part.begin) + place +
          "\r\nAccept-Ranges: bytes\r\nConnection: " + (isLast_ ? "close" : "keep-alive") + "\r\n\r\n";
  if (file_ < 0) text_.append(response.body, part.begin, part.end - part.begin);
  filePlace_ = static_cast<std::int64_t>(part.begin);
  fileEnd_ = static_cast<std::int64_t>(part.end);
}

void Connection::Write() {
  if (sent_ == text_.size() && !ReadPiece()) {
    if (isLast_) return SayFarewell();
    if (reader_.IsEmpty()) AwaitMore(handle_);
    return GoOn();
  }
  stream_->async_write_some(asio::buffer(text_) + sent_,
                            [self = shared_from_this()](net::error_code error, std::size_t count) {
                              if (error) return;
                              self->sent_ += count;
                              self->Expect();
                              self->Write();
                            });
}

bool Connection::ReadPiece() {
  text_.clear();
  sent_ = 0;
  if (file_ < 0) return false;
  text_.resize(std::min(pieceSize, static_cast<std::size_t>(fileEnd_ - filePlace_)));
  const ssize_t count = pread(file_, text_.data(), text_.size(), filePlace_);
  text_.resize(static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
  filePlace_ += count;
  if (!text_.empty()) return true;
  // Ends the connection if the file has become shorter while it was sent, since the client would wait for the missing
  // rest.
  if (filePlace_ < fileEnd_) isLast_ = true;
  close(std::exchange(file_, -1));
  return false;
}

void Connection::SayFarewell() {
  deadline_ = Clock::now() + longestFarewell;
  shutdown(handle_, SHUT_WR);
  Ignore();
}

void Connection::Ignore() {
  stream_->Raw().async_read_some(asio::buffer(bytes_), [self = shared_from_this()](net::error_code error, std::size_t) {
    if (!error) self->Ignore();
  });
}

void Connection::Shutdown() { shutdown(handle_, SHUT_RDWR); }

}  // namespace veloria::server
