#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <optional>

namespace veloria {

// A sound card or a microphone. If no device was found yet, the sound server has ended, or somebody has pulled the
// device out, this class looks for another one.
class SoundDevice {
 public:
  struct Wish {
    bool isMicrophone = false;
    int rate = 0;
    int channels = 1;
    // The number of samples per channel that the sound device plays or records at once. The device may choose another
    // number.
    int blockLength = 1024;
    // The function that delivers the samples to play, or receives those that were recorded. Samples are floats. It is
    // called on the audio thread.
    void (*callback)(void* owner, std::uint8_t* samples, int bytes) = nullptr;
    void* owner = nullptr;
  };

  // Opens the sound card or microphone. Returns false if there is none. One that is plugged in later is opened
  // automatically, unless `Close` was called before.
  bool Open(const Wish& wish);
  void Close();
  bool IsOpen() const { return device_ != 0; }
  // Checks whether the device still works, and looks for another one if it doesn't. Must be called once a frame.
  void KeepOpen();
  // Whether the sound card or microphone is gone, and no other one has been found for a while.
  bool IsGone() const;

 private:
  using Time = std::chrono::steady_clock::time_point;
  void OpenDevice();
  void CloseDevice();
  void LetGoOfSystem();
  bool NoticeLoss();

  Wish wish_;
  unsigned device_ = 0;
  bool holdsSystem_ = false;
  bool wasOpen_ = false;
  // Whether the sound device has asked for samples since the game last checked that it still works.
  std::atomic<bool> isAsked_ = false;
  int quietLooks_ = 0;
  bool isListed_ = false;  // whether the operating system can list its sound devices
  std::filesystem::file_time_type serverStart_ = std::filesystem::file_time_type::min();
  int serverLooks_ = 0;  // how many more times the game tries to reach a sound server that has just started
  std::optional<Time> lostAt_;
  Time nextLook_{};
};

}  // namespace veloria
