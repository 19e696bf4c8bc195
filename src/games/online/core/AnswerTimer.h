#pragma once

#include "engine/World.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// Measures how long the server has been taking to answer a request. Time in which the connection is interrupted doesn't
// count: the timer then starts again at 0.
class AnswerTimer {
 public:
  explicit AnswerTimer(const RevavIzodaroRealTime& service) : service_(service), heard_(service.LastServerTime()) {}

  // Advances the timer; called once a frame. Returns the seconds that the server has had for its answer so far.
  float Step() {
    const auto heard = service_.LastServerTime();
    silence_ = std::exchange(heard_, heard) == heard ? silence_ + Time::DeltaTime() : 0;
    const bool isSilent = silence_ >= longestSilence || !service_.IsConnected();
    wasSilent_ |= isSilent;
    return time_ = isSilent ? 0 : time_ + Time::DeltaTime();
  }

  // How many seconds ago the last message came from the server, whatever it was about.
  float Silence() const { return silence_; }
  // Whether the connection was interrupted since this timer was created. If so, the server may not have received the
  // request.
  bool WasSilent() const { return wasSilent_; }

 private:
  // After this many seconds without any message, the connection counts as interrupted.
  static constexpr float longestSilence = 3;

  const RevavIzodaroRealTime& service_;
  std::chrono::system_clock::time_point heard_;
  float silence_ = 0;
  bool wasSilent_ = false;
  float time_ = 0;
};

}  // namespace veloria
