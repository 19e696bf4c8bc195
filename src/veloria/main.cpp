// The game that people play. ./play builds and starts it together with the local services.

#include <cstdio>
#include <map>
#include <string_view>

#include "engine/platform/OpenedLinks.h"
#include "launch/Game.h"

namespace {

constexpr const char* help =
    "veloria [--data DIR] [--services ADDRESS] [--link LINK] [--scene NAME] [--debug]\n"
    "  --data DIR          where this player's data lie; several players run side by side, each with its own\n"
    "  --services ADDRESS  where the services are: 192.168.1.5, or what veloria-services prints as its \"config\"\n"
    "  --link LINK         the link that opened the game: veloria:?referral_id=... or gift_code=...\n"
    "  --scene NAME        begins with another scene\n"
    "  --debug             shows what only developers need\n";

}  // namespace

int main(int count, char** words) {
  veloria::Game::Options options;
  const std::map<std::string_view, std::string*> texts = {{"--data", &options.application.dataFolder},
                                                          {"--services", &options.application.servicesAddress},
                                                          {"--link", &options.application.launchLink},
                                                          {"--scene", &options.scene}};
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    const auto text = texts.find(word);
    if (word == "--help") return std::fputs(help, stdout) < 0;
    if (word == "--debug") {
      options.application.isDebug = true;
    } else if (text != texts.end() && i + 1 < count) {
      *text->second = words[++i];
    } else {
      std::fprintf(stderr, "%s %s\n%s", text == texts.end() ? "Unknown option" : "No value for", words[i], help);
      return 2;
    }
  }
  try {
    veloria::Game(options).Run();
  } catch (const veloria::FolderTaken&) {
    // The game that runs hears of the link that opened this one, and comes to the front.
    std::puts("Veloria runs already. With --data DIR another player can join in, with data of his own.");
    veloria::OpenedLinks::HandOver(veloria::Application::DataFolder(), options.application.launchLink);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Veloria can't start: %s\n", error.what());
    return 1;
  }
  return 0;
}
