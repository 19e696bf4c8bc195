#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace veloria {

// Writes a film with sound. It is a WebM file with VP8 and Opus, or an MP4 file if the name ends in ".mp4". Throws
// Error if anything fails.
class FilmWriter {
 public:
  struct Format {
    int width = 0;
    int height = 0;
    int rate = 30;  // how many pictures the film has for each second
    int turns = 0;  // the number of quarter turns to the right with which the film is to be shown
  };

  static std::unique_ptr<FilmWriter> Create(const std::string& path, const Format& format);
  virtual ~FilmWriter() = default;

  // Adds the next picture. Its rows begin at the top, with four bytes for each pixel.
  virtual void AddPicture(std::span<const std::uint8_t> colors) = 0;
  // Adds the next piece of sound, as the mixer makes it: left and right samples alternate.
  virtual void AddSound(std::span<const float> samples) = 0;
  // Completes the film's file. Without this call the film may be unusable.
  virtual void Finish() = 0;
};

}  // namespace veloria
