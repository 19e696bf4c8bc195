#pragma once

#include <cstdint>
#include <memory>

namespace veloria {

// A sound card or a microphone. If no device was found yet, the sound server has ended, or somebody has pulled the
// device out, this class looks for another one. A browser plays nothing before the player's first tap, and while its
// page is hidden.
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

  SoundDevice();
  ~SoundDevice();
  // Opens the sound card or microphone. Returns false if there is none. One that is plugged in later is opened
  // automatically, unless `Close` was called before.
  bool Open(const Wish& wish);
  void Close();
  bool IsOpen() const;
  // Checks whether the device still works, and looks for another one if it doesn't. Must be called once a frame.
  void KeepOpen();
  // Whether the sound card or microphone is gone, and no other one has been found for a while.
  bool IsGone() const;

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace veloria
