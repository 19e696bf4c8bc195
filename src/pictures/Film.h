#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/SoundClip.h"

struct vpx_codec_ctx;

namespace veloria {

// A film in the WebM format: its pictures, still packed as VP8 or VP9, and its sound, which came as Opus.
struct Film {
  struct Frame {
    float time = 0;  // seconds
    std::string data;
  };

  // Throws Error when the bytes are no such film. May run on any thread.
  static std::shared_ptr<const Film> Read(std::string_view bytes);

  bool isVp9 = false;
  std::vector<Frame> frames;
  float length = 0;
  Sound sound;  // empty when it is silent
};

// Unpacks the pictures of a film in their order; after the last one the first may follow again.
class FilmDecoder {
 public:
  struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> colors;  // as for Picture::FromPixels
  };

  explicit FilmDecoder(bool isVp9);
  // Throws Error when the picture is damaged.
  void Read(const Film::Frame& frame);
  // The one that was read last.
  Pixels Show();

 private:
  std::shared_ptr<vpx_codec_ctx> codec_;
};

}  // namespace veloria
