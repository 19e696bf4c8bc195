#pragma once

#include <map>
#include <string>

#include "base/Words.h"

namespace veloria {

// The message for players who want to speak although a moderator has banned them from voice chat.
inline const Words voiceIsClosed{.fa = "به علت تخلف، این امکان غیرفعال است",
                                 .en = "Due to a violation, this feature is disabled"};

// The parts of the game that have voice chat. Only one of them can use the voice service at a time.
enum class VoiceType { game, clan, visitor, ZoruZada };

// The state that all parts of the game with voice chat share: which of them uses the voice service, and who is muted.
class VoiceManager {
 public:
  // The part of the game that uses the voice service now; all other parts ignore the service's events.
  static inline VoiceType voiceType = VoiceType::game;

  // Whether a moderator has silenced the player. Their voice connection is then closed until the server tells that the
  // ban is over.
  static bool IsVoiceBan() { return isVoiceBan_; }
  static void SetVoiceBan(bool isBanned);

  // Which players the local player has muted, by player id. Reading returns a copy.
  using Mutes = std::map<std::string, bool>;
  static Mutes MuteMembers();
  static void SetMuteMembers(const Mutes& members);
  static bool IsMemberMuted(const std::string& playerId);
  // Mutes a player in the present voice channel, or unmutes them; returns whether they are muted now.
  static bool ToggleMember(const std::string& playerId);

  // Sets how the microphone's sound is filtered and compressed; called before each connection.
  static void ConfigVoiceSettings();

 private:
  static inline bool isVoiceBan_ = false;
};

}  // namespace veloria
