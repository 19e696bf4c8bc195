#pragma once

#include <string>
#include <vector>

#include "engine/sound/Mixer.h"
#include "engine/sound/Mp3Reader.h"

namespace veloria {

// Music that goes round for ever, one movement after the other. It is decoded while it plays, because each decoded
// minute would take 20 MB.
class Song : public SoundStream {
 public:
  // Each movement holds the bytes of an MP3 file. Together the movements make a ring without a seam.
  explicit Song(std::vector<std::string> movements);

  void Read(std::span<float> out) override;

 private:
  std::vector<std::string> movements_;
  std::size_t present_ = 0;
  Mp3Reader reader_;
};

}  // namespace veloria
