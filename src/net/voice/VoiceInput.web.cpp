#include "net/voice/VoiceInput.h"

#include "engine/sound/Microphone.h"

namespace veloria::voice {

namespace {

// How many frames may wait. The game takes none while its page is hidden, and nobody wants to hear them later.
constexpr std::size_t mostFrames = 50;

}  // namespace

struct VoiceInput::Inside {
  explicit Inside(const VoiceSettings& settings) : coder(settings) {}

  SpeechCoder coder;
  std::vector<Frame> frames;
  Microphone microphone;
};

VoiceInput::VoiceInput() = default;
VoiceInput::~VoiceInput() = default;

bool VoiceInput::Open(const VoiceSettings& settings) {
  Close();
  auto inside = std::make_unique<Inside>(settings);
  const bool isHeard = inside->microphone.Listen([&inside = *inside](std::span<const float> block) {
    if (inside.frames.size() >= mostFrames) return;
    std::ranges::move(inside.coder.Encode(block), std::back_inserter(inside.frames));
  });
  if (isHeard) inside_ = std::move(inside);
  return isHeard;
}

void VoiceInput::Close() { inside_.reset(); }
bool VoiceInput::IsSpeech() const { return inside_ && inside_->coder.IsSpeech(); }

std::vector<VoiceInput::Frame> VoiceInput::Take() {
  if (inside_ && !inside_->microphone.KeepOpen()) Close();
  return inside_ ? std::exchange(inside_->frames, {}) : std::vector<Frame>();
}

}  // namespace veloria::voice
