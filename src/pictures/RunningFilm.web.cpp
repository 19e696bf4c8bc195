/*
 * Stands in for films on the web: Start begins no thread and only sets a problem, which Look then
 * reports, and no picture is ever given.
 */
#include "pictures/RunningFilm.h"

namespace veloria {

std::shared_ptr<RunningFilm> RunningFilm::Start(FilmSource, bool, const FilmReader::View& view) {
  std::shared_ptr<RunningFilm> film(new RunningFilm(view));
  film->state_.problem = "the page shows no films yet";
  return film;
}

void RunningFilm::End() {}
RunningFilm::State RunningFilm::Look() { return state_; }
std::optional<FilmReader::Picture> RunningFilm::TakePicture(float) { return {}; }
void RunningFilm::Seek(float) {}
void RunningFilm::Read(std::span<float>) {}

}  // namespace veloria
