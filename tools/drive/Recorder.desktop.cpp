/*
 * Writes a film from screenshots and from the sound that the Mixer plays. The listener gathers
 * samples in heard_ as they come, and Frame hands them to the film with each picture, so that both
 * advance together. The mutex lets the listener run on another thread.
 */
#include "Recorder.h"

#include "ScriptedPlayer.h"
#include "base/Log.h"
#include "engine/sound/Mixer.h"

namespace veloria {

namespace {

constexpr int picturesASecond = 30;
// At 60 frames a second, every second frame becomes a picture.
constexpr int framesAPicture = static_cast<int>(1 / ScriptedPlayer::frame) / picturesASecond;

// A strip limits only the height; the width is that of the window.
FilmWriter::Format FormatOf(Window& window, int height) {
  const Vec2 size = window.Screenshot().Size();
  return {.width = static_cast<int>(size.x),
          .height = height > 0 ? height : static_cast<int>(size.y),
          .rate = picturesASecond};
}

}  // namespace

Recorder::Recorder(Window& window, const std::string& path, double seconds, Strip strip)
    : window_(window),
      strip_(strip),
      film_(FilmWriter::Create(path, FormatOf(window, strip.height))),
      framesLeft_(static_cast<int>(seconds / ScriptedPlayer::frame)) {
  Mixer::Get().SetListener([this](std::span<const float> samples) {
    const std::lock_guard lock(mutex_);
    heard_.insert(heard_.end(), samples.begin(), samples.end());
  });
}

Recorder::~Recorder() {
  // The listener holds a pointer to this object, so it must go first.
  Mixer::Get().SetListener({});
  log::Guard("The film's end", [this] { film_->Finish(); });
}

bool Recorder::Frame() {
  // Two seconds at 60 frames a second count down from 120, which gives 60 pictures.
  if (framesLeft_-- % framesAPicture == 0) {
    const Picture picture = window_.Screenshot();
    const auto row = static_cast<std::size_t>(picture.Size().x) * 4;
    const auto rows = static_cast<std::size_t>(strip_.height > 0 ? strip_.height : picture.Size().y);
    const std::vector<std::uint8_t> pixels = picture.Pixels();
    // Skips the rows above the strip, at four bytes a pixel: 100 rows of 720 pixels are 288000
    // bytes.
    film_->AddPicture(std::span(pixels).subspan(static_cast<std::size_t>(strip_.top) * row, rows * row));
    // Locked only now, so that the listener needn't wait for the screenshot.
    const std::lock_guard lock(mutex_);
    film_->AddSound(heard_);
    heard_.clear();
  }
  return framesLeft_ > 0;
}

}  // namespace veloria
