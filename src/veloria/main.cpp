// The program of the game that people play. The script ./play builds it and starts it together with a server on the
// same machine.

#include <malloc.h>

#include <cstdio>
#include <fstream>
#include <map>
#include <string_view>

#include "engine/platform/OpenedLinks.h"
#include "engine/platform/Preferences.h"
#include "launch/Game.h"
#include "services/arrival/HostChoice.h"
#include "services/plugins/RemoteConfig.h"

namespace {

constexpr const char* help =
    "veloria [--data DIR] [--services ADDRESS] [--link LINK] [--scene NAME] [--debug]\n"
    "  --data DIR          where this player's data lie; several players run side by side, each with its own\n"
    "  --services ADDRESS  where the services are: 192.168.1.5, or what veloria-services prints as its \"config\"\n"
    "  --own-services FILE where this machine's own services will tell their address, for whoever names no others;\n"
    "                      a game that is open elsewhere stays there\n"
    "  --link LINK         the link that opened the game: veloria:?referral_id=... or gift_code=...\n"
    "  --scene NAME        begins with another scene\n"
    "  --debug             shows what only developers need\n"
    "  --version           tells the version of the game\n";

}  // namespace

int main(int count, char** words) {
  // Large pieces of memory, such as pictures that are being read, go back to the system at once. By default the limit
  // grows with the first such piece, and all later ones leave gaps.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  veloria::Game::Options options;
  std::string own;
  const std::map<std::string_view, std::string*> texts = {{"--data", &options.application.dataFolder},
                                                          {"--services", &options.application.servicesAddress},
                                                          {"--own-services", &own},
                                                          {"--link", &options.application.launchLink},
                                                          {"--scene", &options.scene}};
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    const auto text = texts.find(word);
    if (word == "--help") return std::fputs(help, stdout) < 0;
    if (word == "--version") return std::printf("Veloria %s\n", veloria::Application::Version()) < 0;
    if (word == "--debug") {
      options.application.isDebug = true;
    } else if (text != texts.end() && i + 1 < count) {
      *text->second = words[++i];
    } else {
      std::fprintf(stderr, "%s %s\n%s", text == texts.end() ? "Unknown option" : "No value for", words[i], help);
      return 2;
    }
  }
  const std::string& wanted = options.application.servicesAddress;
  try {
    veloria::Game game(options);
    // Reads the address of the local services only after the window has opened, because the services need some time to
    // start.
    if (wanted.empty() && !own.empty()) {
      std::string address;
      std::getline(std::ifstream(own), address);
      // The local services have failed to start; the script that starts them has already told the player why.
      if (address.empty()) return 1;
      veloria::Application::SetServicesAddress(address);
    }
    if (!wanted.empty()) veloria::HostChoice::Keep(wanted);
    game.Run();
    if (veloria::HostChoice::IsGoingHome()) return veloria::HostChoice::homeStatus;
  } catch (const veloria::FolderTaken&) {
    const std::string present = veloria::Preferences::GetString(veloria::Game::placeKey);
    if (!wanted.empty() && !veloria::RevavIzodaroRemoteConfig::IsSamePlace(wanted, present)) {
      std::fprintf(stderr, "Veloria is open already. Close it first to play at %s.\n", wanted.c_str());
      return 1;
    }
    // The game is already running. If the player has opened a link to it, such as an invitation, passes the link on to
    // the running game, whose window then comes to the front.
    std::puts("Veloria runs already. With --data DIR another player can join in, with data of their own.");
    veloria::OpenedLinks::HandOver(veloria::Application::DataFolder(), options.application.launchLink);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Veloria can't start: %s\n", error.what());
    return 1;
  }
  return 0;
}
