#include "engine/sound/Song.h"

#include <cmath>

namespace veloria {

void Song::Read(std::span<float> out) {
  // When one movement of the music has ended, the next one begins. Movements without any sound are skipped. The music
  // ends if all movements are empty.
  std::size_t empty = 0;
  for (std::size_t done = 0; done < out.size() && empty <= movements_.size();) {
    if (movements_.empty()) return;
    if (!reader_) {
      const std::string& bytes = movements_[present_].Bytes();
      if (bytes.empty()) break;  // a browser is still loading it
      reader_.emplace(bytes, SoundClip::rate);
    }
    const std::size_t read = reader_->Read(out.subspan(done));
    done += read;
    if (done == out.size()) break;
    reader_.reset();
    present_ = (present_ + 1) % movements_.size();
    empty = read > 0 ? 0 : empty + 1;
  }
  if (empty > movements_.size()) movements_.clear();
  std::ranges::replace_if(out, [](float sample) { return !std::isfinite(sample); }, 0.0f);
}

}  // namespace veloria
