#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <optional>

namespace veloria {

// A sound card or a microphone. When there is none yet, the sound server has ended, or somebody has pulled it out,
// another one is looked for.
class SoundDevice {
 public:
  struct Wish {
    bool isMicrophone = false;
    int rate = 0;
    int channels = 1;
    int blockLength = 1024;                                                     // frames; it may take another one
    void (*callback)(void* owner, std::uint8_t* samples, int bytes) = nullptr;  // on the audio thread, with floats
    void* owner = nullptr;
  };

  // False when there is none; one that comes later is taken, too, unless it is closed first.
  bool Open(const Wish& wish);
  void Close();
  bool IsOpen() const { return device_ != 0; }
  // Called once a frame.
  void Keep();
  // Whether no other one has been found for a while.
  bool IsGone() const;

 private:
  using Time = std::chrono::steady_clock::time_point;
  void OpenDevice();
  void CloseDevice();
  void LetGoOfSystem();
  bool IsLost();

  Wish wish_;
  unsigned device_ = 0;
  bool holdsSystem_ = false;
  bool wasOpen_ = false;
  std::atomic<bool> isAsked_ = false;  // for samples, since the last look
  int quietLooks_ = 0;
  bool isListed_ = false;  // whether the system names its devices
  std::optional<Time> lostAt_;
  Time nextLook_{};
};

}  // namespace veloria
