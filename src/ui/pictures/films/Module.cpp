#include "ui/pictures/films/FilmLibrary.h"

// The game finds the module's functions by this name.
extern "C"
    [[gnu::visibility("default")]] const veloria::FilmModule veloriaFilms = {veloria::film::Open, veloria::film::Write};
