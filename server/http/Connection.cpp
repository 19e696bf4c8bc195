#include "server/http/Connection.h"

#include <fcntl.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/Log.h"
#include "base/SeldomLog.h"
#include "server/http/Packing.h"
#include "server/http/Range.h"
#include "server/http/Target.h"

namespace veloria::server {

namespace {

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
    log::WriteSeldom(log::Level::Error, std::string("A request failed: ") + failure.what());
    return {.status = 500};
  }
}

}  // namespace

Connection::Connection(int socket, SSL_CTX* tls, bool isFromHere, const HttpServer::Handler& handler,
                       std::chrono::milliseconds patience)
    : socket_(socket), tls_(tls), isFromHere_(isFromHere), hasBegun_(!tls), handler_(handler), patience_(patience) {
  Expect();
}

Connection::~Connection() {
  if (file_ >= 0) close(file_);
  SSL_free(secure_);
  close(socket_);
}

bool Connection::Begin() {
  constexpr char tlsHandshake = 0x16;
  char first = 0;
  const ssize_t count = recv(socket_, &first, 1, MSG_PEEK | MSG_DONTWAIT);
  if (count == 0) errno = ECONNRESET;
  if (count <= 0) return false;
  hasBegun_ = true;
  if (first != tlsHandshake) return true;
  secure_ = SSL_new(tls_);
  SSL_set_fd(secure_, socket_);
  SSL_set_accept_state(secure_);
  return true;
}

ssize_t Connection::ReadSome(char* bytes, std::size_t size) {
  if (!secure_) return recv(socket_, bytes, size, MSG_DONTWAIT);
  ERR_clear_error();
  return Explain(SSL_read(secure_, bytes, static_cast<int>(size)));
}

ssize_t Connection::WriteSome(const char* bytes, std::size_t size) {
  if (!secure_) return send(socket_, bytes, size, MSG_DONTWAIT | MSG_NOSIGNAL);
  ERR_clear_error();
  return Explain(SSL_write(secure_, bytes, static_cast<int>(std::min(size, pieceSize))));
}

ssize_t Connection::Explain(int result) const {
  const int reason = SSL_get_error(secure_, result);
  const bool mustWait = reason == SSL_ERROR_WANT_READ || reason == SSL_ERROR_WANT_WRITE;
  if (result <= 0) errno = mustWait ? EAGAIN : ECONNRESET;
  return result;
}

void Connection::Expect() {
  deadline_ = Clock::now() + patience_;
  received_ = 0;
}

Connection::Waits Connection::Continue() {
  if (!hasBegun_ && !Begin()) return errno == EAGAIN ? Waits::ForInput : Waits::Over;
  bool hasAnswered = false;
  while (true) {
    if (!Write()) return errno == EAGAIN ? Waits::ForSpace : Waits::Over;
    if (isLast_ && !isClosing_) {
      isClosing_ = true;
      deadline_ = Clock::now() + longestFarewell;
      if (secure_) SSL_shutdown(secure_);
      shutdown(socket_, SHUT_WR);
    }
    if (!isClosing_) {
      // After an answer, other connections get their turn before this client's next request is handled.
      if (hasAnswered && !reader_.IsEmpty()) return Waits::ForOthers;
      if (auto request = reader_.Next()) {
        Answer(*request);
        hasAnswered = true;
        continue;
      }
      if (reader_.Refusal() != 0) {
        isLast_ = true;
        Prepare({.status = reader_.Refusal()});
        continue;
      }
      // Answers "100 Continue" when the client has announced a large request, since some clients otherwise wait for a
      // second before they send the rest of it.
      if (reader_.AsksForLeave()) {
        text_ = "HTTP/1.1 100 Continue\r\n\r\n";
        continue;
      }
    }
    if (!Receive()) return errno == EAGAIN ? Waits::ForInput : Waits::Over;
  }
}

bool Connection::Receive() {
  char bytes[16 * 1024];
  // What comes after the farewell is thrown away, and needn't be decrypted.
  const ssize_t count = isClosing_ ? recv(socket_, bytes, sizeof bytes, MSG_DONTWAIT) : ReadSome(bytes, sizeof bytes);
  if (count == 0) errno = ECONNRESET;
  if (count <= 0) return false;
  if (isClosing_) return true;
  reader_.Add({bytes, static_cast<std::size_t>(count)});
  // The client gets new time for each further 64 KiB of its request, so a large upload may take as long as it needs.
  received_ += static_cast<std::size_t>(count);
  if (received_ >= pieceSize) Expect();
  return true;
}

void Connection::Answer(HttpRequest& request) {
  deadline_ = Clock::time_point::max();
  request.isReadableByOthers = !secure_ && !isFromHere_;
  const std::string range =
      request.method == Method::Get && request.Header("if-range").empty() ? request.Header("range") : "";
  isLast_ = !reader_.KeepsAlive() || request.method == Method::Other;
  Prepare(Run(handler_, request), range);
  Expect();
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
  text_ = "HTTP/1.1 " + std::to_string(response.status) + " \r\nContent-Type: " + response.type +
          (response.isPacked ? "\r\nContent-Encoding: gzip" : "") +
          "\r\nContent-Length: " + std::to_string(part.end - part.begin) + place +
          "\r\nAccept-Ranges: bytes\r\nConnection: " + (isLast_ ? "close" : "keep-alive") + "\r\n\r\n";
  if (file_ < 0) text_.append(response.body, part.begin, part.end - part.begin);
  filePlace_ = static_cast<std::int64_t>(part.begin);
  fileEnd_ = static_cast<std::int64_t>(part.end);
}

bool Connection::Write() {
  while (sent_ < text_.size() || ReadPiece()) {
    const ssize_t count = WriteSome(text_.data() + sent_, text_.size() - sent_);
    if (count <= 0) return false;
    sent_ += static_cast<std::size_t>(count);
    Expect();
  }
  return true;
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

void Connection::Shutdown() { shutdown(socket_, SHUT_RDWR); }

}  // namespace veloria::server
