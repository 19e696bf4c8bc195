#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/SoundClip.h"

namespace veloria {

class FilmTrack;

// The bytes of a film's file, shared by all who play it.
using FilmFile = std::shared_ptr<const std::string>;

// Unpacks the pictures of a WebM or MP4 film in their order, each when it is due. Whatever fails throws Error.
class FilmReader {
 public:
  struct Picture {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> colors;  // as for veloria::Picture::FromPixels
    float end = 0;                     // seconds from the film's beginning
    bool isLast = false;
  };

  explicit FilmReader(FilmFile file);
  ~FilmReader();

  // The picture that is seen at this time, which may only go back after `Rewind`.
  Picture PictureAt(float seconds);
  void Rewind();

  // All of a film's sound; empty when it is silent.
  static Sound ReadSound(FilmFile file);

 private:
  FilmFile file_;
  std::unique_ptr<FilmTrack> track_;
};

}  // namespace veloria
