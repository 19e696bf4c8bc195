#pragma once

#include <atomic>
#include <condition_variable>
#include <thread>

#include "engine/sound/Microphone.h"
#include "voice/VoiceCoder.h"

namespace veloria::voice {

// What the player says: heard, cleaned and coded on a thread of its own for as long as the microphone is open.
class VoiceInput {
 public:
  struct Frame {
    Bytes sound;
    bool isSpeech = false;  // now or a moment ago
  };

  ~VoiceInput() { Close(); }
  // False when there is no microphone.
  bool Open(const VoiceSettings& settings);
  void Close();
  bool IsOpen() const { return thread_.joinable(); }
  bool IsSpeech() const { return isSpeech_; }
  // Those that are new, oldest first. Called once a frame; when the microphone is gone, it closes.
  std::vector<Frame> Take();

 private:
  void Work(const VoiceSettings& settings);

  Microphone microphone_;
  std::thread thread_;
  std::mutex mutex_;  // guards what follows
  std::condition_variable news_;
  std::vector<float> heard_;
  std::vector<float> played_;
  std::vector<Frame> frames_;
  bool isClosing_ = false;
  std::atomic<bool> isSpeech_ = false;
};

}  // namespace veloria::voice
