#pragma once

#include <optional>
#include <vector>

#include "base/Random.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Mp3Reader.h"
#include "engine/sound/Tune.h"

namespace veloria {

// The music at the tables: players who take turns, each with two of their three tunes, and between them long silences
// that leave the table to the cards. It never ends.
class TableMusic : public SoundStream {
 public:
  // The first three tunes belong to one player, the next three to another.
  TableMusic(std::vector<Tune> tunes, Random random);

  // Begins with the silence that somebody hears who has just sat down.
  void BeginAnew();
  void Read(std::span<float> out) override;
  bool CanWait() const override { return true; }

 private:
  // The three tunes of whoever played last stand at the end, and of these the one that was heard last.
  std::vector<Tune> tunes_;
  int toCome_ = 0;  // how many tunes the present player is still going to play
  std::optional<Mp3Reader> playing_;
  std::size_t silence_ = 0;  // how many samples of silence are still to come
  Random random_;
};

}  // namespace veloria
