#pragma once

#include "pictures/FilmReader.h"
#include "pictures/FilmWriter.h"

namespace veloria {

// What the file veloria-films.so, made from the folder `films`, gives the game. Reading and writing films takes 78
// libraries of the system. They are only linked to this file, so that the game doesn't load them at its start but with
// its first film.
struct FilmModule {
  std::unique_ptr<FilmReader> (*open)(FilmSource source, bool isHeard, std::function<bool()> isUnwanted);
  std::unique_ptr<FilmWriter> (*write)(const std::string& path, const FilmWriter::Format& format);
};

}  // namespace veloria
