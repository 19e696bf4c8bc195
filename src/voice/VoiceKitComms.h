#pragma once

#include <functional>

#include "base/OutsideWork.h"
#include "voice/RemoteVoice.h"
#include "voice/VoiceInput.h"

namespace veloria {

namespace voice {
class VoiceKitComms;
}  // namespace voice

// A member of a voice channel, as the local player hears them.
class VoicePlayerState {
 public:
  VoicePlayerState(std::string name, bool isLocal) : name(std::move(name)), isLocal(isLocal) {}

  const std::string name;  // the member's player id
  const bool isLocal;
  bool hasSpoken = false;
  bool IsSpeaking() const { return voice->isSpeaking; }
  // A member who is muted here is neither heard nor recorded on this device. The others still hear them.
  bool IsLocallyMuted() const { return voice->IsMuted(); }
  void SetLocallyMuted(bool isMuted) { voice->SetMuted(isMuted); }

  const std::shared_ptr<voice::RemoteVoice> voice = std::make_shared<voice::RemoteVoice>();

 private:
  friend class voice::VoiceKitComms;
  std::shared_ptr<Voice> playback_;
  std::chrono::steady_clock::time_point speechAt_{};
};

namespace voice {

// The voices of one channel. The local player's voice leaves as packets, and those of the others are played. This class
// knows no network.
class VoiceKitComms {
 public:
  VoiceKitComms(std::string localPlayerName, const VoiceSettings& settings)
      : localPlayerName(std::move(localPlayerName)), settings_(settings) {}
  ~VoiceKitComms() { Clear(); }
  VoiceKitComms(const VoiceKitComms&) = delete;

  const std::string localPlayerName;
  ActivationMode activationMode = ActivationMode::Open;
  ChannelType channelType = ChannelType::Room;

  // Opens and closes the microphone. It is closed at first, and stays closed if there is none.
  bool IsMuted() const { return !input_.IsOpen(); }
  void SetMuted(bool isMuted);
  // Whether the microphone hears speech now.
  bool IsSpeaking() const { return input_.IsSpeech(); }
  bool IsDeafened() const { return isDeafened_; }
  void SetDeafened(bool isDeafened);
  float RemoteVoiceVolume() const { return remoteVoiceVolume_; }
  void SetRemoteVoiceVolume(float volume);

  using States = std::vector<std::shared_ptr<VoicePlayerState>>;
  const States& Players() const { return players_; }
  VoicePlayerState* Find(const std::string& name) const;

  using OnPlayer = std::function<void(VoicePlayerState&)>;
  OnPlayer onPlayerEntered, onPlayerExited, onPlayerStartedSpeaking, onPlayerStoppedSpeaking;

  // --- The functions below are for the network. Entering twice has no further effect ---
  void Enter(const std::string& name);
  void Exit(const std::string& name);
  // Removes all members without telling anybody, and closes the microphone.
  void Clear();
  // Plays a sound of a member. Sounds of anybody else are dropped.
  void Receive(const std::string& name, std::span<const std::uint8_t> sound);
  // Takes the sounds that are to be sent. Each is the content of a packet of the kind `Sound`.
  std::vector<Bytes> TakeSounds();
  // Must be called once a frame.
  void Step();

 private:
  void SetVolumes();

  const VoiceSettings& settings_;
  VoiceInput input_;
  States players_;
  bool isDeafened_ = false;
  float remoteVoiceVolume_ = 1;
  std::uint16_t nextNumber_ = 0;
  // Held while voices are in use, because a test can't play them faster than the clock.
  std::optional<OutsideWork> work_;
};

}  // namespace voice
}  // namespace veloria
