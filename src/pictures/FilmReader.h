#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace veloria {

class FilmFile;

// The bytes of a film file. All players of the film share them.
using FilmBytes = std::shared_ptr<const std::string>;

// Where a film is read from: its bytes, or an address of the web, whose server is asked while the film plays. Beside
// bytes the address, or a file's name, only tells the log which film it is.
struct FilmSource {
  FilmBytes bytes;
  std::string address;
};

// Decodes the pictures and the sound of a WebM or MP4 film. Throws Error if anything fails.
class FilmReader {
 public:
  // The space for the pictures, in pixels. Pictures are made no larger than needed.
  struct View {
    int width = 1280;
    int height = 1280;
    // Whether the picture fills the space, and what doesn't fit is cut off equally on both sides.
    bool isFilled = false;
    bool operator==(const View&) const = default;
  };
  // A picture and a piece of sound. `start` is the time at which they begin, in seconds from the beginning of the film.
  struct Picture {
    float start = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> colors;  // in the form that veloria::Picture::FromPixels needs
  };
  struct Sound {
    float start = 0;
    std::vector<float> samples;  // in the form that the mixer needs
  };

  // While the reader waits for the server, it asks `isUnwanted` whether to stop. It also stops after 30 s without an
  // answer.
  FilmReader(FilmSource source, bool isHeard, std::function<bool()> isUnwanted = {});
  ~FilmReader();

  float Length() const;  // in seconds; 0 if the film doesn't tell
  bool HasSound() const;

  // These functions decode the next picture or sound, and give nothing after the last one. Each track has its own
  // place.
  std::optional<Picture> NextPicture(const View& view);
  std::optional<Sound> NextSound();
  // Continues both tracks at this time.
  void Seek(float seconds);

 private:
  std::unique_ptr<FilmFile> file_;
};

}  // namespace veloria
