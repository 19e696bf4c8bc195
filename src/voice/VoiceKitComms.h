#pragma once

#include <functional>

#include "base/OutsideWork.h"
#include "voice/RemoteVoice.h"
#include "voice/VoiceInput.h"

namespace veloria {

namespace voice {
class VoiceKitComms;
}  // namespace voice

// One member of a voice channel, as this player hears him.
class VoicePlayerState {
 public:
  VoicePlayerState(std::string name, bool isLocal) : name(std::move(name)), isLocal(isLocal) {}

  const std::string name;  // his player id
  const bool isLocal;
  bool hasSpoken = false;
  bool IsSpeaking() const { return voice->isSpeaking; }
  // For this player alone: neither heard nor recorded.
  bool IsLocallyMuted() const { return voice->IsMuted(); }
  void SetLocallyMuted(bool isMuted) { voice->SetMuted(isMuted); }

  const std::shared_ptr<voice::RemoteVoice> voice = std::make_shared<voice::RemoteVoice>();

 private:
  friend class voice::VoiceKitComms;
  std::shared_ptr<Voice> playback_;
  std::chrono::steady_clock::time_point speechAt_{};
};

namespace voice {

// The voices of one channel: this player's, which leave as packets, and the others', which are played. It knows no
// network.
class VoiceKitComms {
 public:
  VoiceKitComms(std::string localPlayerName, const VoiceSettings& settings)
      : localPlayerName(std::move(localPlayerName)), settings_(settings) {}
  ~VoiceKitComms() { Clear(); }
  VoiceKitComms(const VoiceKitComms&) = delete;

  const std::string localPlayerName;
  ActivationMode activationMode = ActivationMode::Open;
  ChannelType channelType = ChannelType::Room;

  // The microphone, closed at first. Where there is none it stays closed.
  bool IsMuted() const { return !input_.IsOpen(); }
  void SetMuted(bool isMuted);
  // Whether what the microphone hears now is speech.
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

  // --- For the network ---
  // Twice is once.
  void Enter(const std::string& name);
  void Exit(const std::string& name);
  // All go, unheard, and the microphone closes.
  void Clear();
  // A sound of somebody who is here; anybody else's is dropped.
  void Receive(const std::string& name, std::span<const std::uint8_t> sound);
  // Those to be sent, each the content of a packet of the kind Sound.
  std::vector<Bytes> TakeSounds();
  // Once a frame.
  void Step();

 private:
  void SetVolumes();

  const VoiceSettings& settings_;
  VoiceInput input_;
  States players_;
  bool isDeafened_ = false;
  float remoteVoiceVolume_ = 1;
  std::uint16_t nextNumber_ = 0;
  std::optional<OutsideWork> work_;  // voices pass as quickly as the clock
};

}  // namespace voice
}  // namespace veloria
