/*
 * Keeps the voice ban in memory and the list of muted players in the preferences, as one JSON
 * record from player id to true or false. Each question about a mute reads that record anew, and
 * each change writes it whole. ToggleMember also changes the mute that the voice service holds for
 * a member of the present channel.
 */
#include "games/online/voice/VoiceManager.h"

#include "base/Json.h"
#include "engine/platform/Preferences.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr const char* mutesKey = "player_Id";

}  // namespace

void VoiceManager::SetVoiceBan(bool isBanned) {
  isVoiceBan_ = isBanned;
  // The end of a ban doesn't connect again by itself; that is left to the next Connect of a voice
  // channel.
  if (isBanned) RevavIzodaroVoice::Get().Disconnect();
}

VoiceManager::Mutes VoiceManager::MuteMembers() {
  Mutes members;
  try {
    const Json read = Json::Parse(Preferences::GetString(mutesKey, "{}"));
    for (const auto& [player, isMuted] : read.Members()) members[player] = isMuted.As<bool>();
  } catch (const std::exception&) {
    // One bad entry is enough to drop the whole list, also the entries that were already read.
    return {};  // if the stored list of muted players is damaged, nobody counts as muted
  }
  return members;
}

void VoiceManager::SetMuteMembers(const Mutes& members) {
  Json record = Json::Record{};
  for (const auto& [player, isMuted] : members) record.Set(player, isMuted);
  PlayerData::Save(mutesKey, record.Write());
}

bool VoiceManager::IsMemberMuted(const std::string& playerId) {
  const Mutes members = MuteMembers();
  const auto found = members.find(playerId);
  // Unmuted players stay in the list with the value false, so being listed isn't enough.
  return found != members.end() && found->second;
}

bool VoiceManager::ToggleMember(const std::string& playerId) {
  VoicePlayerState* const member = RevavIzodaroVoice::Get().FindSubscriber(playerId);
  // Someone who isn't in the channel can't be toggled; their stored state is returned unchanged.
  if (!member) return IsMemberMuted(playerId);
  member->SetLocallyMuted(!member->IsLocallyMuted());
  Mutes members = MuteMembers();
  // Takes the state from the voice service after the switch, so the stored list agrees with what
  // is heard even if the two differed before.
  members[playerId] = member->IsLocallyMuted();
  SetMuteMembers(members);
  return member->IsLocallyMuted();
}

void VoiceManager::ConfigVoiceSettings() {
  RevavIzodaroVoice& service = RevavIzodaroVoice::Get();
  service.voiceSettings = {.forwardErrorCorrection = true,
                           .quality = voice::Amount::Low,
                           .frameSize = voice::FrameSize::Large,
                           .noiseSuppression = voice::Amount::Moderate,
                           .speechSensitivity = voice::Amount::Low,
                           .isEchoDelayAgnostic = true,
                           .echoSuppression = voice::Amount::High,
                           .echoRouting = voice::EchoRouting::LoudSpeakerphone,
                           .removesBackgroundSound = true,
                           .backgroundSoundRemoval = 1};
  service.debugSettings = {};
  service.SetRemoteVoiceVolume(1);
  service.SetActivationMode(voice::ActivationMode::Open);
}

}  // namespace veloria
