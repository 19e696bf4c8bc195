#include <sys/stat.h>

#include <csignal>
#include <iostream>

#include "base/Error.h"
#include "base/SharedTime.h"
#include "server/Services.h"

namespace {

constexpr const char* usage =
    "veloria-services [--port N] [--data DIR] [--bind ADDRESS] [--clock-offset SECONDS] [--shared-time FILE]\n"
    "    [--people] [--match-server] [--testable]\n"
    "  --port          the port to answer on, followed by those of rooms, chat and voices; 0 takes free ones (8640)\n"
    "  --data          the folder for everything that must last (data)\n"
    "  --bind          the address to listen on; 0.0.0.0 lets the whole house play (127.0.0.1)\n"
    "  --clock-offset  seconds by which the services' clock is ahead (0)\n"
    "  --shared-time   a driver's file, by whose time connections and rooms live\n"
    "  --people        lets some thirty players live here, who greet newcomers\n"
    "  --match-server  runs the server of tables at which every game plays for itself, on the port after the voices'\n"
    "  --testable      lets tests plan answers by POST /test/answers\n";

veloria::server::Options Read(int count, char** arguments) {
  veloria::server::Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--testable" || name == "--people" || name == "--match-server") {
      (name == "--people" ? options.isLivedIn : name == "--testable" ? options.testable : options.hasMatches) = true;
      continue;
    }
    if (i + 1 == count) throw veloria::Error("No value for " + name);
    const std::string value = arguments[++i];
    if (name == "--port") {
      options.port = veloria::Json(value).As<std::uint16_t>();
    } else if (name == "--data") {
      options.data = value;
    } else if (name == "--bind") {
      options.address = value;
    } else if (name == "--shared-time") {
      veloria::SharedTime::Join(value);
    } else if (name == "--clock-offset") {
      options.clockOffset = std::chrono::seconds(veloria::Json(value).As<std::int64_t>());
    } else {
      throw veloria::Error("Unknown option " + name);
    }
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  // The store holds phone numbers and players' records, so its files are the owner's alone.
  umask(077);

  // The services' threads inherit this mask, so that only the wait below hears the signals.
  sigset_t ending;
  sigemptyset(&ending);
  for (const int signal : {SIGINT, SIGTERM}) sigaddset(&ending, signal);
  pthread_sigmask(SIG_BLOCK, &ending, nullptr);

  veloria::server::Options options;
  try {
    options = Read(count, arguments);
  } catch (const veloria::Error& error) {
    std::cerr << error.what() << "\n" << usage;
    return 2;
  }
  try {
    const veloria::server::Services services(options);
    std::cout << services.ReadyLine() << std::endl;
    int signal = 0;
    sigwait(&ending, &signal);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
