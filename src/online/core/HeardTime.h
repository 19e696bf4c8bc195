#pragma once

#include "engine/World.h"
#include "realtime/rooms/RevavIzodaroRealTime.h"

namespace veloria {

// Measures how long the server has had to answer something. While the link is silent no time passes, and after a
// silence the time begins anew.
class HeardTime {
 public:
  explicit HeardTime(const RevavIzodaroRealTime& service) : service_(service), heard_(service.LastServerTime()) {}

  // Called once a frame; gives the seconds that the server has had since the last call.
  float Step() {
    const auto heard = service_.LastServerTime();
    silence_ = std::exchange(heard_, heard) == heard ? silence_ + Time::DeltaTime() : 0;
    const bool isSilent = silence_ >= longestSilence || !service_.IsConnected();
    wasSilent_ |= isSilent;
    return time_ = isSilent ? 0 : time_ + Time::DeltaTime();
  }

  // The seconds since the last message of any kind has come from the server.
  float Silence() const { return silence_; }
  // Whether the link was silent or lost at any time since the measurement began, so that what was sent then may never
  // have arrived.
  bool WasSilent() const { return wasSilent_; }

 private:
  static constexpr float longestSilence = 3;  // in seconds; somewhat longer than from one ping to the next

  const RevavIzodaroRealTime& service_;
  std::chrono::system_clock::time_point heard_;
  float silence_ = 0;
  bool wasSilent_ = false;
  float time_ = 0;
};

}  // namespace veloria
