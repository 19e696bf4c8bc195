/*
 * Shows a film picture by picture against a clock that the sound sets while it plays. Opening and
 * unpacking go through Work, which hands them to a Worker and brings back the result or the
 * problem by Tell. Once a film is open, Update asks for the next picture when the present one has
 * ended, and isUnpacking_ keeps it from asking twice. Stop raises turn_, so that answers to older
 * requests are dropped.
 */
#include "pictures/FilmPlayer.h"

#include "base/Worker.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/sound/AudioSource.h"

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
      // Stopping comes first, so that a listener of failed can open another film without it being
      // stopped again.
      Stop();
      failed.Invoke();
    });
  });
}

void FilmPlayer::Open(FilmFile file) {
  struct Opened {
    std::shared_ptr<FilmReader> reader;
    Sound sound;
  };
  Stop();
  file_ = file;
  const bool isHeard = speaker != nullptr;
  // The work takes only copies with it, and doesn't touch the player's own fields.
  const auto open = [file, isHeard] {
    return Opened{std::make_shared<FilmReader>(file), isHeard ? FilmReader::ReadSound(file) : Sound()};
  };
  Work<Opened>(open, [this](const Opened& opened) {
    reader_ = opened.reader;
    if (speaker) speaker->clip = opened.sound;
    time_ = 0;
    Unpack(false);
  });
}

void FilmPlayer::Stop() {
  ++turn_;
  file_.reset();
  reader_.reset();
  isUnpacking_ = false;
  if (speaker) speaker->Stop();
}

void FilmPlayer::Update() {
  if (!reader_) return;
  time_ += Time::UnscaledDeltaTime();
  if (speaker && speaker->clip) FollowSound();
  if (isUnpacking_ || time_ < end_) return;
  if (!isLast_) return Unpack(false);
  // Sound may outlast the pictures; the last one then stays until it is over, and only then does
  // the film start again.
  if (speaker && speaker->IsPlaying()) return;
  if (speaker) speaker->Stop();
  time_ = 0;
  Unpack(true);
}

void FilmPlayer::FollowSound() {
  if (speaker->IsPlaying()) {
    time_ = speaker->Position();
  } else if (speaker->Position() == 0) {
    // It begins, or was hidden for a while.
    speaker->Play();
    speaker->SetPosition(time_);
  }
}

void FilmPlayer::Unpack(bool fromStart) {
  isUnpacking_ = true;
  // Sharing the reader keeps it alive until the work is done, even if Stop lets go of it
  // meanwhile.
  const auto unpack = [reader = reader_, fromStart, time = time_] {
    if (fromStart) reader->Rewind();
    return reader->PictureAt(time);
  };
  Work<FilmReader::Picture>(unpack, [this](const FilmReader::Picture& picture) { Show(picture); });
}

void FilmPlayer::Show(const FilmReader::Picture& picture) {
  isUnpacking_ = false;
  end_ = picture.end;
  isLast_ = picture.isLast;
  if (loading) loading->SetActive(false);
  const Vec2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
  if (screen->texture && screen->texture.Size() == size) {
    screen->texture.SetPixels(picture.width, picture.height, picture.colors);
  } else {
    screen->texture = Picture::FromPixels(picture.width, picture.height, picture.colors);
  }
  // What is too wide or too high is cut off at both sides alike.
  const Vec2 room = screen->GetObject().Size();
  // Above 1 the picture is wider in proportion than its place. For 1280 x 720 in a square it is
  // 1.78, so part.x is 0.5625 and the cut starts at 0.21875.
  const float wider = size.x * room.y / (size.y * room.x);
  const Vec2 part{std::min(1.0f, 1 / wider), std::min(1.0f, wider)};
  screen->textureRect = {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
}

}  // namespace veloria
