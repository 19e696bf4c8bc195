#pragma once

#include <map>
#include <string>

#include "base/Words.h"

namespace veloria {

// The words that are shown to players whom a moderator has silenced.
inline const Words voiceIsClosed{.fa = "به علت تخلف، این امکان غیرفعال است",
                                 .en = "Due to a violation, this feature is disabled"};

// The users of the voice service, which has one connection for all of them.
enum class VoiceType { game, clan, visitor, ZoruZada };

// The state that all parts of the game with voices share: who uses the voice service, and who is muted.
class VoiceManager {
 public:
  // The part of the game that uses the voice service now; all others ignore what the service tells.
  static inline VoiceType voiceType = VoiceType::game;

  // Whether a moderator has silenced the player. That closes their voice connections at once, until they are told that
  // it is over.
  static bool IsVoiceBan() { return isVoiceBan_; }
  static void SetVoiceBan(bool isBanned);

  // The players, by id, and whether the local player has muted them. Reading gives a copy.
  using Mutes = std::map<std::string, bool>;
  static Mutes MuteMembers();
  static void SetMuteMembers(const Mutes& members);
  static bool IsMemberMuted(const std::string& playerId);
  // Mutes a member of the present channel, or lets them be heard again; answers whether they are muted now.
  static bool ToggleMember(const std::string& playerId);

  // Sets how recorded voices are filtered and compressed; called before each connection.
  static void ConfigVoiceSettings();

 private:
  static inline bool isVoiceBan_ = false;
};

}  // namespace veloria
