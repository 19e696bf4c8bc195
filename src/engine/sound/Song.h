#pragma once

#include <optional>
#include <vector>

#include "engine/sound/Mixer.h"
#include "engine/sound/Mp3Reader.h"
#include "engine/sound/Tune.h"

namespace veloria {

// Background music that repeats for ever. It may consist of several movements, which are played one after the other.
// The MP3 files are decoded while they play, because each minute of decoded music would take 20 MB of memory.
class Song : public SoundStream {
 public:
  // The movements follow one another without a pause, and after the last one the first begins again.
  explicit Song(std::vector<Tune> movements) : movements_(std::move(movements)) {}

  void Read(std::span<float> out) override;
  bool CanWait() const override { return true; }

 private:
  std::vector<Tune> movements_;
  std::size_t present_ = 0;
  std::optional<Mp3Reader> reader_;  // reads the present movement
};

}  // namespace veloria
