#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <utility>

#include "base/Error.h"
#include "base/Json.h"
#include "server/configuration/Configuration.h"

namespace veloria::server {

// A simple HTTP client that keeps its connection open. The tests use it instead of the game's own client, to check
// exactly what the server sends.
class Client {
 public:
  struct Answer {
    int status = 0;
    std::string head;
    std::string body;

    // The content of the server's answer, which it puts as a text into the JSON field "data".
    std::string Data() const { return Json::Parse(body).GetChecked("data", ""); }
  };

  // `address` is the address of one part of the server, as the server prints it when it is ready.
  explicit Client(const std::string& address) {
    const std::size_t port = address.rfind(':') + 1;
    const std::size_t slash = address.find('/', port);
    base_ = slash == address.npos ? "" : address.substr(slash);
    port_ = static_cast<std::uint16_t>(std::stoi(address.substr(port)));
    Connect();
  }
  ~Client() { close(socket_); }
  Client(const Client&) = delete;
  Client& operator=(const Client&) = delete;

  std::string token;  // the player's login token; if it is set, every request contains it
  // A key by which the server recognises a repeated request; if it is set, every request contains it.
  std::string repeatKey;
  std::string extraHeads;  // further HTTP header lines for every request, each with its line end

  Answer Send(const std::string& method, const std::string& path, const std::string& body = "") {
    std::string text = method + " " + base_ + path + " HTTP/1.1\r\nHost: 127.0.0.1\r\n" + extraHeads;
    // The server closes a connection that has been idle for 20 seconds, which a long test on a busy machine may take.
    char next;
    if (recv(socket_, &next, 1, MSG_PEEK | MSG_DONTWAIT) == 0) {
      close(socket_);
      Connect();
    }
    if (!token.empty()) text += "x-access-token: " + token + "\r\n";
    if (!repeatKey.empty()) text += "Idempotency-Key: " + repeatKey + "\r\n";
    return SendRaw(text + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
  }

  Answer SendRaw(const std::string& text) {
    Ask(text);
    return Hear();
  }
  void Ask(const std::string& text) {
    if (send(socket_, text.data(), text.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(text.size())) {
      throw Error("The connection broke while sending");
    }
  }
  Answer Hear() {
    std::string received;
    while (received.find("\r\n\r\n") == received.npos) Receive(received);
    const std::size_t end = received.find("\r\n\r\n") + 4;
    Answer answer{.status = std::stoi(received.substr(9)), .head = received.substr(0, end)};
    const std::size_t place = answer.head.find("Content-Length: ");
    const std::size_t length = place == answer.head.npos ? 0 : std::stoul(answer.head.substr(place + 16));
    while (received.size() < end + length) Receive(received);
    answer.body = received.substr(end);
    return answer;
  }
  // Returns what comes until a text is among it.
  std::string HearUntil(const std::string& text) {
    std::string received;
    while (received.find(text) == received.npos) Receive(received);
    return received;
  }

  // Registers a device and signs it in, as the game does. Returns the id of its player.
  std::string SignIn(const std::string& device) {
    token = configuration::Configuration().ProductToken();
    token = Json::Parse(Send("POST", "register/", Json(Json::Record{{"device_id", device}}).Write()).body)
                .GetChecked("jwt", "");
    return Json::Parse(Send("PUT", "login/", "{}").Data())["client_id"].As<std::string>();
  }

 private:
  void Connect() {
    sockaddr_in target{.sin_family = AF_INET, .sin_port = htons(port_)};
    target.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    if (connect(socket_, reinterpret_cast<sockaddr*>(&target), sizeof target) == 0) return;
    close(std::exchange(socket_, -1));
    throw Error("No connection");
  }
  void Receive(std::string& text) {
    char buffer[65536];
    const ssize_t count = recv(socket_, buffer, sizeof buffer, 0);
    if (count <= 0) throw Error("The connection broke while receiving");
    text.append(buffer, static_cast<std::size_t>(count));
  }

  std::string base_;
  std::uint16_t port_ = 0;
  int socket_ = -1;
};

}  // namespace veloria::server
