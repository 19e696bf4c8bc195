#pragma once

#include <string>
#include <vector>

#include "engine/sound/Mixer.h"
#include "engine/sound/Mp3Reader.h"

namespace veloria {

// Background music that repeats for ever. It may consist of several movements, which are played one after the other.
// The MP3 files are decoded while they play, because each minute of decoded music would take 20 MB of memory.
class Song : public SoundStream {
 public:
  // Each of the `movements` holds the bytes of an MP3 file. They follow one another without a pause, and after the last
  // one the first begins again.
  explicit Song(std::vector<std::string> movements);

  void Read(std::span<float> out) override;
  bool CanWait() const override { return true; }

 private:
  std::vector<std::string> movements_;
  std::size_t present_ = 0;
  Mp3Reader reader_;
};

}  // namespace veloria
