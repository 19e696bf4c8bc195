/*
 * Encodes samples as an MP3 with the library LAME: sets up an encoder, passes it all the samples
 * in one call, and flushes the remainder.
 */
#include "net/voice/AudioUtil.h"

#include <lame/lame.h>

#include "base/Error.h"

namespace veloria {

std::string AudioUtil::ToMp3Data(std::span<const float> samples, int channels, int samplingRate, int quality) {
  // Closes the encoder also when an Error leaves the function.
  const std::unique_ptr<lame_global_flags, int (*)(lame_t)> encoder(lame_init(), lame_close);
  lame_t lame = encoder.get();
  if (!lame) throw Error("there is no memory for the MP3 encoder");
  lame_set_in_samplerate(lame, samplingRate);
  lame_set_num_channels(lame, channels);
  lame_set_mode(lame, channels == 1 ? MONO : JOINT_STEREO);
  lame_set_preset(lame, quality);
  if (lame_init_params(lame) < 0) throw Error("the MP3 encoder refuses these settings");

  // LAME counts samples per channel: 96000 stereo samples are 48000 frames.
  const int frames = static_cast<int>(samples.size()) / channels;
  std::vector<unsigned char> out(samples.size() * 5 / 4 + 7200);  // the buffer size that the MP3 encoder recommends
  const auto room = static_cast<int>(out.size());
  const int written = channels == 1
                          ? lame_encode_buffer_ieee_float(lame, samples.data(), nullptr, frames, out.data(), room)
                          : lame_encode_buffer_interleaved_ieee_float(lame, samples.data(), frames, out.data(), room);
  if (written < 0) throw Error("the MP3 encoder failed: " + std::to_string(written));
  // The encoder holds samples back until an MP3 frame is full, so without this the end of the
  // sound would be missing. The output goes behind the bytes already written.
  const int rest = lame_encode_flush(lame, out.data() + written, room - written);
  if (rest < 0) throw Error("the MP3 encoder failed: " + std::to_string(rest));
  return {out.begin(), out.begin() + written + rest};
}

}  // namespace veloria
