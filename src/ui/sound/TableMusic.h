#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Random.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Mp3Reader.h"

namespace veloria {

// The music at the tables: single pieces, between which long silences leave the table to the cards. It never ends, and
// brings a piece back only after most of the others.
class TableMusic : public SoundStream {
 public:
  // Each of the `pieces` holds the bytes of an MP3 file.
  TableMusic(std::vector<std::string> pieces, Random random);

  // Begins with the silence that a player hears who has just sat down.
  void BeginAnew();
  void Read(std::span<float> out) override;

 private:
  std::vector<std::string> pieces_;  // the piece that was played last stands at the end
  std::optional<Mp3Reader> playing_;
  std::size_t silence_ = 0;  // how many samples of silence are still to come
  Random random_;
};

}  // namespace veloria
