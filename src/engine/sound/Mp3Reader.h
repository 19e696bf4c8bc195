#pragma once

#include <memory>
#include <span>
#include <string_view>

struct mpg123_handle_struct;

namespace veloria {

// Decodes an MP3 bit by bit, in stereo, without the silence that coding adds at both ends.
class Mp3Reader {
 public:
  // The bytes have to stay. A `rate` above 0 is that of the samples, whatever the file's.
  explicit Mp3Reader(std::string_view bytes, int rate = 0);

  // The next samples, left and right by turns; fewer at the end.
  std::size_t Read(std::span<float> out);

  // Both are 0 before the first samples. What the file tells of its length may be wrong.
  int Rate() const { return rate_; }
  std::size_t Frames() const;

 private:
  std::unique_ptr<mpg123_handle_struct, void (*)(mpg123_handle_struct*)> decoder_;
  std::string_view rest_;  // not given to the decoder yet
  int rate_ = 0;
};

}  // namespace veloria
