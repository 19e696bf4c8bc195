#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace veloria {

// Writes a film with its sound: WebM with VP8 and Opus, or MP4 when the file's name ends so. Whatever fails throws
// Error.
class FilmWriter {
 public:
  struct Format {
    int width = 0;
    int height = 0;
    int rate = 30;  // pictures a second
    int turns = 0;  // by how many quarters to the right whoever plays it has to turn it
  };

  FilmWriter(const std::string& path, const Format& format);
  ~FilmWriter();

  // The next picture: rows from the top, four bytes a pixel.
  void AddPicture(std::span<const std::uint8_t> colors);
  // The next sound, as the mixer makes it: left and right by turns.
  void AddSound(std::span<const float> samples);
  // A film that isn't finished can't be relied on.
  void Finish();

 private:
  struct File;
  std::unique_ptr<File> file_;
};

}  // namespace veloria
