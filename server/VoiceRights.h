#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>

namespace veloria::server {

// Who may do what in a voice channel. The ids of rooms and clans are public, so knowing a channel's name lets nobody
// in.
struct VoiceRights {
  std::set<std::string> members;                  // the players who may listen and, unless `speakers` is set, speak
  std::optional<std::set<std::string>> speakers;  // the players who may speak
  std::set<std::string> leaders;                  // the players who may set the channel's properties

  bool MaySpeak(const std::string& player) const { return speakers ? speakers->contains(player) : true; }
  bool operator==(const VoiceRights&) const = default;
};

// Tells the voice server who may be in a channel from now on; a channel without members is closed. Any thread may call
// this.
using VoiceDoor = std::function<void(const std::string& channel, const VoiceRights& rights)>;

}  // namespace veloria::server
