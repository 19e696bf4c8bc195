#include "ui/sound/TableMusic.h"

#include <algorithm>

namespace veloria {

namespace {

constexpr float firstSilence = 20, shortestSilence = 45, longestSilence = 105;  // seconds
// The next piece is drawn from so many that have been silent longest.
constexpr int longestSilent = 4;

std::size_t SamplesOf(float seconds) { return static_cast<std::size_t>(seconds * SoundClip::rate) * 2; }

}  // namespace

TableMusic::TableMusic(std::vector<std::string> pieces, Random random) : pieces_(std::move(pieces)), random_(random) {
  random_.Shuffle(pieces_);
  BeginAnew();
}

void TableMusic::BeginAnew() {
  playing_.reset();
  silence_ = SamplesOf(firstSilence);
}

void TableMusic::Read(std::span<float> out) {
  while (!out.empty() && !pieces_.empty()) {
    if (silence_ > 0) {
      const std::size_t passed = std::min(silence_, out.size());
      silence_ -= passed;
      out = out.subspan(passed);
      continue;
    }
    if (!playing_) {
      const auto next = pieces_.begin() + random_.Range(0, std::min<int>(longestSilent, std::ssize(pieces_)));
      std::rotate(next, next + 1, pieces_.end());
      playing_.emplace(pieces_.back(), SoundClip::rate);
    }
    const std::size_t heard = playing_->Read(out);
    out = out.subspan(heard);
    if (out.empty()) continue;
    playing_.reset();
    silence_ = SamplesOf(random_.Range(shortestSilence, longestSilence));
  }
}

}  // namespace veloria
