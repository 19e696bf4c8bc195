#include "net/voice/VoiceCleaner.h"

#include "base/Error.h"
#include "engine/sound/Microphone.h"

// Finds out which version of the WebRTC library is installed, because Debian 12 and Debian 13 have versions with
// different interfaces. The newer one has no settings for how strongly echo is removed and speech is recognised.
#if __has_include(<webrtc/modules/audio_processing/include/audio_processing.h>)
#include <webrtc/modules/audio_processing/include/audio_processing.h>

namespace veloria::voice {

namespace {

using Processing = std::unique_ptr<webrtc::AudioProcessing>;

int Level(Amount amount) { return static_cast<int>(amount); }

Processing StartProcessing(const VoiceSettings& settings) {
  using namespace webrtc;
  Config config;
  config.Set<DelayAgnostic>(new DelayAgnostic(settings.isEchoDelayAgnostic));
  Processing processing(AudioProcessing::Create(config));
  if (!processing) return nullptr;
  processing->echo_cancellation()->set_suppression_level(
      static_cast<EchoCancellation::SuppressionLevel>(Level(settings.echoSuppression)));
  processing->echo_cancellation()->Enable(true);
  constexpr EchoControlMobile::RoutingMode routes[] = {EchoControlMobile::kEarpiece, EchoControlMobile::kSpeakerphone,
                                                       EchoControlMobile::kLoudSpeakerphone};
  processing->echo_control_mobile()->set_routing_mode(routes[static_cast<int>(settings.echoRouting)]);
  processing->noise_suppression()->set_level(static_cast<NoiseSuppression::Level>(Level(settings.noiseSuppression)));
  processing->noise_suppression()->Enable(true);
  processing->voice_detection()->set_likelihood(
      static_cast<VoiceDetection::Likelihood>(Level(settings.speechSensitivity) + 1));
  processing->voice_detection()->Enable(true);
  return processing;
}

bool HeardSpeech(webrtc::AudioProcessing& processing) { return processing.voice_detection()->stream_has_voice(); }

}  // namespace

#else
#include <modules/audio_processing/include/audio_processing.h>

namespace veloria::voice {

namespace {

using Processing = rtc::scoped_refptr<webrtc::AudioProcessing>;

Processing StartProcessing(const VoiceSettings& settings) {
  using webrtc::AudioProcessing;
  Processing processing(webrtc::AudioProcessingBuilder().Create());
  if (!processing) return nullptr;
  AudioProcessing::Config config;
  config.echo_canceller.enabled = true;
  config.noise_suppression.enabled = true;
  config.noise_suppression.level =
      static_cast<AudioProcessing::Config::NoiseSuppression::Level>(settings.noiseSuppression);
  config.voice_detection.enabled = true;
  processing->ApplyConfig(config);
  return processing;
}

bool HeardSpeech(webrtc::AudioProcessing& processing) {
  return processing.GetStatistics().voice_detected.value_or(false);
}

}  // namespace

#endif

namespace {

// The estimated time from playing a sound to recording its echo with the microphone, in milliseconds. The echo
// canceller finds the exact delay by itself.
constexpr int roughDelay = 50;

}  // namespace

struct VoiceCleaner::Inside {
  Processing processing;
  std::vector<float> left = std::vector<float>(SoundClip::rate / 100);
  std::vector<float> right = left;
};

VoiceCleaner::VoiceCleaner(const VoiceSettings& settings) : inside_(std::make_unique<Inside>()) {
  inside_->processing = StartProcessing(settings);
  if (!inside_->processing) throw Error("the voice can't be cleaned");
}

VoiceCleaner::~VoiceCleaner() = default;

void VoiceCleaner::HearPlayed(std::span<const float> block) {
  for (std::size_t i = 0; i < inside_->left.size(); ++i) {
    inside_->left[i] = block[2 * i];
    inside_->right[i] = block[2 * i + 1];
  }
  float* const sides[] = {inside_->left.data(), inside_->right.data()};
  const webrtc::StreamConfig stereo(SoundClip::rate, 2);
  inside_->processing->ProcessReverseStream(sides, stereo, stereo, sides);
}

bool VoiceCleaner::Clean(std::span<const float> heard, std::span<float> clean) {
  inside_->processing->set_stream_delay_ms(roughDelay);
  const float* const in[] = {heard.data()};
  float* const out[] = {clean.data()};
  using webrtc::StreamConfig;
  const int error =
      inside_->processing->ProcessStream(in, StreamConfig(Microphone::streamRate, 1), StreamConfig(rate, 1), out);
  if (error != webrtc::AudioProcessing::kNoError) {
    throw Error("the voice can't be cleaned: " + std::to_string(error));
  }
  return HeardSpeech(*inside_->processing);
}

}  // namespace veloria::voice
