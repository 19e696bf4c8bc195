#pragma once

#include <functional>

#include "base/OutsideWork.h"
#include "net/voice/RemoteVoice.h"
#include "net/voice/VoiceInput.h"

namespace veloria {

namespace voice {
class VoiceKitComms;
}  // namespace voice

// A member of a voice channel: whether they speak, and whether the local player has muted them.
class VoicePlayerState {
 public:
  VoicePlayerState(std::string name, bool isLocal) : name(std::move(name)), isLocal(isLocal) {}

  const std::string name;  // the player id of this member of the voice channel
  const bool isLocal;
  bool hasSpoken = false;
  bool IsSpeaking() const { return voice->isSpeaking; }
  // Whether this member's microphone is on. While it is, it sends sounds all the time, also when nobody speaks.
  bool IsMicrophoneOpen() const { return std::chrono::steady_clock::now() < soundAt_ + std::chrono::seconds(1); }
  // Mutes a member of the voice channel on this device, where they are then neither heard nor recorded. The others
  // still hear them.
  bool IsLocallyMuted() const { return voice->IsMuted(); }
  void SetLocallyMuted(bool isMuted) { voice->SetMuted(isMuted); }

  const std::shared_ptr<voice::RemoteVoice> voice = std::make_shared<voice::RemoteVoice>();

 private:
  friend class voice::VoiceKitComms;
  std::shared_ptr<Voice> playback_;
  std::chrono::steady_clock::time_point speechAt_{}, soundAt_{};
};

namespace voice {

// Manages the voices of one voice channel. It turns the local player's voice into packets, and plays the voices from
// the other members' packets. Sending and receiving the packets is the work of other classes.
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
  // Whether the local player speaks into the microphone now.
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
  // Removes all members from the list of the voice channel without raising events, and closes the microphone.
  void Clear();
  // Plays the voice packet of a member. Packets of anybody else are dropped.
  void Receive(const std::string& name, std::span<const std::uint8_t> sound);
  // Takes the pieces of the local player's voice that are to be sent. Each is the content of a packet of the kind
  // `Sound`.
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
  // Automatic tests usually run faster than real time. While somebody speaks or the microphone is open, this object
  // makes them run in real time, because voices can't be played faster.
  std::optional<OutsideWork> work_;
};

}  // namespace voice
}  // namespace veloria
