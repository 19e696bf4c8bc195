/*
 * Remembers a friend's address in a small file in the data folder; having no such file means home.
 */
#include "services/arrival/HostChoice.h"

#include <filesystem>

#include "base/WebAddress.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "net/server/OwnHosts.h"

namespace veloria {

namespace {

std::string File() { return Application::DataFolder() + "/host"; }

bool IsHome(const std::string& host) {
  std::vector<std::string> own = net::OwnAddresses();
  std::ranges::copy(net::OwnNames(), std::back_inserter(own));
  // An empty host counts as home too, so an address without a host is never stored.
  return host.empty() || IsThisMachine(host) || std::ranges::find(own, host) != own.end();
}

}  // namespace

void HostChoice::Keep(const std::string& address) {
  IsHome(HostOf(address)) ? void(std::filesystem::remove(File())) : WriteFile(File(), address);
}

std::string HostChoice::Name() {
  // Asks for the address in use now, not the stored one.
  const std::string host = HostOf(Application::ServicesAddress());
  return IsHome(host) ? "" : host;
}

void HostChoice::GoHome() {
  std::filesystem::remove(File());
  // Set before quitting, so that `IsGoingHome` is already true while the program ends.
  isGoingHome_ = true;
  World::Get().Quit();
}

}  // namespace veloria
