#include "chat/voice/MicrophoneRecorder.h"

#include "chat/Parts.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "net/voice/AudioUtil.h"
#include "ui/popups/SecurePageOffer.h"

namespace veloria {

VELORIA_COMPONENT(MicrophoneRecorder)
VELORIA_COMPONENT(RecordKey)

using chat::Show;

std::string MinutesAndSeconds(int seconds) {
  const auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  return two(seconds / 60) + ":" + two(seconds % 60);
}

void MicrophoneRecorder::Describe(Type& type) {
  VELORIA_FIELDS(MicrophoneRecorder, timeToRecord, holdToRecord, keyCode, recordingTimeText_, recordingSign_, stopSign_,
                 recordSign_, voiceSpectrumImage_);
}

void RecordKey::OnPress(const PointerEvent& event) {
  Button::OnPress(event);
  if (Recorder().holdToRecord) Recorder().StartRecording();
}

void RecordKey::OnRelease(const PointerEvent& event) {
  Button::OnRelease(event);
  if (Recorder().holdToRecord) Recorder().StopRecording();
}

void RecordKey::OnTap(const PointerEvent& event) {
  Button::OnTap(event);
  if (!Recorder().holdToRecord) Recorder().Toggle();
}

void MicrophoneRecorder::Toggle() {
  if (isRecording_) return StopRecording();
  // If the time limit has just ended a recording, the player's tap was probably meant to stop it. So the tap doesn't
  // start a new recording, which would delete the finished one.
  constexpr double rest = 1.3;
  if (!ReadyToSend() || Time::SinceStart() - stoppedAt_ > rest) StartRecording();
}

void MicrophoneRecorder::StartRecording() {
  Reset();
  isRecording_ = microphone_.Start(static_cast<float>(timeToRecord));
  if (isRecording_) {
    firstSound_.emplace();
    VoicePlayer::instance->Pause();  // stops the voice message that is playing, since the microphone would record it
  } else {
    TellOfMicrophone();
  }
  ShowState();
}

void MicrophoneRecorder::StopRecording() {
  if (!isRecording_) return;
  isRecording_ = false;
  firstSound_.reset();
  stoppedAt_ = Time::SinceStart();
  microphone_.Stop();
  samples_ = microphone_.Samples();
  // Cuts the recording to the time that was shown to the player, since the microphone may have recorded a little more.
  const auto most = static_cast<std::size_t>(recordingTime_ * Microphone::rate);
  if (samples_.size() > most) samples_.resize(most);
  voiceSpectrumImage_->texture = AudioUtil::PaintWaveformSpectrum(samples_);
  ShowState();
}

void MicrophoneRecorder::Reset() {
  microphone_.Stop();
  isRecording_ = false;
  firstSound_.reset();
  recordingTime_ = 0;
  samples_.clear();
  ShowState();
}

std::vector<float> MicrophoneRecorder::TakeSamples() {
  StopRecording();
  return std::exchange(samples_, {});
}

void MicrophoneRecorder::Update() {
  if (!keyCode.empty() && !holdToRecord && Input::Get().WasKeyPressed(keyCode)) Toggle();
  if (!isRecording_) return;
  const bool isThere = microphone_.KeepOpen();
  if (microphone_.Position() > 0) firstSound_.reset();
  if (firstSound_ && !isThere) {
    Reset();
    return TellOfMicrophone();
  }
  if (firstSound_) return;  // a browser may still ask the player whether the page may hear them
  recordingTime_ = std::min(recordingTime_ + Time::UnscaledDeltaTime(), static_cast<float>(timeToRecord));
  recordingTimeText_->text = MinutesAndSeconds(static_cast<int>(recordingTime_));
  if (recordingTime_ >= static_cast<float>(timeToRecord)) StopRecording();
}

void MicrophoneRecorder::ShowState() {
  Show(recordingSign_, isRecording_);
  Show(stopSign_, isRecording_);
  Show(recordSign_, !isRecording_);
  Show(voiceSpectrumImage_, ReadyToSend());
  recordingTimeText_->text = MinutesAndSeconds(static_cast<int>(recordingTime_));
}

}  // namespace veloria
