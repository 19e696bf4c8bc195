#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace veloria::abuse {

using std::chrono::milliseconds;

// A connection to a port of this machine, on which one may say anything. It never waits longer than it is told.
class Line {
 public:
  explicit Line(std::uint16_t port);
  ~Line();
  Line(const Line&) = delete;
  Line& operator=(const Line&) = delete;

  // Gives false if the other side takes no more in this time, or has hung up. Then a part may have been said.
  bool Say(std::string_view bytes, milliseconds patience = milliseconds(200));
  // Returns what comes next; empty if nothing does in this time, or ever will.
  std::string Hear(milliseconds patience);
  // Returns everything up to a text; empty if that doesn't come.
  std::string HearUntil(std::string_view text, milliseconds patience);
  bool IsOpen() const;
  // Says that nothing more will come, but stays.
  void SayFarewell();
  // Leaves without a word, so that the other side hears an error.
  void Break();

 private:
  int socket_;
};

}  // namespace veloria::abuse
