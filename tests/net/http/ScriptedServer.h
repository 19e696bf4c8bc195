#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <strings.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "base/MainThreadQueue.h"

namespace veloria {

// A web server for tests, on the same machine. The test decides how it answers: late, in pieces, incompletely or with
// nonsense.
class ScriptedServer {
 public:
  struct Received {
    std::string method;
    std::string path;
    std::string head;  // the header lines of the HTTP request that the test's server has received
    std::string body;
    std::string Header(std::string_view name) const {
      for (std::size_t at = 0; at < head.size(); at = head.find('\n', at) + 1) {
        const std::string line = head.substr(at, head.find('\r', at) - at);
        if (strncasecmp(line.c_str(), name.data(), name.size()) != 0 || line[name.size()] != ':') continue;
        return line.substr(std::min(line.size(), name.size() + 2));
      }
      return "";
    }
  };

  // The connection on which one request has come. It is closed when the test's function that answers the request
  // returns.
  class Line {
   public:
    Line(int socket, const std::atomic<bool>& isEnding) : socket_(socket), isEnding_(isEnding) {}
    void Send(std::string_view bytes) {
      while (!bytes.empty()) {
        const ssize_t sent = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        bytes.remove_prefix(static_cast<std::size_t>(sent));
      }
    }
    void Answer(int status, std::string_view body, std::string_view headers = "") {
      Send("HTTP/1.1 " + std::to_string(status) + " Status\r\nConnection: close\r\nContent-Length: " +
           std::to_string(body.size()) + "\r\n" + std::string(headers) + "\r\n" + std::string(body));
    }
    // Waits for so many milliseconds, or until the server is being closed.
    void Wait(int milliseconds) {
      const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
      while (!isEnding_ && std::chrono::steady_clock::now() < end) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
      }
    }

   private:
    int socket_;
    const std::atomic<bool>& isEnding_;
  };

  // Starts the server. `script` answers the requests; it runs on a thread of its own for each connection.
  explicit ScriptedServer(std::function<void(const Received&, Line&)> script) : script_(std::move(script)) {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address);
    listen(listener_, 64);
    socklen_t size = sizeof address;
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    acceptor_ = std::thread([this] { Accept(); });
  }

  ~ScriptedServer() {
    isEnding_ = true;
    acceptor_.join();
    for (std::thread& one : connections_) one.join();
    close(listener_);
  }

  std::string Url(std::string_view path = "/") const {
    return "http://127.0.0.1:" + std::to_string(port_) + std::string(path);
  }
  // All requests that have come so far.
  std::vector<Received> Requests() const {
    std::scoped_lock lock(mutex_);
    return requests_;
  }

 private:
  bool IsReadable(int socket) const {
    pollfd poll{socket, POLLIN, 0};
    while (!isEnding_) {
      if (::poll(&poll, 1, 5) > 0) return true;
    }
    return false;
  }

  void Accept() {
    while (IsReadable(listener_)) {
      const int socket = accept(listener_, nullptr, nullptr);
      if (socket >= 0) connections_.emplace_back([this, socket] { Serve(socket); });
    }
  }

  void Serve(int socket) {
    Received received;
    std::string text;
    std::size_t headEnd = std::string::npos;
    std::size_t length = 0;
    while (headEnd == std::string::npos || text.size() < headEnd + 4 + length) {
      char block[65536];
      const ssize_t size = IsReadable(socket) ? recv(socket, block, sizeof block, 0) : 0;
      if (size <= 0) break;
      text.append(block, static_cast<std::size_t>(size));
      if (headEnd != std::string::npos || (headEnd = text.find("\r\n\r\n")) == std::string::npos) continue;
      const std::size_t lineEnd = text.find("\r\n");
      const std::size_t space = text.find(' ');
      received.method = text.substr(0, space);
      received.path = text.substr(space + 1, text.find(' ', space + 1) - space - 1);
      received.head = text.substr(lineEnd + 2, headEnd - lineEnd);
      length = std::strtoul(received.Header("Content-Length").c_str(), nullptr, 10);
    }
    if (headEnd != std::string::npos) {
      received.body = text.substr(headEnd + 4);
      {
        std::scoped_lock lock(mutex_);
        requests_.push_back(received);
      }
      Line line(socket, isEnding_);
      script_(received, line);
    }
    shutdown(socket, SHUT_WR);
    close(socket);
  }

  std::function<void(const Received&, Line&)> script_;
  int listener_ = -1;
  int port_ = 0;
  std::atomic<bool> isEnding_ = false;
  std::thread acceptor_;
  std::vector<std::thread> connections_;
  mutable std::mutex mutex_;
  std::vector<Received> requests_;
};

// Runs the tasks that other threads have left for the main thread, until the condition is true. Gives false if that
// takes longer than ten seconds.
template <typename Condition>
bool DrainUntil(MainThreadQueue& queue, Condition isDone) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  while (!isDone()) {
    if (std::chrono::steady_clock::now() > end) return false;
    queue.Drain();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

}  // namespace veloria
