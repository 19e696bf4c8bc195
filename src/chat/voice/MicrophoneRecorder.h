#pragma once

#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/sound/Microphone.h"

namespace veloria {

class RawImage;
class Text;

// Records what the player says, until he stops or the time is up, and shows it: the running time, then its waves.
class MicrophoneRecorder : public Component, public PressHandler {
 public:
  int timeToRecord = 30;      // seconds
  bool holdToRecord = false;  // as long as the control is held; else a tap begins and another one ends it
  std::string keyCode;        // a key that does the same as a tap

  void StartRecording();
  void StopRecording();
  void Toggle() { isRecording_ ? StopRecording() : StartRecording(); }
  // Drops what was recorded.
  void Reset();
  bool IsRecording() const { return isRecording_; }
  bool ReadyToSend() const { return !samples_.empty(); }
  float RecordingTime() const { return recordingTime_; }
  // Hands the recording over, which is then gone here.
  std::vector<float> TakeSamples();

  void OnPress(const PointerEvent&) override;
  void OnRelease(const PointerEvent&) override;
  void Update() override;
  void OnDisable() override { Reset(); }
  static void Describe(Type& type);

 private:
  void ShowState();

  Microphone microphone_;
  bool isRecording_ = false;
  float recordingTime_ = 0;
  std::vector<float> samples_;
  Ref<Text> recordingTimeText_;
  Ref<Object> recordingSign_;
  Ref<Object> stopSign_, recordSign_;
  Ref<RawImage> voiceSpectrumImage_;
};

// Seconds as "01:15".
std::string MinutesAndSeconds(int seconds);

}  // namespace veloria
