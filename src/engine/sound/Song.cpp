#include "engine/sound/Song.h"

#include <cmath>

namespace veloria {

Song::Song(std::vector<std::string> movements)
    : movements_(std::move(movements)), reader_(movements_.front(), SoundClip::rate) {}

void Song::Read(std::span<float> out) {
  if (movements_.empty()) return;
  std::size_t done = reader_.Read(out);
  // When one movement of the music has ended, the next one begins. Movements without any sound are skipped. The loop
  // ends if all movements are empty.
  for (std::size_t empty = 0; done < out.size() && empty < movements_.size(); ++empty) {
    present_ = (present_ + 1) % movements_.size();
    reader_ = Mp3Reader(movements_[present_], SoundClip::rate);
    const std::size_t read = reader_.Read(out.subspan(done));
    if (read > 0) empty = 0;
    done += read;
  }
  if (done == 0) movements_.clear();
  std::ranges::replace_if(out, [](float sample) { return !std::isfinite(sample); }, 0.0f);
}

}  // namespace veloria
