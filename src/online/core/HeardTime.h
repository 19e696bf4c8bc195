#pragma once

#include "engine/World.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// Measures how long the server has had to answer a request. While the connection is silent the timer stands at zero,
// and it starts again after that.
class HeardTime {
 public:
  explicit HeardTime(const RevavIzodaroRealTime& service) : service_(service), heard_(service.LastServerTime()) {}

  // Advances the timer; called once a frame. Returns the seconds that the server has had for its answer so far.
  float Step() {
    const auto heard = service_.LastServerTime();
    silence_ = std::exchange(heard_, heard) == heard ? silence_ + Time::DeltaTime() : 0;
    const bool isSilent = silence_ >= longestSilence || !service_.IsConnected();
    wasSilent_ |= isSilent;
    return time_ = isSilent ? 0 : time_ + Time::DeltaTime();
  }

  // The seconds since the last message of any kind has come from the server.
  float Silence() const { return silence_; }
  // Whether the connection was silent or lost at any time since the timer was started, so that a request may never have
  // reached the server.
  bool WasSilent() const { return wasSilent_; }

 private:
  static constexpr float longestSilence = 3;  // seconds without a message after which the connection counts as silent

  const RevavIzodaroRealTime& service_;
  std::chrono::system_clock::time_point heard_;
  float silence_ = 0;
  bool wasSilent_ = false;
  float time_ = 0;
};

}  // namespace veloria
