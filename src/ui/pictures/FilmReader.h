#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Math.h"

namespace veloria {

// The bytes of a film file, which all players of the film share.
using FilmBytes = std::shared_ptr<const std::string>;

// The source of a film: either its bytes, or a web address from which it is downloaded while it plays. If the bytes are
// given, the address or file name is only used in log messages.
struct FilmSource {
  FilmBytes bytes;
  std::string address;
  // The file with the certificate of the machine at the web address, if no authority vouches for that machine.
  std::string certificate = {};
};

// Decodes the pictures and the sound of a WebM or MP4 film. Throws Error if anything fails.
class FilmReader {
 public:
  // The size of the area in which the film is shown, in pixels. Pictures are made no larger than needed.
  struct View {
    int width = 1280;
    int height = 1280;
    // Whether the film's picture fills the whole area. Then the parts that don't fit are cut off equally on both sides.
    bool isFilled = false;
    bool operator==(const View&) const = default;
  };
  // A decoded picture and a piece of decoded sound. `start` is the time at which they begin, in seconds from the
  // beginning of the film.
  struct Picture {
    float start = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> colors;  // the pixels, in the form that veloria::Picture::FromPixels needs
    // In a browser, which keeps the pixels to itself: puts them onto the texture that OpenGL has bound.
    std::function<void()> paint = {};
    Rect seen{0, 0, 1, 1};  // the part of the picture that is shown, in fractions of its size
  };
  struct Sound {
    float start = 0;
    std::vector<float> samples;  // the samples of the sound, left and right in turn
  };

  // While the reader waits for the film's server, it calls `isUnwanted` to ask whether to give up. It also gives up
  // after 30 s without an answer.
  static std::unique_ptr<FilmReader> Open(FilmSource source, bool isHeard, std::function<bool()> isUnwanted = {});
  virtual ~FilmReader() = default;

  virtual float Length() const = 0;  // the film's length in seconds; 0 if the film doesn't tell it
  virtual bool HasSound() const = 0;

  // These functions decode the next picture or the next piece of sound, and give nothing after the last one. Pictures
  // and sound are read independently of each other.
  virtual std::optional<Picture> NextPicture(const View& view) = 0;
  virtual std::optional<Sound> NextSound() = 0;
  // Jumps to this time of the film, in seconds.
  virtual void Seek(float seconds) = 0;
};

}  // namespace veloria
