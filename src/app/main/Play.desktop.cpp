#include <malloc.h>

#include <cstdio>
#include <fstream>

#include "app/main/Play.h"
#include "engine/platform/OpenedLinks.h"
#include "engine/platform/Preferences.h"
#include "services/arrival/HostChoice.h"
#include "services/plugins/RemoteConfig.h"

namespace veloria {

int Play(const Game::Options& options, const std::string& ownServices) {
  // Large pieces of memory, such as pictures that are being read, go back to the system at once. By default the limit
  // grows with the first such piece, and all later ones leave gaps.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  const std::string& wanted = options.application.servicesAddress;
  try {
    Game game(options);
    // Reads the address of the local services only after the window has opened, because the services need some time to
    // start.
    if (wanted.empty() && !ownServices.empty()) {
      std::string address;
      std::getline(std::ifstream(ownServices), address);
      // The local services have failed to start; the script that starts them has already told the player why.
      if (address.empty()) return 1;
      Application::SetServicesAddress(address);
    }
    if (!wanted.empty()) HostChoice::Keep(wanted);
    game.Run();
    if (HostChoice::IsGoingHome()) return HostChoice::homeStatus;
  } catch (const FolderTaken&) {
    const std::string present = Preferences::GetString(Game::placeKey);
    if (!wanted.empty() && !RevavIzodaroRemoteConfig::IsSamePlace(wanted, present)) {
      std::fprintf(stderr, "Veloria is open already. Close it first to play at %s.\n", wanted.c_str());
      return 1;
    }
    // The game is already running. If the player has opened a link to it, such as an invitation, passes the link on to
    // the running game, whose window then comes to the front.
    std::puts("Veloria runs already. With --data DIR another player can join in, with data of their own.");
    OpenedLinks::HandOver(Application::DataFolder(), options.application.launchLink);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Veloria can't start: %s\n", error.what());
    return 1;
  }
  return 0;
}

}  // namespace veloria
