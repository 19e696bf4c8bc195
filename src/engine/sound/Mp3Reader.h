#pragma once

#include <memory>
#include <span>
#include <string_view>

struct mpg123_handle_struct;

namespace veloria {

// Decodes an MP3 file piece by piece, in stereo, without the silence that MP3 encoders add at both ends.
class Mp3Reader {
 public:
  // `bytes` holds the MP3 file and must exist as long as this reader. If `rate` is above 0, the sound is converted to
  // this many samples per second.
  explicit Mp3Reader(std::string_view bytes, int rate = 0);

  // Decodes the next samples, left and right by turns. Gives fewer than wanted at the end of the file.
  std::size_t Read(std::span<float> out);

  // The sound's samples per second, and its length in stereo frames. Both are 0 before the first samples are read. The
  // length is taken from the file's header and may be wrong.
  int Rate() const { return rate_; }
  std::size_t Frames() const;

 private:
  std::unique_ptr<mpg123_handle_struct, void (*)(mpg123_handle_struct*)> decoder_;
  std::string_view rest_;  // the part of the MP3 file that the decoder hasn't received yet
  int rate_ = 0;
};

}  // namespace veloria
