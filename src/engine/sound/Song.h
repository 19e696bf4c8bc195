#pragma once

#include <string>
#include <vector>

#include "engine/sound/Mixer.h"
#include "engine/sound/Mp3Reader.h"

namespace veloria {

// Music that is repeated for ever, one movement after the other. It is decoded while it plays, because each decoded
// minute would take 20 MB.
class Song : public SoundStream {
 public:
  // Each of the `movements` holds the bytes of an MP3 file. They follow one another without a pause, and after the last
  // one the first begins again.
  explicit Song(std::vector<std::string> movements);

  void Read(std::span<float> out) override;

 private:
  std::vector<std::string> movements_;
  std::size_t present_ = 0;
  Mp3Reader reader_;
};

}  // namespace veloria
