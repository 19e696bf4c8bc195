/*
 * Fills the mixer's buffers with silences and tunes in turn. Whose turn it is and which tune comes
 * next lies in the order of tunes_ alone, which Read rotates; after the constructor, only the
 * lengths of the silences are random.
 */
#include "ui/sound/TableMusic.h"

#include <algorithm>

namespace veloria {

namespace {

constexpr float firstSilence = 20, shortestSilence = 45, longestSilence = 105;  // seconds
constexpr int known = 3, inOneGo = 2;  // how many tunes each player knows, and how many they play without a silence

std::size_t SamplesOf(float seconds) { return static_cast<std::size_t>(seconds * SoundClip::rate) * 2; }

}  // namespace

TableMusic::TableMusic(std::vector<Tune> tunes, Random random) : tunes_(std::move(tunes)), random_(random) {
  const int players = static_cast<int>(tunes_.size()) / known;
  for (int player = 0; player < players; ++player) random_.Shuffle(std::span(tunes_).subspan(player * known, known));
  std::rotate(tunes_.begin(), tunes_.begin() + random_.Range(0, players) * known, tunes_.end());
  BeginAnew();
}

void TableMusic::BeginAnew() {
  playing_.reset();
  toCome_ = 0;
  silence_ = SamplesOf(firstSilence);
}

void TableMusic::Read(std::span<float> out) {
  while (!out.empty() && !tunes_.empty()) {
    if (silence_ > 0) {
      const std::size_t passed = std::min(silence_, out.size());
      silence_ -= passed;
      out = out.subspan(passed);
      continue;
    }
    if (!playing_) {
      if (toCome_ == 0) {
        // The last three tunes belong to whoever plays now, so this passes the turn on.
        std::rotate(tunes_.begin(), tunes_.begin() + known, tunes_.end());
        toCome_ = inOneGo;
      }
      const auto next = tunes_.end() - known;
      if (next->Bytes().empty()) return;  // a browser is still loading it
      // Of a b c, a is played and goes to the end: b c a. After b, the player's next turn begins
      // with c.
      std::rotate(next, next + 1, tunes_.end());
      playing_.emplace(tunes_.back().Bytes(), SoundClip::rate);
    }
    const std::size_t heard = playing_->Read(out);
    out = out.subspan(heard);
    // A full buffer says nothing about the end of the tune; only a short read does.
    if (out.empty()) continue;
    playing_.reset();
    if (--toCome_ == 0) silence_ = SamplesOf(random_.Range(shortestSilence, longestSilence));
  }
}

}  // namespace veloria
