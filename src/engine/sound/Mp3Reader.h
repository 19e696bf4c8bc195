#pragma once

#include <memory>
#include <span>
#include <string_view>

struct mpg123_handle_struct;

namespace veloria {

// Decodes an MP3 file piece by piece, in stereo, without the silence that MP3 encoders add at both ends.
class Mp3Reader {
 public:
  // `bytes` holds the MP3 file and must exist as long as this reader. A `rate` above 0 makes samples of this rate,
  // whatever the file's own rate is.
  explicit Mp3Reader(std::string_view bytes, int rate = 0);

  // Decodes the next samples, left and right by turns. Gives fewer than wanted at the end of the file.
  std::size_t Read(std::span<float> out);

  // The rate and the length of the sound. Both are 0 before the first samples are read. The length may be wrong,
  // because the file itself tells it.
  int Rate() const { return rate_; }
  std::size_t Frames() const;

 private:
  std::unique_ptr<mpg123_handle_struct, void (*)(mpg123_handle_struct*)> decoder_;
  std::string_view rest_;  // the bytes of the file that weren't given to the decoder yet
  int rate_ = 0;
};

}  // namespace veloria
