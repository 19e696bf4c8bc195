#include "ui/pictures/RunningFilm.h"

#include <emscripten/em_js.h>

#include "base/KnownHost.h"

namespace veloria {

namespace {

// What the browser tells about a film.
struct FilmNews {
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
// A browser lets a film be heard only if its element was made ready while the player touched the page. So each touch
// leaves one for the next film.
EM_JS(bool, veloriaAwaitFilms, (), {
  if (typeof document === 'undefined') return false;
  Module['films'] = new Map();
  for (const sign of ['touchend', 'mousedown', 'keydown']) {
    window.addEventListener(sign, () => {
      if (!Module['nextFilm']) (Module['nextFilm'] = document.createElement('video')).load();
      for (const film of Module['films'].values()) film.muted = !film.isHeard;
    }, true);
  }
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) for (const film of Module['films'].values()) film.pause();
  });
  return true;
});

EM_JS(void, veloriaOpenFilm, (const void* id, const char* bytes, int size, const char* address, bool isHeard), {
  const film = Module['nextFilm'] || document.createElement('video');
  Module['nextFilm'] = null;
  film.playsInline = true;
  film.preload = 'auto';
  film.isHeard = isHeard;
  film.muted = !isHeard;
  film.isNew = true;
  if (size > 0) {
    const type = HEAPU8[bytes] === 0x1a ? 'video/webm' : 'video/mp4';
    film.src = film.copy = URL.createObjectURL(new Blob([HEAPU8.slice(bytes, bytes + size)], { type }));
  } else {
    // The game's own films lie beside the page, which knows what they are called there.
    const place = UTF8ToString(address);
    film.crossOrigin = 'anonymous';
    film.src = place.startsWith('/') ? Module['addressOf']?.('assets' + place) ?? place : place;
  }
  const follow = () => {
    film.isNew = true;
    film.requestVideoFrameCallback(follow);
  };
  if (film.requestVideoFrameCallback) film.requestVideoFrameCallback(follow);
  Module['films'].set(id, film);
});

EM_JS(void, veloriaCloseFilm, (const void* id), {
  const film = Module['films'].get(id);
  Module['films'].delete(id);
  film.pause();
  film.removeAttribute('src');
  film.load();
  if (film.copy) URL.revokeObjectURL(film.copy);
});

EM_JS(void, veloriaLetFilmGoOn, (const void* id, bool isWanted), {
  const film = Module['films'].get(id);
  if (!isWanted || document.hidden) return film.pause();
  if (!film.paused || film.ended || film.error) return;
  film.play().catch((problem) => {
    // The browser waits for a touch before anything is heard. The film begins without its sound until then.
    if (problem.name === 'NotAllowedError') film.muted = true;
  });
});

EM_JS(void, veloriaSeekFilm, (const void* id, float seconds), {
  Module['films'].get(id).currentTime = seconds;
});

EM_JS(void, veloriaAskFilm, (const void* id, double* news), {
  const film = Module['films'].get(id);
  const isReady = film.readyState >= 2 && !film.seeking;
  const length = Number.isFinite(film.duration) ? film.duration : 0;
  HEAPF64.set([film.videoWidth, film.videoHeight, length, film.currentTime, isReady,
               isReady && (film.isNew || !film.requestVideoFrameCallback), film.ended, !!film.error], news >> 3);
});

EM_JS(void, veloriaPaintFilm, (const void* id), {
  const film = Module['films'].get(id);
  if (!film) return;
  film.isNew = false;
  GLctx.texImage2D(GLctx.TEXTURE_2D, 0, GLctx.RGBA, GLctx.RGBA, GLctx.UNSIGNED_BYTE, film);
});
// clang-format on

namespace veloria {

namespace {

// Whether there is a browser that can play films.
const bool hasFilms = veloriaAwaitFilms();

class BrowsersFilm : public RunningFilm {
 public:
  BrowsersFilm(const FilmSource& source, bool isHeard, const FilmReader::View& view) : isHeard_(isHeard), view_(view) {
    const std::string_view bytes = source.bytes ? std::string_view(*source.bytes) : std::string_view();
    veloriaOpenFilm(this, bytes.data(), static_cast<int>(bytes.size()), source.address.c_str(), isHeard);
  }
  ~BrowsersFilm() override { End(); }
  void End() override {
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
    if (!news_.isNew) return {};
    FilmReader::Picture picture{.start = time,
                                .width = static_cast<int>(news_.width),
                                .height = static_cast<int>(news_.height),
                                .paint = [id = this] { veloriaPaintFilm(id); }};
    if (view_.isFilled && view_.width > 0 && view_.height > 0) {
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
