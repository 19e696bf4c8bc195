/*
 * Plays three hours of table music in tenths of a second and checks who plays what and how long
 * the silences last. `MakeTune` gives each tune its own pitch, and `NumberOf` finds the tune again
 * from the sound alone. The fixed seed makes each run draw the same order.
 */
#include "ui/sound/TableMusic.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

#include "net/voice/AudioUtil.h"

namespace veloria {
namespace {

// Each tune is a tone of its own, two seconds long, by which it can be told from the others.
constexpr int step = 200;

Tune MakeTune(int number) {
  std::vector<float> tone(SoundClip::rate * 2);
  for (std::size_t i = 0; i < tone.size(); ++i) {
    const float turns = static_cast<float>(step * (number + 1)) * static_cast<float>(i) / SoundClip::rate;
    tone[i] = 0.5f * std::sin(2 * std::numbers::pi_v<float> * turns);
  }
  return Tune(AudioUtil::ToMp3Data(tone, 1, SoundClip::rate, 64));
}

// Counts the rising zero crossings in one of the two interleaved channels. Tune 4 has 1000 Hz, so
// a tenth holds about 100 waves, and 10 * 100 / 200 - 1 = 4. Rounding absorbs a wave cut off at
// the edge.
int NumberOf(std::span<const float> tenth) {
  int waves = 0;
  for (std::size_t i = 2; i < tenth.size(); i += 2) waves += tenth[i - 2] < 0 && tenth[i] >= 0;
  return static_cast<int>(std::lround(10.0f * static_cast<float>(waves) / step)) - 1;
}

TEST(TableMusicTest, PlayersTakeTurnsWithTwoTunesAndLongSilences) {
  constexpr int players = 8, known = 3, evening = 3 * 60 * 60;
  std::vector<Tune> tunes;
  for (int i = 0; i < players * known; ++i) tunes.push_back(MakeTune(i));
  TableMusic music(std::move(tunes), Random(7));
  std::vector<int> played;
  std::vector<float> silences;
  std::vector<float> tenth(SoundClip::rate / 10 * 2);
  float silence = 0;
  for (int i = 0; i < evening * 10; ++i) {
    std::ranges::fill(tenth, 0.0f);
    music.Read(tenth);
    if (std::ranges::max(tenth) < 0.1f) {
      silence += 0.1f;
    } else if (silence > 0) {
      // Only the first loud tenth after a silence gets here; the rest of the second tune finds
      // `silence` at zero and is skipped.
      silences.push_back(std::exchange(silence, 0.0f));
      for (const int wait : {5, 20}) {  // half a second into the first tune, and then as far into the second one
        for (int skipped = 0; skipped < wait; ++skipped, ++i) music.Read(tenth);
        played.push_back(NumberOf(tenth));
      }
    }
  }
  ASSERT_GT(played.size(), 200u);
  EXPECT_NEAR(silences.front(), 20, 0.3f);
  EXPECT_GT(*std::min_element(silences.begin() + 1, silences.end()), 44.7f);
  EXPECT_LT(*std::max_element(silences.begin() + 1, silences.end()), 105.3f);
  for (std::size_t i = 1; i < played.size(); i += 2) {
    EXPECT_EQ(played[i] / known, played[i - 1] / known) << "two players in one go";
    // The last 16 tunes, or eight goes of two, must all differ. A player who knows three tunes
    // can't fill two such goes, so each of the eight players comes once.
    const auto turns = std::min<std::size_t>(i + 1, 2 * players);
    EXPECT_EQ(std::set(played.begin() + i + 1 - turns, played.begin() + i + 1).size(), turns)
        << "a tune returns too early";
  }
  EXPECT_EQ(std::set(played.begin(), played.begin() + 4 * players).size(), players * known) << "a tune is never heard";
  music.BeginAnew();
  // Nineteen seconds stay just within the opening silence of about 20.
  std::vector<float> first(SoundClip::rate * 2 * 19);
  music.Read(first);
  EXPECT_EQ(std::ranges::max(first), 0);
}

}  // namespace
}  // namespace veloria
