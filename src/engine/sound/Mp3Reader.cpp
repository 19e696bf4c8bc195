/*
 * Feeds an MP3 file to libmpg123 in portions of 16 KB, and only when the decoder asks for more, so
 * decoding keeps pace with the calls of Read. The constructor chooses stereo and float output
 * before it opens the feed. The sample rate becomes known when Read meets the decoder's notice of
 * a new format, and until then Frames gives 0.
 */
#include "engine/sound/Mp3Reader.h"

#include <mpg123.h>

#include <algorithm>

#include "base/Error.h"

namespace veloria {

Mp3Reader::Mp3Reader(std::string_view bytes, int rate) : decoder_(nullptr, mpg123_delete), rest_(bytes) {
  // Being static, this starts the library once for all readers.
  static const bool isReady = mpg123_init() == MPG123_OK;
  int error = 0;
  if (isReady) decoder_.reset(mpg123_new(nullptr, &error));
  if (!decoder_) throw Error("the MP3 decoder can't start");
  mpg123_param(decoder_.get(), MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_FORCE_STEREO | MPG123_FORCE_FLOAT, 0);
  if (rate > 0) mpg123_param(decoder_.get(), MPG123_FORCE_RATE, rate, 0);
  mpg123_open_feed(decoder_.get());
}

std::size_t Mp3Reader::Read(std::span<float> out) {
  constexpr std::size_t portion = 16 * 1024;
  std::size_t done = 0;
  while (done < out.size()) {
    std::size_t read = 0;
    const int result = mpg123_read(decoder_.get(), reinterpret_cast<unsigned char*>(out.data() + done),
                                   (out.size() - done) * sizeof(float), &read);
    done += read / sizeof(float);
    if (result == MPG123_NEW_FORMAT) {
      long rate = 0;
      int channels = 0, encoding = 0;
      mpg123_getformat(decoder_.get(), &rate, &channels, &encoding);
      rate_ = static_cast<int>(rate);
    } else if (result == MPG123_NEED_MORE && !rest_.empty()) {
      const std::string_view next = rest_.substr(0, portion);
      rest_.remove_prefix(next.size());
      mpg123_feed(decoder_.get(), reinterpret_cast<const unsigned char*>(next.data()), next.size());
    } else if (result != MPG123_OK) {
      // Reached at the end of the file or after an error. What the last call decoded is already
      // counted in `done`.
      break;
    }
  }
  return done;
}

std::size_t Mp3Reader::Frames() const {
  return rate_ == 0 ? 0 : static_cast<std::size_t>(std::max<off_t>(mpg123_length(decoder_.get()), 0));
}

}  // namespace veloria
