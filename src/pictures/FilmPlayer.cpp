#include "pictures/FilmPlayer.h"

#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/sound/AudioSource.h"
#include "pictures/Worker.h"

namespace veloria {

VELORIA_COMPONENT(FilmPlayer)

void FilmPlayer::Describe(Type& type) {
  type.Field("screen", &FilmPlayer::screen);
  type.OptionalField("speaker", &FilmPlayer::speaker);
  type.OptionalField("loading", &FilmPlayer::loading);
}

template <typename Result>
void FilmPlayer::Work(std::function<Result()> work, std::function<void(const Result&)> tell) {
  if (!worker_) worker_ = std::make_shared<Worker>(World::Get().queue);
  worker_->Do([this, turn = turn_, work = std::move(work), tell = std::move(tell)] {
    std::optional<Result> result;
    std::string problem;
    try {
      result = work();
    } catch (const std::exception& error) {
      problem = error.what();
    }
    worker_->Tell([this, turn, tell, problem, result = std::move(result)] {
      if (turn != turn_) return;
      if (result) return tell(*result);
      log::Warning("VideoOnError: " + problem);
      Stop();
      failed.Invoke();
    });
  });
}

void FilmPlayer::Open(std::string bytes) {
  using Result = std::shared_ptr<const Film>;
  Stop();
  Work<Result>([bytes = std::move(bytes)] { return Film::Read(bytes); }, [this](const Result& film) { Play(film); });
}

void FilmPlayer::Play(std::shared_ptr<const Film> film) {
  Stop();
  film_ = std::move(film);
  decoder_ = std::make_shared<FilmDecoder>(film_->isVp9);
  if (speaker) speaker->clip = film_->sound;
  Begin();
}

void FilmPlayer::Begin() {
  next_ = 0;
  time_ = 0;
  if (speaker && film_->sound) speaker->Play();
}

void FilmPlayer::Stop() {
  ++turn_;
  film_.reset();
  isUnpacking_ = false;
  if (speaker) speaker->Stop();
}

void FilmPlayer::Update() {
  if (!film_) return;
  time_ += Time::UnscaledDeltaTime();
  if (isUnpacking_) return;
  const std::vector<Film::Frame>& frames = film_->frames;
  if (next_ == frames.size() && time_ >= film_->length) Begin();
  if (next_ == frames.size() || frames[next_].time > time_) return;
  // When the device is too slow, only the last picture that is due is shown.
  const std::size_t from = next_;
  while (next_ < frames.size() && frames[next_].time <= time_) ++next_;
  isUnpacking_ = true;
  const auto unpack = [film = film_, decoder = decoder_, from, to = next_] {
    for (std::size_t i = from; i < to; ++i) decoder->Read(film->frames[i]);
    return decoder->Show();
  };
  Work<FilmDecoder::Pixels>(unpack, [this](const FilmDecoder::Pixels& pixels) { Show(pixels); });
}

void FilmPlayer::Show(const FilmDecoder::Pixels& pixels) {
  isUnpacking_ = false;
  if (pixels.colors.empty()) return;
  if (loading) loading->SetActive(false);
  const Vec2 size{static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  if (screen->texture && screen->texture.Size() == size) {
    screen->texture.SetPixels(pixels.width, pixels.height, pixels.colors);
  } else {
    screen->texture = Picture::FromPixels(pixels.width, pixels.height, pixels.colors);
  }
  // What is too wide or too high is cut off at both sides alike.
  const Vec2 room = screen->GetObject().Size();
  const float wider = size.x * room.y / (size.y * room.x);
  const Vec2 part{std::min(1.0f, 1 / wider), std::min(1.0f, wider)};
  screen->textureRect = {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
}

}  // namespace veloria
