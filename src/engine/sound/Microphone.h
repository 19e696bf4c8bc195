#pragma once

#include <memory>
#include <mutex>
#include <vector>

namespace veloria {

// Records from the microphone into samples of a fixed length; once full it stays so. Silent where there is none.
class Microphone {
 public:
  static constexpr int rate = 44100;

  ~Microphone() { Stop(); }
  // False when there is no microphone.
  bool Start(float seconds);
  void Stop();
  bool IsRecording() const { return device_ != 0; }
  // Samples so far, one channel.
  std::size_t Position() const;
  std::vector<float> Samples() const;

 private:
  mutable std::mutex mutex_;
  std::vector<float> samples_;
  std::size_t length_ = 0;
  unsigned device_ = 0;
};

}  // namespace veloria
