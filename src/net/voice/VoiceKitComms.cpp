/*
 * Keeps the members of a voice channel and carries sound both ways between them and the network.
 * `TakeSounds` puts a header of three bytes before each frame to be sent, and `Receive` reads the
 * same header and passes the rest to the member's RemoteVoice, which the mixer plays as a stream.
 * Speech starts in `Receive` but ends in `Step`, by a timeout. Changes to a playback that the
 * mixer may already hold are made under the mixer's lock.
 */
#include "net/voice/VoiceKitComms.h"

namespace veloria::voice {

namespace {

using Now = std::chrono::steady_clock;

// The size of a voice packet's header in bytes. It holds the packet's number, and whether the sound is speech.
constexpr std::size_t headSize = 3;
// How late the next packet of a voice may be before the player counts as silent.
constexpr auto soundMayBeLate = std::chrono::milliseconds(200);

}  // namespace

// Does nothing if the state is already right, so an open microphone isn't opened anew. If opening
// fails, `IsMuted` simply stays true.
void VoiceKitComms::SetMuted(bool isMuted) {
  if (isMuted == IsMuted()) return;
  isMuted ? input_.Close() : static_cast<void>(input_.Open(settings_));
}

void VoiceKitComms::SetDeafened(bool isDeafened) {
  isDeafened_ = isDeafened;
  SetVolumes();
}

void VoiceKitComms::SetRemoteVoiceVolume(float volume) {
  remoteVoiceVolume_ = volume;
  SetVolumes();
}

void VoiceKitComms::SetVolumes() {
  const auto lock = Mixer::Get().Lock();
  for (const auto& player : players_) {
    if (player->playback_) player->playback_->volume = isDeafened_ ? 0 : remoteVoiceVolume_;
  }
}

VoicePlayerState* VoiceKitComms::Find(const std::string& name) const {
  const auto found = std::ranges::find(players_, name, [](const auto& player) { return player->name; });
  return found == players_.end() ? nullptr : found->get();
}

void VoiceKitComms::Enter(const std::string& name) {
  if (Find(name)) return;
  const auto player = std::make_shared<VoicePlayerState>(name, name == localPlayerName);
  players_.push_back(player);
  // The local player gets no playback and raises no event, so the other methods must expect a null
  // `playback_`.
  if (player->isLocal) return;
  player->playback_ = std::make_shared<Voice>();
  player->playback_->stream = player->voice;
  player->playback_->group = SoundGroup::People;
  player->playback_->isPlaying = true;
  // Runs before the mixer gets the voice, so that somebody who enters while the player is deafened
  // starts at volume 0.
  SetVolumes();
  Mixer::Get().Add(player->playback_);
  if (onPlayerEntered) onPlayerEntered(*player);
}

void VoiceKitComms::Exit(const std::string& name) {
  const auto found = std::ranges::find(players_, name, [](const auto& player) { return player->name; });
  if (found == players_.end()) return;
  // This copy keeps the member alive after the erasure, for the event at the end.
  const std::shared_ptr<VoicePlayerState> player = *found;
  players_.erase(found);
  if (!player->playback_) return;
  {
    const auto lock = Mixer::Get().Lock();
    player->playback_->isPlaying = false;
  }
  if (onPlayerExited) onPlayerExited(*player);
}

void VoiceKitComms::Clear() {
  SetMuted(true);
  const auto lock = Mixer::Get().Lock();
  for (const auto& player : players_) {
    if (player->playback_) player->playback_->isPlaying = false;
  }
  players_.clear();
  work_.reset();
}

void VoiceKitComms::Receive(const std::string& name, std::span<const std::uint8_t> sound) {
  VoicePlayerState* const player = Find(name);
  if (!player || player->isLocal || sound.size() <= headSize) return;
  // The low byte comes first: the bytes 44 and 1 give 44 + 1 * 256 = 300.
  const auto number = static_cast<std::uint16_t>(sound[0] | sound[1] << 8);
  player->voice->Add(number, Bytes(sound.begin() + headSize, sound.end()));
  player->soundAt_ = Now::now();
  if (sound[2] == 0) return;
  player->speechAt_ = player->soundAt_;
  player->hasSpoken = true;
  // `exchange` gives the previous value, so the event is raised by the first speech packet and not
  // by those that follow it.
  if (player->voice->isSpeaking.exchange(true)) return;
  if (onPlayerStartedSpeaking) onPlayerStartedSpeaking(*player);
}

std::vector<Bytes> VoiceKitComms::TakeSounds() {
  std::vector<Bytes> sounds;
  for (const VoiceInput::Frame& frame : input_.Take()) {
    // Counts frames that aren't sent, too, so a pause leaves a gap in the numbers. After 65,535
    // comes 0.
    const std::uint16_t number = nextNumber_++;
    const bool isActive =
        activationMode == ActivationMode::Open || (activationMode == ActivationMode::VoiceActivation && frame.isSpeech);
    if (!isActive || channelType == ChannelType::None) continue;
    Bytes sound = {static_cast<std::uint8_t>(number), static_cast<std::uint8_t>(number >> 8),
                   static_cast<std::uint8_t>(frame.isSpeech)};
    sound.insert(sound.end(), frame.sound.begin(), frame.sound.end());
    sounds.push_back(std::move(sound));
  }
  return sounds;
}

void VoiceKitComms::Step() {
  const Now::time_point now = Now::now();
  bool isAnybodyHeard = input_.IsOpen();
  // Loops over a copy of the list, because an event handler may let members enter or exit.
  for (const auto& player : States(players_)) {
    isAnybodyHeard |= player->voice->Waiting() > 0 || player->voice->isSpeaking;
    if (!player->voice->isSpeaking || now < player->speechAt_ + soundMayBeLate) continue;
    player->voice->isSpeaking = false;
    if (onPlayerStoppedSpeaking) onPlayerStoppedSpeaking(*player);
  }
  // Acts only on a change, as `emplace` would otherwise replace the running object in every frame.
  if (isAnybodyHeard != work_.has_value()) isAnybodyHeard ? static_cast<void>(work_.emplace()) : work_.reset();
}

}  // namespace veloria::voice
