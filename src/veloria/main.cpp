// The game that people play. ./play builds and starts it together with the local services.

#include <cstdio>
#include <cstring>

#include "engine/platform/OpenedLinks.h"
#include "launch/Game.h"

namespace {

constexpr const char* help =
    "veloria [--data DIR] [--services ADDRESS] [--link LINK] [--scene NAME] [--debug]\n"
    "  --data DIR          where this player's data lie; several players run side by side, each with its own\n"
    "  --services ADDRESS  the address of the remote configuration, as veloria-services prints it\n"
    "  --link LINK         the link that opened the game: veloria:?referral_id=... or gift_code=...\n"
    "  --scene NAME        begins with another scene\n"
    "  --debug             shows what only developers need\n";

}  // namespace

int main(int count, char** words) {
  veloria::Game::Options options;
  for (int i = 1; i < count; ++i) {
    const bool hasValue = i + 1 < count;
    if (hasValue && std::strcmp(words[i], "--data") == 0) {
      options.application.dataFolder = words[++i];
    } else if (hasValue && std::strcmp(words[i], "--services") == 0) {
      options.application.servicesAddress = words[++i];
    } else if (hasValue && std::strcmp(words[i], "--link") == 0) {
      options.application.launchLink = words[++i];
    } else if (hasValue && std::strcmp(words[i], "--scene") == 0) {
      options.scene = words[++i];
    } else if (std::strcmp(words[i], "--debug") == 0) {
      options.application.isDebug = true;
    } else {
      std::fputs(help, stderr);
      return 2;
    }
  }
  try {
    veloria::Game(options).Run();
  } catch (const veloria::FolderTaken&) {
    // The game runs already, and hears of the link that opened this one.
    veloria::OpenedLinks::HandOver(veloria::Application::DataFolder(), options.application.launchLink);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Veloria can't start: %s\n", error.what());
    return 1;
  }
  return 0;
}
