#pragma once

#include "ui/pictures/FilmReader.h"
#include "ui/pictures/FilmWriter.h"

namespace veloria {

// What the file veloria-films.so, made from the folder `films`, gives the game. Films need some eighty libraries of the
// system. Only this file is linked to them, so the game doesn't load them at its start, but with its first film.
struct FilmModule {
  std::unique_ptr<FilmReader> (*open)(FilmSource source, bool isHeard, std::function<bool()> isUnwanted);
  std::unique_ptr<FilmWriter> (*write)(const std::string& path, const FilmWriter::Format& format);
};

}  // namespace veloria
