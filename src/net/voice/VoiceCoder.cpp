/*
 * Wraps the Opus encoder and decoder for single-channel speech. `SpeechCoder` collects cleaned
 * blocks until a frame is full and gets one packet for it; `RemoteVoice` hands arriving packets to
 * the decoder, which appends their samples to its buffer. Both Opus objects carry state from
 * packet to packet, so each voice needs its own decoder.
 */
#include "net/voice/VoiceCoder.h"

#include <opus/opus.h>

#include "base/Error.h"
#include "net/voice/VoiceCleaner.h"

namespace veloria::voice {

namespace {

constexpr int longestPacket = 190;  // the size of the largest voice packet, in bytes
constexpr int longestFrame = 5760;  // the largest number of samples that a voice packet can contain
constexpr int bitRates[] = {20'000, 30'000, 40'000};
// Opus takes frames of 10, 20, 40 or 60 milliseconds but not of 30 or 50, hence the gaps. 4 blocks
// make 4 * 160 = 640 samples.
constexpr int blocksInFrame[] = {1, 2, 4, 6};
constexpr int effort = 3;        // how much computing time the voice encoder spends on a better sound, from 0 to 10
constexpr int expectedLoss = 5;  // the share of voice packets that the encoder expects to get lost, in percent

}  // namespace

VoiceEncoder::VoiceEncoder(const VoiceSettings& settings)
    : frameLength_(
          static_cast<std::size_t>(VoiceCleaner::blockSize * blocksInFrame[static_cast<int>(settings.frameSize)])) {
  int error = 0;
  encoder_ = opus_encoder_create(VoiceCleaner::rate, 1, OPUS_APPLICATION_VOIP, &error);
  if (error != OPUS_OK) throw Error(std::string("voices can't be coded: ") + opus_strerror(error));
  opus_encoder_ctl(encoder_, OPUS_SET_BITRATE(bitRates[static_cast<int>(settings.quality)]));
  opus_encoder_ctl(encoder_, OPUS_SET_COMPLEXITY(effort));
  opus_encoder_ctl(encoder_, OPUS_SET_INBAND_FEC(settings.forwardErrorCorrection ? 1 : 0));
  // Opus spends bits on error correction only if it expects loss, so the setting above depends on
  // this one.
  opus_encoder_ctl(encoder_, OPUS_SET_PACKET_LOSS_PERC(expectedLoss));
}

VoiceEncoder::~VoiceEncoder() { opus_encoder_destroy(encoder_); }

Bytes VoiceEncoder::Encode(std::span<const float> frame) {
  // The buffer's size also limits the bit rate: 60 milliseconds at 40,000 bit/s would take 300
  // bytes, but Opus has to fit them into 190.
  Bytes packet(longestPacket);
  const int size =
      opus_encode_float(encoder_, frame.data(), static_cast<int>(frame.size()), packet.data(), longestPacket);
  if (size < 0) throw Error(std::string("a voice can't be coded: ") + opus_strerror(size));
  packet.resize(static_cast<std::size_t>(size));
  return packet;
}

VoiceDecoder::VoiceDecoder() {
  int error = 0;
  decoder_ = opus_decoder_create(rate, 1, &error);
  if (error != OPUS_OK) throw Error(std::string("voices can't be decoded: ") + opus_strerror(error));
}

VoiceDecoder::~VoiceDecoder() { opus_decoder_destroy(decoder_); }

void VoiceDecoder::Decode(std::span<const std::uint8_t> packet, bool hasLost, std::vector<float>& samples) {
  if (packet.empty()) return;
  const auto size = static_cast<opus_int32>(packet.size());
  const auto add = [&](int length, int isRecovery) {
    const std::size_t before = samples.size();
    samples.resize(before + static_cast<std::size_t>(length));
    const int count = opus_decode_float(decoder_, packet.data(), size, samples.data() + before, length, isRecovery);
    samples.resize(before + static_cast<std::size_t>(std::max(count, 0)));
  };
  const int length = opus_packet_get_nb_samples(packet.data(), size, rate);
  if (length <= 0 || length > longestFrame) return;
  // This packet can hold a coarse copy of the one before it, which is decoded first to keep the
  // samples in order. The lost packet is assumed to be as long as this one.
  if (hasLost) add(length, 1);
  add(longestFrame, 0);
}

}  // namespace veloria::voice
