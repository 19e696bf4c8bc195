#pragma once

#include <atomic>
#include <condition_variable>
#include <thread>

#include "engine/sound/Microphone.h"
#include "voice/VoiceCoder.h"

namespace veloria::voice {

// Records, cleans and encodes what the player says. This runs on a thread of its own while the microphone is open.
class VoiceInput {
 public:
  struct Frame {
    Bytes sound;
    bool isSpeech = false;  // whether the player spoke in this piece of the recording, or just before it
  };

  ~VoiceInput() { Close(); }
  // Opens the microphone. Gives false if there is none.
  bool Open(const VoiceSettings& settings);
  void Close();
  bool IsOpen() const { return thread_.joinable(); }
  bool IsSpeech() const { return isSpeech_; }
  // Takes the encoded pieces of the player's voice that are new, the oldest first. Must be called once a frame. If the
  // microphone was unplugged, it is closed.
  std::vector<Frame> Take();

 private:
  void Work(const VoiceSettings& settings);

  Microphone microphone_;
  std::thread thread_;
  std::mutex mutex_;  // protects the recorded sound, which several threads use
  std::condition_variable news_;
  std::vector<float> heard_;
  std::vector<float> played_;
  std::vector<Frame> frames_;
  bool isClosing_ = false;
  std::atomic<bool> isSpeech_ = false;
};

}  // namespace veloria::voice
