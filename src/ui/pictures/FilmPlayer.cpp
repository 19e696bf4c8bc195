/*
 * Drives a running film from `Update`, once a frame. Each frame reads the film's state, sets the
 * clock `time_`, shows the picture that is due at that time, and then decides about the loading
 * object, the sound and the end. The clock follows the sound that was heard, or else the frame
 * time. `Stop` brings everything back to the state without a film, and `Open` begins with it.
 */
#include "ui/pictures/FilmPlayer.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Window.h"
#include "net/http/Outages.h"
#include "ui/pictures/RunningFilm.h"

namespace veloria {

VELORIA_COMPONENT(FilmPlayer)

namespace {

constexpr float lastPictureStays = 0.04f;
constexpr float hardlyNoticed = 0.4f;

// Inverts the length of one window pixel in canvas units: if a pixel is 0.5 units long, a unit has
// 2 pixels. Without a window, it counts one pixel a unit.
float PixelsAUnit() {
  Window* const window = Window::Find();
  return window ? 1 / (window->ToCanvas({1, 0}) - window->ToCanvas({0, 0})).Length() : 1;
}

}  // namespace

void FilmPlayer::Describe(Type& type) {
  VELORIA_FIELDS(FilmPlayer, screen, isFilled, loops, isMuted);
  VELORIA_OPTIONAL_FIELDS(FilmPlayer, loading);
}

// Copies only the settings. The copy has no film until `Open` is called on it, and shares neither
// voice nor clock with the other player.
FilmPlayer::FilmPlayer(const FilmPlayer& other)
    : Component(other),
      screen(other.screen),
      loading(other.loading),
      isFilled(other.isFilled),
      loops(other.loops),
      isMuted(other.isMuted) {}

void FilmPlayer::Open(FilmBytes bytes, const std::string& address) {
  Open(FilmSource{.bytes = std::move(bytes), .address = address});
}
void FilmPlayer::Open(const std::string& address) { Open(FilmSource{.address = address}); }

// Takes the source by value, because `Stop` empties `source_`.
void FilmPlayer::Open(FilmSource source) {
  Stop();
  screen->texture = {};  // removes the last picture of the previous film
  source_ = std::move(source);
  film_ = RunningFilm::Start(source_, !isMuted, View());
  if (loading) loading->SetActive(true);
}

// Silences the voice before the film is ended and released.
void FilmPlayer::Stop() {
  OnDisable();
  if (film_) film_->End();
  film_.reset();
  source_ = {};
  isPrepared_ = isPaused_ = false;
  time_ = length_ = shownSince_ = 0;
}

// While the length is unknown (0), every jump leads to the beginning. With a length of 12, 20
// becomes 12. `shownSince_` moves along, so that `Update` doesn't measure the end from the picture
// before the jump.
void FilmPlayer::Seek(float seconds) {
  if (!film_) return;
  time_ = shownSince_ = std::clamp(seconds, 0.0f, std::max(length_, 0.0f));
  film_->Seek(time_);
}

void FilmPlayer::Update() {
  if (!film_) return;
  film_->GoOn(!isPaused_);
  RunningFilm::State state = film_->Look();
  if (state.isRead && !isPrepared_) state.problem = "the film ends before its first picture";
  if (!state.problem.empty()) {
    // Logs the film's web address only up to its question mark, because a secret key may follow.
    log::Write(http::FailureLevel(),
               "VideoOnError: " + source_.address.substr(0, source_.address.find('?')) + ": " + state.problem);
    // Stops before `failed` is raised, so that a receiver can open another film at once without
    // having it stopped here.
    Stop();
    if (loading) loading->SetActive(false);
    return failed.Invoke();
  }
  length_ = state.length;
  if (state.heard) {
    time_ = *state.heard;
  } else if (isPrepared_ && !isPaused_ && !state.isLate) {
    // Without sound, the clock stands still until the first picture is there, and whenever the
    // film is paused or late. Otherwise it would run ahead of the pictures.
    time_ += Time::UnscaledDeltaTime();
  }
  const bool isFirst = !isPrepared_;
  if (auto picture = film_->TakePicture(time_)) Show(*std::move(picture));
  Await(state.isLate);
  late_ = state.isLate ? late_ + Time::UnscaledDeltaTime() : 0;
  // A delay of up to 0.4 s during the film doesn't bring the loading object back.
  if (loading) loading->SetActive(!isPrepared_ || late_ > hardlyNoticed);
  BeHeard(state.hasSound && isPrepared_ && !isPaused_);
  if (isFirst && isPrepared_) return prepared.Invoke();
  // A last picture that begins at 9.96 s ends the film at 10 s, provided that no sound is still
  // being heard.
  if (state.isRead && !state.heard && time_ >= shownSince_ + lastPictureStays) End();
}

void FilmPlayer::Await(bool isLate) {
  if (isLate != awaited_.has_value()) isLate ? void(awaited_.emplace()) : awaited_.reset();
}

void FilmPlayer::OnDisable() {
  if (film_) film_->GoOn(false);
  BeHeard(false);
  music_.reset();
  Await(false);
}

void FilmPlayer::End() {
  if (loops) return Seek(0);
  // `Update` gets here again in each frame after the end. The exchange lets only the first of
  // these calls raise `finished`.
  if (std::exchange(isPaused_, true)) return;
  BeHeard(false);
  music_.reset();
  finished.Invoke();
}

// `voice_` tells whether the film is audible now, so repeated calls change nothing. Silencing
// leaves `music_` alone: a pause keeps the game's music silent, and only `OnDisable` and `End`
// release it.
void FilmPlayer::BeHeard(bool isHeard) {
  if (isHeard == (voice_ != nullptr)) return;
  Mixer& mixer = Mixer::Get();
  if (!isHeard) {
    const auto lock = mixer.Lock();
    voice_->isLeaving = true;
    return voice_.reset();
  }
  music_ = mixer.RestMusic();
  voice_ = std::make_shared<Voice>();
  voice_->stream = film_;
  voice_->group = SoundGroup::People;
  voice_->isPlaying = true;
  voice_->share = 0;  // fades the film's sound in, because it may begin in the middle of a sound wave
  mixer.Add(voice_);
}

FilmReader::View FilmPlayer::View() const {
  // If the film doesn't fill the object, the parent's size counts, because `Show` changes the
  // object's own size.
  const Object& object = screen->GetObject();
  const Vec2 size = (isFilled ? object.Size() : object.Parent()->Size()) * PixelsAUnit();
  return {static_cast<int>(std::lround(size.x)), static_cast<int>(std::lround(size.y)), isFilled};
}

void FilmPlayer::Show(FilmReader::Picture picture) {
  isPrepared_ = true;
  shownSince_ = picture.start;
  const Vec2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
  const bool isNew = !screen->texture || screen->texture.Size() != size;
  // Creates the film's texture with a single pixel; it gets its real size below. For a texture that is large from the
  // beginning, smaller versions would be made, too, which cost time and which a film doesn't need.
  constexpr std::array<std::uint8_t, 4> black = {0, 0, 0, 255};
  if (isNew) screen->texture = Picture::FromPixels(1, 1, black);
  if (picture.paint) {
    screen->texture.SetPainted(picture.width, picture.height, std::move(picture.paint));
  } else {
    screen->texture.SetPixels(picture.width, picture.height, std::move(picture.colors), true);
  }
  screen->textureRect = picture.seen;
  if (isFilled || !isNew) return;
  const Vec2 room = screen->GetObject().Parent()->Size();
  // A picture of 1920 x 1080 in a room of 800 x 600 gets the smaller factor, 800 / 1920, and
  // becomes 800 x 450.
  screen->GetObject().SetSize(size * std::min(room.x / size.x, room.y / size.y));
}

}  // namespace veloria
