#pragma once

#include <optional>

#include "base/OutsideWork.h"
#include "engine/sound/Microphone.h"
#include "engine/ui/Button.h"

namespace veloria {

class RawImage;
class Text;

// Records a voice message until the player stops or the time limit is reached. Shows the elapsed time while recording,
// and the sound wave afterwards.
class MicrophoneRecorder : public Component {
 public:
  int timeToRecord = 30;  // the longest voice message that can be recorded, in seconds
  // Whether a recording lasts as long as the button is held; otherwise one tap begins it and another one ends it.
  bool holdToRecord = false;
  std::string keyCode;  // the key on the keyboard that starts and stops the recording of a voice message

  void StartRecording();
  void StopRecording();
  void Toggle();
  // Deletes the recording.
  void Reset();
  bool IsRecording() const { return isRecording_; }
  bool ReadyToSend() const { return !samples_.empty(); }
  float RecordingTime() const { return recordingTime_; }
  // Gives the recording to the caller, and removes it from the recorder.
  std::vector<float> TakeSamples();

  void Update() override;
  void OnDisable() override { Reset(); }
  static void Describe(Type& type);

 private:
  void ShowState();

  Microphone microphone_;
  bool isRecording_ = false;
  // Exists until the microphone has heard something, for which a simulated clock waits.
  std::optional<OutsideWork> firstSound_;
  float recordingTime_ = 0;
  double stoppedAt_ = -1e9;
  std::vector<float> samples_;
  Ref<Text> recordingTimeText_;
  Ref<Object> recordingSign_;
  Ref<Object> stopSign_, recordSign_;
  Ref<RawImage> voiceSpectrumImage_;
};

// The button that starts and stops the recording of a voice message.
class RecordKey : public Button {
 public:
  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnTap(const PointerEvent& event) override;
  static void Describe(Type& type) {}

 private:
  MicrophoneRecorder& Recorder() const { return *GetObject().FindAbove<MicrophoneRecorder>(); }
};

// Writes seconds as "01:15".
std::string MinutesAndSeconds(int seconds);

}  // namespace veloria
