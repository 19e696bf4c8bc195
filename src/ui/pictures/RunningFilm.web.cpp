/*
 * Lets the browser play the film and keeps only its latest news here. The film object's own
 * address serves as the id under which the script in `Module.films` opens, seeks, pauses, paints
 * and closes the film. `Look` fetches the news into `news_`, and `TakePicture` answers from it
 * without asking again, so `Look` has to come first. Where the page has no `Module.films`, `Start`
 * gives a film that only reports a problem.
 */
#include "ui/pictures/RunningFilm.h"

#include <emscripten/em_js.h>

#include "base/KnownHost.h"

namespace veloria {

namespace {

// What the browser tells about a film.
struct FilmNews {
  // The script writes these values as doubles in a row, so their order and type must match what it
  // returns, and even the yes-or-no values are doubles.
  double width;
  double height;
  double length;
  double time;
  double isReady;  // whether the picture for the present time is there
  double isNew;    // whether that picture wasn't taken yet
  double hasEnded;
  double hasFailed;
};

}  // namespace

}  // namespace veloria

// clang-format off
EM_JS(bool, veloriaHasFilms, (), { return !!Module.films; });
// Copies the bytes out of the program's memory, so that the script's data doesn't depend on how
// long the source lives. Without bytes, the script gets null and the address.
EM_JS(void, veloriaOpenFilm, (const void* id, const char* bytes, int size, const char* address, bool isHeard), {
  const copy = size > 0 ? HEAPU8.slice(bytes, bytes + size) : null;
  Module.films.open(id, UTF8ToString(address), copy, isHeard);
});
EM_JS(void, veloriaCloseFilm, (const void* id), { Module.films.close(id); });
EM_JS(void, veloriaLetFilmGoOn, (const void* id, bool isWanted), { Module.films.letGoOn(id, isWanted); });
EM_JS(void, veloriaSeekFilm, (const void* id, float seconds), { Module.films.seek(id, seconds); });
// Turns the byte address into an index of doubles, which take 8 bytes each: address 4096 becomes
// index 512.
EM_JS(void, veloriaAskFilm, (const void* id, double* news), { HEAPF64.set(Module.films.ask(id), news >> 3); });
EM_JS(void, veloriaPaintFilm, (const void* id), { Module.films.paint(id, GLctx); });
// clang-format on

namespace veloria {

namespace {

// Whether there is a browser that can play films.
const bool hasFilms = veloriaHasFilms();

class BrowsersFilm : public RunningFilm {
 public:
  BrowsersFilm(const FilmSource& source, bool isHeard, const FilmReader::View& view) : isHeard_(isHeard), view_(view) {
    const std::string_view bytes = source.bytes ? std::string_view(*source.bytes) : std::string_view();
    veloriaOpenFilm(this, bytes.data(), static_cast<int>(bytes.size()), source.address.c_str(), isHeard);
  }
  ~BrowsersFilm() override { End(); }
  void End() override {
    // The destructor calls `End` again, so the exchange makes sure that the script is told to
    // close this id only once.
    if (!std::exchange(hasEnded_, true)) veloriaCloseFilm(this);
  }

  State Look() override {
    veloriaAskFilm(this, &news_.width);
    State state;
    if (news_.hasFailed) state.problem = "the browser can't play the film";
    state.isOpen = news_.width > 0;
    state.hasSound = isHeard_;  // a browser doesn't tell whether the film has any
    state.length = static_cast<float>(news_.length);
    state.isLate = !news_.isReady;
    state.isRead = news_.hasEnded;
    if (!news_.hasEnded) state.heard = static_cast<float>(news_.time);
    return state;
  }

  std::optional<FilmReader::Picture> TakePicture(float time) override {
    // Before the first `Look`, the news is all zeros, and so there is no picture.
    if (!news_.isNew) return {};
    FilmReader::Picture picture{.start = time,
                                .width = static_cast<int>(news_.width),
                                .height = static_cast<int>(news_.height),
                                .paint = [id = this] { veloriaPaintFilm(id); }};
    if (view_.isFilled && view_.width > 0 && view_.height > 0) {
      // Compares the film's shape with the view's. A film of 1920 x 1080 in a view of 1000 x 1000
      // gives about 1.78, so 0.5625 of its width and its full height are seen, beginning at
      // 0.21875 from the left.
      const double wider = news_.width * view_.height / (news_.height * view_.width);
      const auto width = static_cast<float>(std::min(1.0, 1 / wider));
      const auto height = static_cast<float>(std::min(1.0, wider));
      picture.seen = {(1 - width) / 2, (1 - height) / 2, width, height};
    }
    return picture;
  }

  void Seek(float seconds) override { veloriaSeekFilm(this, seconds); }
  void GoOn(bool isWanted) override { veloriaLetFilmGoOn(this, isWanted); }
  // The browser plays the film's sound by itself.
  void Read(std::span<float>) override {}

 private:
  const bool isHeard_;
  const FilmReader::View view_;
  FilmNews news_{};
  // Whether `End` was called. That the film has played to its end is told by `news_.hasEnded`.
  bool hasEnded_ = false;
};

// Stands in for a film outside a browser, where the game runs for tests.
class NoFilm : public RunningFilm {
 public:
  void End() override {}
  State Look() override { return {.problem = "films need a browser"}; }
  std::optional<FilmReader::Picture> TakePicture(float) override { return {}; }
  void Seek(float) override {}
  void Read(std::span<float>) override {}
};

}  // namespace

std::shared_ptr<RunningFilm> RunningFilm::Start(FilmSource source, bool isHeard, const FilmReader::View& view) {
  if (!hasFilms) return std::make_shared<NoFilm>();
  source.address = KnownHost::Encrypt(std::move(source.address));
  return std::make_shared<BrowsersFilm>(source, isHeard, view);
}

}  // namespace veloria
