#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>

namespace veloria::server {

// Who may do what in a voice channel. The ids of rooms and clans are public, so knowing a channel's name lets nobody
// in.
struct VoiceRights {
  // The players who may listen to the voice channel and, unless `speakers` is set, speak there.
  std::set<std::string> members;
  std::optional<std::set<std::string>> speakers;  // if this is set, only these players may speak in the voice channel
  std::set<std::string> leaders;                  // the players who may change the settings of the voice channel

  bool MaySpeak(const std::string& player) const { return speakers ? speakers->contains(player) : true; }
  bool operator==(const VoiceRights&) const = default;
};

// Tells the voice server who may be in a channel from now on; a channel without members is closed. Any thread may call
// this.
using VoiceDoor = std::function<void(const std::string& channel, const VoiceRights& rights)>;

}  // namespace veloria::server
