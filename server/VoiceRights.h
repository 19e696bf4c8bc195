#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>

namespace veloria::server {

// Who may do what in a voice channel. Ids of rooms and clans are public, so nobody is let in for knowing a name.
struct VoiceRights {
  std::set<std::string> members;                  // who may hear and, unless told otherwise, be heard
  std::optional<std::set<std::string>> speakers;  // who may be heard
  std::set<std::string> leaders;                  // who may set the channel's properties

  bool MaySpeak(const std::string& player) const { return speakers ? speakers->contains(player) : true; }
  bool operator==(const VoiceRights&) const = default;
};

// Tells the voice station who may be in a channel from now on; one without members is closed. Any thread may call.
using VoiceDoor = std::function<void(const std::string& channel, const VoiceRights& rights)>;

}  // namespace veloria::server
