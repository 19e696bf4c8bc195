#include "base/KnownHost.h"

namespace veloria {

// A page only talks to the services that have handed it out. Whether these are who they say, the browser has checked
// before the page came, and it keeps all that belongs to the page apart from those of other hosts. So the game counts
// as being at home.
void KnownHost::Visit(const std::string&, const std::filesystem::path&) {}
bool KnownHost::IsAt(const std::string&) { return false; }
std::string KnownHost::Encrypt(std::string address) { return address; }
bool KnownHost::HasKey(const std::string&) { return false; }
std::string KnownHost::Certificate() { return {}; }
std::string KnownHost::Identity() { return {}; }
bool KnownHost::HasChanged() { return false; }
bool KnownHost::IsDiskFull() { return false; }
void KnownHost::Forget() {}

}  // namespace veloria
