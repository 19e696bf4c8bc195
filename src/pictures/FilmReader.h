#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace veloria {

class FilmFile;

// The bytes of a film's file, shared by all who play it.
using FilmBytes = std::shared_ptr<const std::string>;

// Where a film is read from: its bytes, or an address of the web, whose server is asked while the film plays. Beside
// bytes the address, or a file's name, only tells the log which film it is.
struct FilmSource {
  FilmBytes bytes;
  std::string address;
};

// Unpacks the pictures and the sound of a WebM or MP4 film. Whatever fails throws Error.
class FilmReader {
 public:
  // The place that the pictures are for, in pixels. They come no larger than needed.
  struct View {
    int width = 1280;
    int height = 1280;
    bool isFilled = false;  // what is too wide or too high is cut off at both sides alike
    bool operator==(const View&) const = default;
  };
  // Both begin at a time since the film's beginning.
  struct Picture {
    float start = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> colors;  // as for veloria::Picture::FromPixels
  };
  struct Sound {
    float start = 0;
    std::vector<float> samples;  // as the mixer plays them
  };

  // `isUnwanted` ends a wait for the server; so do 30 s without a word from it.
  FilmReader(FilmSource source, bool isHeard, std::function<bool()> isUnwanted = {});
  ~FilmReader();

  float Length() const;  // seconds; 0 when the film doesn't tell
  bool HasSound() const;

  // The next ones; nothing after the last. Each goes on by itself.
  std::optional<Picture> NextPicture(const View& view);
  std::optional<Sound> NextSound();
  // Both go on with what is seen and heard at this time.
  void Seek(float seconds);

 private:
  std::unique_ptr<FilmFile> file_;
};

}  // namespace veloria
