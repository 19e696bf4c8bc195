#include "base/KnownHost.h"

#include "base/WebAddress.h"

namespace veloria {

namespace {

// How the address of the services begins from which the page has come, such as https://192.168.1.5:8640
std::string origin;

std::size_t EndOfPlace(const std::string& address) { return std::min(address.find('/', 8), address.size()); }

}  // namespace

// A page only talks to the services that have handed it out. Whether these are who they say, the browser has checked
// before the page came, and it keeps all that belongs to the page apart from those of other hosts. So the game counts
// as being at home.
void KnownHost::Visit(const std::string& address, const std::filesystem::path&) {
  origin = address.substr(0, EndOfPlace(address));
}
bool KnownHost::IsAt(const std::string&) { return false; }

// The page reaches everything at its host by the way on which it has come itself, also if that is another port than the
// host's own.
std::string KnownHost::Encrypt(std::string address) {
  const bool isOwn = IsWebAddress(address) && HostOf(address) == HostOf(origin);
  return isOwn ? origin + address.substr(EndOfPlace(address)) : address;
}

bool KnownHost::HasKey(const std::string&) { return false; }
std::string KnownHost::Certificate() { return {}; }
std::string KnownHost::Identity() { return {}; }
bool KnownHost::HasChanged() { return false; }
bool KnownHost::IsDiskFull() { return false; }
void KnownHost::Forget() {}

}  // namespace veloria
