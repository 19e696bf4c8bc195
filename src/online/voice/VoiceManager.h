#pragma once

#include <map>
#include <string>

#include "base/Words.h"

namespace veloria {

// For whom a moderator has silenced.
inline const Words voiceIsClosed{.fa = "به علت تخلف، این امکان غیرفعال است",
                                 .en = "Due to a violation, this feature is disabled"};

// Those who use the voice service, which has one connection for all of them.
enum class VoiceType { game, clan, visitor, ZoruZada };

// What all voices of the game share.
class VoiceManager {
 public:
  // Who uses the service now; the others take no notice of what it tells.
  static inline VoiceType voiceType = VoiceType::game;

  // Whether a moderator has silenced the player. That ends his voices at once, until he hears that it is over.
  static bool IsVoiceBan() { return isVoiceBan_; }
  static void SetVoiceBan(bool isBanned);

  // Those whom the player doesn't want to hear, by id. What is read is a copy.
  using Mutes = std::map<std::string, bool>;
  static Mutes MuteMembers();
  static void SetMuteMembers(const Mutes& members);
  static bool IsMemberMuted(const std::string& playerId);
  // Flips whether a member of the present channel is heard; what he is from now on.
  static bool ToggleMember(const std::string& playerId);

  // How voices are cleaned and coded; before each connection.
  static void ConfigVoiceSettings();

 private:
  static inline bool isVoiceBan_ = false;
};

}  // namespace veloria
