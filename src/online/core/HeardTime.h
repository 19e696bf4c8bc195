#pragma once

#include "engine/World.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// How long the server has had to answer something. On a silent link no time passes, and after it all begins anew.
class HeardTime {
 public:
  explicit HeardTime(const RevavIzodaroRealTime& service) : service_(service) {}

  // Once a frame; returns seconds.
  float Step() {
    constexpr float longestSilence = 3;  // somewhat longer than from ping to ping
    const auto heard = service_.LastServerTime();
    silence_ = std::exchange(heard_, heard) == heard ? silence_ + Time::DeltaTime() : 0;
    const bool isHeard = service_.IsConnected() && silence_ < longestSilence;
    return time_ = isHeard ? time_ + Time::DeltaTime() : 0;
  }

 private:
  const RevavIzodaroRealTime& service_;
  std::chrono::system_clock::time_point heard_;
  float silence_ = 0;
  float time_ = 0;
};

}  // namespace veloria
