/*
 * Runs sound through WebRTC's audio processing in blocks of 10 ms. HearPlayed gives it what the
 * loudspeakers play, as the reference for finding echo, and Clean then takes that echo and noise
 * out of the microphone's block. Both work on the one processor that the constructor sets up, so
 * played sound should go in before the microphone block that may contain it.
 */
#include "voice/VoiceCleaner.h"

#include <webrtc/modules/audio_processing/include/audio_processing.h>

#include "base/Error.h"
#include "engine/sound/Microphone.h"

namespace veloria::voice {

namespace {

constexpr int roughDelay = 50;  // ms from the mixer to the microphone; the canceller finds out by itself

int Level(Amount amount) { return static_cast<int>(amount); }

}  // namespace

struct VoiceCleaner::Inside {
  std::unique_ptr<webrtc::AudioProcessing> processing;
  std::vector<float> left = std::vector<float>(SoundClip::rate / 100);
  // Copies the size of `left`, which must therefore be declared first.
  std::vector<float> right = left;
};

VoiceCleaner::VoiceCleaner(const VoiceSettings& settings) : inside_(std::make_unique<Inside>()) {
  using namespace webrtc;
  Config config;
  // The config takes ownership of this option and deletes it.
  config.Set<DelayAgnostic>(new DelayAgnostic(settings.isEchoDelayAgnostic));
  AudioProcessing* const processing = AudioProcessing::Create(config);
  if (!processing) throw Error("the voice can't be cleaned");
  inside_->processing.reset(processing);
  processing->echo_cancellation()->set_suppression_level(
      static_cast<EchoCancellation::SuppressionLevel>(Level(settings.echoSuppression)));
  processing->echo_cancellation()->Enable(true);
  // In the order of EchoRouting, whose value is the index.
  constexpr EchoControlMobile::RoutingMode routes[] = {EchoControlMobile::kEarpiece, EchoControlMobile::kSpeakerphone,
                                                       EchoControlMobile::kLoudSpeakerphone};
  processing->echo_control_mobile()->set_routing_mode(routes[static_cast<int>(settings.echoRouting)]);
  processing->noise_suppression()->set_level(static_cast<NoiseSuppression::Level>(Level(settings.noiseSuppression)));
  processing->noise_suppression()->Enable(true);
  // WebRTC's scale has a "very low" step below "low", hence the 1: Moderate is 1 here and 2 there.
  processing->voice_detection()->set_likelihood(
      static_cast<VoiceDetection::Likelihood>(Level(settings.speechSensitivity) + 1));
  processing->voice_detection()->Enable(true);
}

// Defined here because deleting Inside needs its full type, which the header lacks.
VoiceCleaner::~VoiceCleaner() = default;

// `block` must hold 882 samples. WebRTC wants an array for each side, so the alternating samples
// are parted first.
void VoiceCleaner::HearPlayed(std::span<const float> block) {
  for (std::size_t i = 0; i < inside_->left.size(); ++i) {
    inside_->left[i] = block[2 * i];
    inside_->right[i] = block[2 * i + 1];
  }
  const float* const sides[] = {inside_->left.data(), inside_->right.data()};
  inside_->processing->AnalyzeReverseStream(sides, inside_->left.size(), SoundClip::rate,
                                            webrtc::AudioProcessing::kStereo);
}

bool VoiceCleaner::Clean(std::span<const float> heard, std::span<float> clean) {
  // Must be set again before each block: with echo cancellation on, ProcessStream otherwise
  // returns an error.
  inside_->processing->set_stream_delay_ms(roughDelay);
  const float* const in[] = {heard.data()};
  float* const out[] = {clean.data()};
  using webrtc::StreamConfig;
  // Also changes the rate: 480 samples go in and 160 come out.
  const int error =
      inside_->processing->ProcessStream(in, StreamConfig(Microphone::streamRate, 1), StreamConfig(rate, 1), out);
  if (error != webrtc::AudioProcessing::kNoError) {
    throw Error("the voice can't be cleaned: " + std::to_string(error));
  }
  // Tells of the block just processed, so it is asked last.
  return inside_->processing->voice_detection()->stream_has_voice();
}

}  // namespace veloria::voice
