#pragma once

#include "engine/World.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// How long the server has had to answer something. On a silent link no time passes, and after it all begins anew.
class HeardTime {
 public:
  explicit HeardTime(const RevavIzodaroRealTime& service) : service_(service), heard_(service.LastServerTime()) {}

  // Once a frame; returns seconds.
  float Step() {
    const auto heard = service_.LastServerTime();
    silence_ = std::exchange(heard_, heard) == heard ? silence_ + Time::DeltaTime() : 0;
    const bool isSilent = silence_ >= longestSilence || !service_.IsConnected();
    wasSilent_ |= isSilent;
    return time_ = isSilent ? 0 : time_ + Time::DeltaTime();
  }

  // Seconds since the server's last word.
  float Silence() const { return silence_; }
  // Whether the link was silent or lost at any time since the beginning. What was said then may never have arrived.
  bool WasSilent() const { return wasSilent_; }

 private:
  static constexpr float longestSilence = 3;  // somewhat longer than from ping to ping

  const RevavIzodaroRealTime& service_;
  std::chrono::system_clock::time_point heard_;
  float silence_ = 0;
  bool wasSilent_ = false;
  float time_ = 0;
};

}  // namespace veloria
