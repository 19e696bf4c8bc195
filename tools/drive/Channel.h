#pragma once

#include <optional>
#include <string>

namespace veloria {

// One end of the connection between the test driver, which runs a test script, and the process in which one player's
// game runs.
class Channel {
 public:
  enum class Kind : char {
    Order = 'o',  // from the driver to a game: run this line of the test script
    // From the driver to a game: run this line of the script, while the other players' games stand still.
    OrderAlone = 'a',
    // From the driver to a game: run one frame; from a game to the driver: let the other games run one.
    Frame = 'f',
    Leave = 'l',   // from the driver to a game: end your process
    Done = 'd',    // answer: the order was carried out
    Failed = 'x',  // answer: the order has failed, with the reason
  };
  struct Message {
    Kind kind = Kind::Done;
    std::string text;
  };

  Channel() = default;
  Channel(Channel&& other) noexcept : socket_(std::exchange(other.socket_, -1)) {}
  Channel& operator=(Channel&& other) noexcept {
    std::swap(socket_, other.socket_);
    return *this;
  }
  ~Channel();

  static std::pair<Channel, Channel> MakePair();

  void Send(Kind kind, const std::string& text = {});
  // Waits for the next message. Gives nothing if the process at the other end has ended.
  std::optional<Message> Receive();

 private:
  int socket_ = -1;
};

}  // namespace veloria
