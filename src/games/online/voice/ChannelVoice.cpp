#include "games/online/voice/ChannelVoice.h"

#include "base/Log.h"
#include "games/online/core/ConfigDataUtil.h"
#include "player/OwnId.h"

namespace veloria {

namespace {

constexpr auto entryPause = std::chrono::seconds(3);
constexpr auto longestConnect = std::chrono::seconds(6);

}  // namespace

// --- The way into the channel ---

void ChannelVoice::Connect(const std::string& channel, const std::string& address) {
  if (VoiceManager::IsVoiceBan() || channel.empty() || address.empty()) return;
  if (IsMine() && channel == channel_ && address == address_) return;
  // Forgets which players were muted when another part of the game used the voice service before. This list may even be
  // left from an earlier run of the game.
  if (!IsMine()) VoiceManager::SetMuteMembers({});
  VoiceManager::voiceType = type_;
  if (channel != channel_) wantsMicrophone_ = false;
  channel_ = channel;
  address_ = address;
  const RealTimeSettings& present = Service().settings;
  const bool isThere = present.serverAddress + ":" + std::to_string(present.serverPort) == address;
  if (!isThere) Service().Disconnect();
  Approach();
}

void ChannelVoice::Open() {
  wasWell_ = isMicrophoneSet_ = false;
  linkedAt_ = Clock::now();
  log::Guard("Voice", [this] {
    ConfigDataUtil::UseVoiceServer(Service().settings, address_);
    Service().Connect(OwnId());
    VoiceManager::ConfigVoiceSettings();
  });
}

void ChannelVoice::Approach() {
  nextTry_ = Clock::now() + entryPause;
  RevavIzodaroVoice& service = Service();
  if (!service.Connection()) return Open();
  if (!service.IsConnected()) {
    // Starts a new connection, because the old one waits longer and longer between its attempts. After a minute without
    // a network, it would still wait when the network is back.
    if (Clock::now() < linkedAt_ + longestConnect) return;
    service.Disconnect();
    return Open();
  }
  linkedAt_ = Clock::now();
  if (service.ChannelName() == channel_) return;
  // Leaves the voice channel in which the player still is, if it is another one. When the server confirms that, this
  // function is called again to enter the wanted channel.
  service.IsSubscribed() ? service.Unsubscribe() : service.Subscribe(channel_);
}

void ChannelVoice::Disconnect() {
  const bool wasMine = IsMine();
  channel_.clear();
  wantsMicrophone_ = false;
  if (!wasMine) return;
  Service().Disconnect();
  VoiceManager::SetMuteMembers({});
}

void ChannelVoice::Update() {
  ReopenMicrophone();
  HasLostMicrophone();
  if (!IsMine() || Clock::now() < nextTry_) return;
  if (VoiceManager::IsVoiceBan()) return Disconnect();
  // Tries again to enter the voice channel. The server doesn't answer players whom it doesn't know yet, but it may
  // learn of this player at any moment.
  Approach();
}

// --- What the service tells ---

void ChannelVoice::OnConnected() {
  if (IsMine()) Approach();
}

void ChannelVoice::OnConnectFail(std::int32_t, const std::string& message) {
  if (!IsMine()) return;
  log::Error("Voice: " + message);
  channel_.clear();
}

void ChannelVoice::OnConnectionStatusChanged(voice::ConnectionStatus status) {
  if (!IsMine()) return;
  wasWell_ |= status == voice::ConnectionStatus::Connected;
  if (status != voice::ConnectionStatus::Degraded || !wasWell_) return;
  Service().Disconnect();
  nextTry_ = Clock::now() + entryPause;
}

void ChannelVoice::OnSubscribeReceived(const std::string& channel) {
  if (!IsMine()) return;
  Service().SetMuted(true);
  isMicrophoneSet_ = false;
  if (channel != channel_) Approach();
}

void ChannelVoice::OnUnsubscribeReceived(const std::string&) {
  if (!IsMine()) return;
  // Whoever is out of the voice channel has a closed microphone, also if the server lets them in again by itself.
  isMicrophoneSet_ = false;
  Approach();
}

void ChannelVoice::OnPlayerJoinedChannel(const std::string& playerId, VoicePlayerState& state) {
  if (IsMine()) state.SetLocallyMuted(VoiceManager::IsMemberMuted(playerId));
}

// --- Voices ---

bool ChannelVoice::ToggleMicrophone() {
  if (!IsIn() || !Service().IsAvailable()) return true;
  wantsMicrophone_ = Service().IsMuted();
  isMicrophoneSet_ = true;
  Service().SetMuted(!wantsMicrophone_);
  return !HasLostMicrophone();
}

void ChannelVoice::ReopenMicrophone() {
  if (!wantsMicrophone_ || isMicrophoneSet_ || !IsIn() || !Service().IsAvailable()) return;
  isMicrophoneSet_ = true;
  Service().SetMuted(false);
}

// A browser may first ask the player whether the page may hear them, and close the microphone after their answer.
bool ChannelVoice::HasLostMicrophone() {
  if (!wantsMicrophone_ || !isMicrophoneSet_ || !IsIn() || !Service().IsMuted()) return false;
  wantsMicrophone_ = false;
  if (tellOfMicrophone) tellOfMicrophone();
  return true;
}

void ChannelVoice::CloseMicrophone() {
  wantsMicrophone_ = false;
  if (IsIn()) Service().SetMuted(true);
}

VoiceLook ChannelVoice::LookOf(const std::string& playerId) const {
  if (!IsIn()) return VoiceLook::None;
  if (playerId == Service().LocalPlayerId()) {
    if (Service().IsMuted()) return VoiceLook::Muted;
    return Service().IsCurrentPlayerSpeaking() ? VoiceLook::Speaking : VoiceLook::Open;
  }
  const VoicePlayerState* const member = Service().FindSubscriber(playerId);
  if (!member) return VoiceLook::None;
  if (member->IsLocallyMuted()) return VoiceLook::Muted;
  return member->IsSpeaking() ? VoiceLook::Speaking : VoiceLook::Open;
}

bool ChannelVoice::HasOpenMicrophone(const std::string& playerId) const {
  const VoicePlayerState* const member = IsIn() ? Service().FindSubscriber(playerId) : nullptr;
  return member && member->IsMicrophoneOpen();
}

bool ChannelVoice::HasSpoken(const std::string& playerId) const {
  const VoicePlayerState* const member = IsIn() ? Service().FindSubscriber(playerId) : nullptr;
  return member && member->hasSpoken;
}

}  // namespace veloria
