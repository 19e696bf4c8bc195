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

  FilmWriter(const std::string& path, const Format& format);
  ~FilmWriter();

  // Adds the next picture. Its rows begin at the top, with four bytes for each pixel.
  void AddPicture(std::span<const std::uint8_t> colors);
  // Adds the next piece of sound, as the mixer makes it: left and right samples alternate.
  void AddSound(std::span<const float> samples);
  // Completes the film's file. Without this call the film may be unusable.
  void Finish();

 private:
  struct File;
  std::unique_ptr<File> file_;
};

}  // namespace veloria
