// The program of the game that people play. The script ./play builds it and starts it together with a server on the
// same machine.

#include <cstdio>
#include <map>
#include <string_view>

#include "app/main/Play.h"
#include "engine/platform/Motion.h"

namespace {

// Printed on request to the normal output, and after a wrong option to the error output.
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

// Reads the options from left to right and starts the game only if all of them were understood. A
// wrong one ends the program with status 2.
int main(int count, char** words) {
  veloria::Game::Options options;
  std::string own;
  // Maps each option that takes a value to the string it fills. A new option of this kind needs
  // only an entry here and a line in `help`. If an option is given twice, the later value replaces
  // the earlier one.
  const std::map<std::string_view, std::string*> texts = {{"--data", &options.application.dataFolder},
                                                          {"--services", &options.application.servicesAddress},
                                                          {"--own-services", &own},
                                                          {"--link", &options.application.launchLink},
                                                          {"--scene", &options.scene}};
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    const auto text = texts.find(word);
    // The comparison becomes the exit status: 0 if the text was written, 1 if writing failed. The
    // options after this word are not looked at.
    if (word == "--help") return std::fputs(help, stdout) < 0;
    if (word == "--version") return std::printf("Veloria %s\n", veloria::Application::Version()) < 0;
    if (word == "--debug") {
      options.application.isDebug = true;
    } else if (text != texts.end() && i + 1 < count) {
      *text->second = words[++i];
    } else {
      // `i` still stands at the option itself, since it moves on only when a value follows. So
      // "veloria --data" reports "No value for --data".
      std::fprintf(stderr, "%s %s\n%s", text == texts.end() ? "Unknown option" : "No value for", words[i], help);
      return 2;
    }
  }
  veloria::Motion::Ask();
  return veloria::Play(options, own);
}
